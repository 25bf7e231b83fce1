#pragma once

// What the game gives the layouts from outside.

#include <memory>

#include "morvo/resources/frame_cache.h"
#include "morvo/resources/string_table.h"

namespace morvo {

/// The behaviour that the screen logic shares among all results. The game derives its own from this
/// class; every result is bound to it.
class ResultExtension {
  public:
    virtual ~ResultExtension() = default;
};

/// The cache and the tables must outlive every layout that is loaded with them.
struct GameServices {
    std::shared_ptr<const ResultExtension> resultExtension;  // no layout loads without it
    FrameCache& frameCache;
    const StringTable& vekString1;  // button titles
    const StringTable& vekString2;  // label texts
};

}  // namespace morvo
