#pragma once

#include <string>

namespace morvo {

/// Where the game's engine keeps the frames of the sprite sheets. A layout registers a frame's sheet
/// immediately before every use of the frame, so registering a known sheet must cost no more than
/// a lookup. A sheet that can't be read must not stop the screen: its frames stay missing.
class FrameCache {
  public:
    virtual ~FrameCache() = default;
    virtual void registerSheet(const std::string& sheetPath) = 0;
};

}  // namespace morvo
