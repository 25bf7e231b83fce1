#pragma once

// A layout with everything worked out that can be before a screen is built.

#include <memory>
#include <optional>
#include <vector>

#include "morvo/layout/layout_result.h"
#include "morvo/scene/node.h"
#include "morvo/scene/timeline.h"

namespace morvo {

struct NodePlan {
    std::unique_ptr<Node> model;   // alone, as the node is made
    std::optional<int> textEntry;  // the entry of a string table that gives its text
    std::vector<ImageRef> frames;  // the sheet frames that it shows, in the order of their use
    std::vector<Track> tracks;     // those that move it, bound to no node
    std::size_t childCount = 0;
    std::optional<std::size_t> field;  // its index among the result's fields
};

struct LayoutPlan {
    /// In build order: the top node first, then parents before their children.
    std::vector<NodePlan> nodes;
    int duration = 0;
    double speed = 1;
    std::optional<Clip> clip;

    std::shared_ptr<const LayoutResult::FieldNames> fieldNames;
    std::size_t animationField = 0;
    std::optional<std::size_t> clipField;
    std::size_t rootField = 0;
};

}  // namespace morvo
