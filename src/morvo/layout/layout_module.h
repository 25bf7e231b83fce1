#pragma once

#include <functional>
#include <memory>
#include <string_view>

#include "morvo/layout/game_services.h"
#include "morvo/layout/layout_result.h"

namespace morvo {

struct LayoutPlan;
struct NodePlan;

using EventHandler = std::function<void(Node&)>;
/// Gives the handler for an event of a node, from the layout's file name, the node and the name of
/// a callback. No layout names a callback, so none is ever asked for: a game answers touches with
/// `Finger` and `findTouched`.
using CallBackProvider =
    std::function<EventHandler(std::string_view layoutFile, Node&, std::string_view callback)>;

/// One screen of the game, ready to be built any number of times. The loader makes it.
class LayoutModule {
  public:
    /// Throws ResourceError where the game has no ResultExtension.
    LayoutModule(LayoutPlan plan, const GameServices& services);

    /// Builds the screen anew. Results share nothing that one of them could change. One thread at a
    /// time may build screens, whichever they are: all of them use the game's services.
    LayoutResult create(const CallBackProvider& callBackProvider = {}) const;

  private:
    /// Builds a node and everything below it. Only then is it given to its parent, so that a list
    /// measures each item once.
    std::unique_ptr<Node> build(const NodePlan& plan, LayoutResult& result) const;

    std::shared_ptr<const LayoutPlan> plan_;
    GameServices services_;
};

}  // namespace morvo
