#pragma once

#include <string>

namespace morvo {

/// Where the game's engine keeps the frames of the sprite sheets. While a screen is built, it
/// registers the sheet of each of its frames immediately before their use, those of its timeline
/// included, so registering a known sheet must cost no more than a lookup, and a cache must keep
/// what is registered. A sheet that can't be read must not stop the screen: its frames stay
/// missing.
class FrameCache {
  public:
    virtual ~FrameCache() = default;
    virtual void registerSheet(const std::string& sheetPath) = 0;
};

}  // namespace morvo
