#pragma once

// A layout with everything worked out that can be before a screen is built.

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "morvo/scene/node.h"
#include "morvo/scene/timeline.h"

namespace morvo {

struct NodePlan {
    std::unique_ptr<Node> model;      // alone, as the node is made
    std::optional<int> textEntry;     // the entry of a string table that gives its text
    std::vector<std::string> sheets;  // one for each frame that it shows, in the order of their use
    std::vector<Track> tracks;        // those that move it, bound to no node
    std::vector<NodePlan> children;
};

struct LayoutPlan {
    NodePlan top;
    ScreenTimeline timeline;    // without tracks
    bool exposed = false;       // whether the result has a field for every node and the clip
    std::size_t nodeCount = 1;  // the top one included
};

}  // namespace morvo
