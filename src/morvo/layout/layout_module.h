#pragma once

#include <functional>
#include <string_view>

#include "morvo/layout/game_services.h"
#include "morvo/layout/layout_plan.h"
#include "morvo/layout/layout_result.h"

namespace morvo {

using EventHandler = std::function<void(Node&)>;
/// Gives the handler for an event of a node, from the layout's file name, the node and the name of
/// a callback. No layout names a callback, so none is ever asked for.
using CallBackProvider =
    std::function<EventHandler(std::string_view layoutFile, Node&, std::string_view callback)>;

/// One screen of the game, ready to be built any number of times. It never changes after loading.
class LayoutModule {
  public:
    /// Throws LayoutError where the game has no ResultExtension.
    LayoutModule(LayoutPlan plan, const GameServices& services);

    /// Builds the screen anew. Results share nothing that one of them could change.
    LayoutResult create(const CallBackProvider& callBackProvider = {}) const;

  private:
    LayoutPlan plan_;
    GameServices services_;
};

}  // namespace morvo
