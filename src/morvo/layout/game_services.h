#pragma once

// What the game gives the layouts from outside.

#include <functional>
#include <memory>

#include "morvo/layout/string_table.h"
#include "morvo/resources/frame_cache.h"
#include "morvo/scene/text_nodes.h"

namespace morvo {

/// The behaviour that the screen logic shares among all results. The game derives its own from this
/// class; every result is bound to it.
class ResultExtension {
  public:
    virtual ~ResultExtension() = default;
};

/// What is named by reference or pointer must outlive every layout that is loaded with it.
struct GameServices {
    std::shared_ptr<const ResultExtension> resultExtension;  // no layout loads without it
    FrameCache& frameCache;
    // `loadStringTable` reads those that come with the screens.
    std::reference_wrapper<const StringTable> vekString1;  // button titles
    std::reference_wrapper<const StringTable> vekString2;  // label texts
    /// Gives labels the size of their text where the document doesn't know it: of a text from a
    /// table, or one that is set later. Without a measurer they keep the written size. The labels
    /// keep it, so that it must also outlive every screen.
    TextMeasurer* textMeasurer = nullptr;
};

}  // namespace morvo
