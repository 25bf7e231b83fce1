/*
 * Lines up a list's children along its direction, and passes a scroll node's new inner size on to
 * what stands in it. For the list, each child's box is measured where it stands now, and the
 * child's position is then shifted by the distance from there to where the box belongs. Anchors
 * and scales thus need no handling in the loop itself.
 */
#include "morvo/scene/containers.h"

#include <algorithm>
#include <limits>
#include <utility>

namespace morvo {
namespace {

struct Box {
    Vec2 low;
    Vec2 high;
    double width() const { return high.x - low.x; }
    double height() const { return high.y - low.y; }
};

/// The box that a node covers in its parent, its turn left aside. A row whose top node has no size
/// of its own covers what its children cover.
Box boxInParent(const Node& node) {
    const Size size = node.size();
    if (size == Size{} && !node.children().empty()) {
        constexpr double infinite = std::numeric_limits<double>::infinity();
        // Starts inside out, so that the first child's box replaces both corners, wherever it
        // lies.
        Box all{{infinite, infinite}, {-infinite, -infinite}};
        for (const auto& child : node.children()) {
            const Box box = boxInParent(*child);
            all.low = {std::min(all.low.x, box.low.x), std::min(all.low.y, box.low.y)};
            all.high = {std::max(all.high.x, box.high.x), std::max(all.high.y, box.high.y)};
        }
        // A size of 0 leaves the anchor nothing to shift, so the children's coordinates count from
        // the node's position.
        return {{node.position.x + all.low.x * node.scale.x,
                 node.position.y + all.low.y * node.scale.y},
                {node.position.x + all.high.x * node.scale.x,
                 node.position.y + all.high.y * node.scale.y}};
    }
    const double width = size.width * node.scale.x;
    const double height = size.height * node.scale.y;
    const Vec2 low{node.position.x - node.anchor.x * width,
                   node.position.y - node.anchor.y * height};
    return {low, {low.x + width, low.y + height}};
}

}  // namespace

void ListNode::arrange() {
    const bool vertical = direction == ListDirection::vertical;
    const bool centred = itemGravity == ItemGravity::centre;
    const Size area = size();
    double taken = 0;
    for (const auto& item : children()) {
        const Box box = boxInParent(*item);
        const double left = vertical ? (centred ? (area.width - box.width()) / 2 : 0) : taken;
        const double down = vertical ? taken : (centred ? (area.height - box.height()) / 2 : 0);
        item->position.x += left - box.low.x;
        // `down` counts from the upper edge while points grow upwards. In a vertical list 100
        // high, an item that follows one 30 high with a spacing of 5 gets its top at 100 - 35 =
        // 65.
        item->position.y += area.height - down - box.high.y;
        taken += (vertical ? box.height() : box.width()) + itemSpacing;
    }
}

void ScrollNode::resizeInnerArea(Size size) {
    // The new size must be stored before the children are placed; the former one goes along to
    // show which axis changed.
    const Size formerArea = std::exchange(innerSize, size);
    if (size != formerArea) placeChildren(formerArea);
}

}  // namespace morvo
