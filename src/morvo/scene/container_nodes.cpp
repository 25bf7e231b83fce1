#include "morvo/scene/container_nodes.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>

#include "morvo/scene/transform.h"

namespace morvo {
namespace {

/// Holds nothing until a point is included.
struct Box {
    Vec2 low{std::numeric_limits<double>::max(), std::numeric_limits<double>::max()};
    Vec2 high{std::numeric_limits<double>::lowest(), std::numeric_limits<double>::lowest()};

    double width() const { return high.x - low.x; }
    double height() const { return high.y - low.y; }
    void include(Vec2 point) {
        low = {std::min(low.x, point.x), std::min(low.y, point.y)};
        high = {std::max(high.x, point.x), std::max(high.y, point.y)};
    }
};

/// The box that a node covers in its parent. A row whose top node has no size of its own covers
/// what its children cover.
Box boxInParent(const Node& node) {
    Box own;
    if (node.size() == Size{}) {
        for (const auto& child : node.children()) {
            const Box box = boxInParent(*child);
            own.include(box.low);
            own.include(box.high);
        }
    }
    if (node.size() != Size{} || node.children().empty()) {
        own = {{}, {node.size().width, node.size().height}};
    }
    const Transform transform = toParent(node, node.size());
    Box box;
    for (const double x : {own.low.x, own.high.x}) {
        for (const double y : {own.low.y, own.high.y}) box.include(transform.apply({x, y}));
    }
    return box;
}

}  // namespace

void ListNode::arrange() {
    for (std::size_t item = 0; item < children().size(); ++item) place(item);
}

/// Places an item after the one before it.
void ListNode::place(std::size_t item) {
    const bool vertical = direction == ListDirection::vertical;
    const bool centred = itemGravity == ItemGravity::centre;
    const Size area = size();
    double taken = 0;  // of the list's length
    if (item > 0) {
        const Box before = boxInParent(*children()[item - 1]);
        taken = (vertical ? area.height - before.low.y : before.high.x) + itemSpacing;
    }
    const Box box = boxInParent(*children()[item]);
    const double left = vertical ? (centred ? (area.width - box.width()) / 2 : 0) : taken;
    const double down = vertical ? taken : (centred ? (area.height - box.height()) / 2 : 0);
    Vec2& position = children()[item]->position;
    position.x += left - box.low.x;
    position.y += area.height - down - box.high.y;
}

void ListNode::placeChildren(Size formerArea) {
    Node::placeChildren(formerArea);
    arrange();
}

void ListNode::childChanged(const Node* child) {
    const auto items = children();
    const auto changed = std::find_if(items.begin(), items.end(),
                                      [child](const auto& item) { return item.get() == child; });
    if (changed != items.end()) placeFrom(static_cast<std::size_t>(changed - items.begin()));
    Node::childChanged(child);
}

/// Places an item that changed and moves the ones after it. They keep their distances, so that only
/// the next one needs measuring.
void ListNode::placeFrom(std::size_t changed) {
    place(changed);
    const auto after = children().subspan(changed + 1);
    if (after.empty()) return;
    const Vec2 former = after.front()->position;
    place(changed + 1);
    const Vec2 now = after.front()->position;
    for (const auto& item : after.subspan(1)) {
        if (direction == ListDirection::vertical) {
            item->position.y += now.y - former.y;
        } else {
            item->position.x += now.x - former.x;
        }
    }
}

Size ListNode::hiddenSize() const {
    if (children().empty() || size() == Size{}) return {};
    const Box last = boxInParent(*children().back());
    if (direction == ListDirection::vertical) return {0, std::max(0.0, -last.low.y)};
    return {std::max(0.0, last.high.x - size().width), 0};
}

Vec2 ListNode::contentOrigin() const {
    const Vec2 place = scrolled();
    return {-place.x, place.y};
}

Vec2 ScrollNode::contentOrigin() const {
    const Vec2 place = scrolled();
    return {-place.x, size().height - innerSize.height + place.y};
}

Size ScrollNode::hiddenSize() const {
    return {std::max(0.0, innerSize.width - size().width),
            std::max(0.0, innerSize.height - size().height)};
}

void ScrollNode::resizeInnerArea(Size size) {
    const Size formerArea = std::exchange(innerSize, size);
    if (size != formerArea) placeChildren(formerArea);
}

int PageNode::shownPage() const { return nearestPage(shownPage_); }

void PageNode::turnTo(int page) { shownPage_ = nearestPage(page); }

int PageNode::nearestPage(int page) const {
    return std::clamp(page, 0, std::max(0, static_cast<int>(children().size()) - 1));
}

std::span<const std::unique_ptr<Node>> PageNode::shownChildren() const {
    if (children().empty()) return {};
    return children().subspan(static_cast<std::size_t>(shownPage()), 1);
}

bool PageNode::follows(Vec2 way) const {
    if (std::fabs(way.x) < std::fabs(way.y)) return false;
    return way.x > 0 ? shownPage() > 0 : shownPage() + 1 < static_cast<int>(children().size());
}

void PageNode::letGo() {
    const double way = std::exchange(draggedWay_, 0);
    if (std::fabs(way) < size().width / 4) return;
    turnTo(way < 0 ? shownPage() + 1 : shownPage() - 1);
}

}  // namespace morvo
