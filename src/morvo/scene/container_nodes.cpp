#include "morvo/scene/container_nodes.h"

#include <algorithm>
#include <initializer_list>
#include <utility>

#include "morvo/scene/transform.h"

namespace morvo {
namespace {

struct Box {
    Vec2 low;
    Vec2 high;
    double width() const { return high.x - low.x; }
    double height() const { return high.y - low.y; }
};

Box around(std::initializer_list<Vec2> points) {
    Box box{*points.begin(), *points.begin()};
    for (const Vec2 point : points) {
        box.low = {std::min(box.low.x, point.x), std::min(box.low.y, point.y)};
        box.high = {std::max(box.high.x, point.x), std::max(box.high.y, point.y)};
    }
    return box;
}

/// The box that a node covers in its parent. A row whose top node has no size of its own covers
/// what its children cover.
Box boxInParent(const Node& node) {
    Box own{{}, {node.size().width, node.size().height}};
    if (node.size() == Size{} && !node.children().empty()) {
        own = boxInParent(*node.children().front());
        for (const auto& child : node.children()) {
            const Box box = boxInParent(*child);
            own = around({own.low, own.high, box.low, box.high});
        }
    }
    const Transform transform = toParent(node, node.size());
    return around({transform.apply(own.low), transform.apply({own.low.x, own.high.y}),
                   transform.apply({own.high.x, own.low.y}), transform.apply(own.high)});
}

}  // namespace

void ListNode::arrange(std::size_t first) {
    const bool vertical = direction == ListDirection::vertical;
    const bool centred = itemGravity == ItemGravity::centre;
    const Size area = size();
    double taken = 0;  // of the list's length
    if (first > 0) {
        const Box before = boxInParent(*children()[first - 1]);
        taken = (vertical ? area.height - before.low.y : before.high.x) + itemSpacing;
    }
    for (const auto& item : children().subspan(first)) {
        const Box box = boxInParent(*item);
        const double left = vertical ? (centred ? (area.width - box.width()) / 2 : 0) : taken;
        const double down = vertical ? taken : (centred ? (area.height - box.height()) / 2 : 0);
        item->position.x += left - box.low.x;
        item->position.y += area.height - down - box.high.y;
        taken += (vertical ? box.height() : box.width()) + itemSpacing;
    }
}

void ListNode::placeChildren(Size formerArea) {
    Node::placeChildren(formerArea);
    arrange();
}

void ScrollNode::resizeInnerArea(Size size) {
    const Size formerArea = std::exchange(innerSize, size);
    if (size != formerArea) placeChildren(formerArea);
}

}  // namespace morvo
