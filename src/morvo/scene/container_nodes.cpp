/*
 * Places, scrolls and turns what the container nodes hold. A list sets each item by the box of the
 * one before, so a change travels from the changed item towards the end. Scroll offsets and page
 * indexes may lie out of range while stored, and are clamped when read, against the hidden size or
 * the number of pages at that moment. Positions count y upwards, but scroll offsets count it
 * downwards, hence the differing signs.
 */
#include "morvo/scene/container_nodes.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>

#include "morvo/scene/transform.h"

namespace morvo {
namespace {

constexpr double rest = 0.01;  // in points; rounding can leave less of a list that shows whole

/// Holds nothing until a point is included.
struct Box {
    // Low starts above high, so the first included point sets both corners.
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
    if (node.size() != Size{} || node.children().empty()) {
        own = {{}, {node.size().width, node.size().height}};
    } else {
        for (const auto& child : node.children()) {
            const Box box = boxInParent(*child);
            own.include(box.low);
            own.include(box.high);
        }
    }
    const Transform transform = toParent(node);
    // All four corners are transformed, since a rotation can make any of them the outermost.
    Box box;
    for (const double x : {own.low.x, own.high.x}) {
        for (const double y : {own.low.y, own.high.y}) box.include(transform.apply({x, y}));
    }
    return box;
}

}  // namespace

Vec2 ScrollableNode::scrollOffset() const {
    // The pull is added after the clamp, so only a held, bouncing node shows an offset past its
    // ends. With 100 hidden, a stored 500 reads as 100.
    const Size hidden = hiddenSize();
    return pull_ + Vec2{std::clamp(scrollOffset_.x, 0.0, hidden.width),
                        std::clamp(scrollOffset_.y, 0.0, hidden.height)};
}

bool ScrollableNode::isAtEnd() const {
    const Vec2 offset = scrollOffset();
    const Size hidden = hiddenSize();
    return hidden.width - offset.x < rest && hidden.height - offset.y < rest;
}

bool ScrollableNode::follows(Vec2 delta) const {
    // The larger part of the drag picks the axis; a tie counts as up or down.
    const bool isSideways = std::fabs(delta.x) > std::fabs(delta.y);
    const double hidden = isSideways ? hiddenSize().width : hiddenSize().height;
    // Even at an end it follows, since the content can be pulled further.
    if (bounces()) return hidden > 0;
    const double offset = isSideways ? scrollOffset().x : scrollOffset().y;
    const bool isForwards = isSideways ? delta.x < 0 : delta.y > 0;
    return isForwards ? hidden - offset > rest : offset > rest;
}

void ScrollableNode::drag(Vec2 delta) {
    const auto move = [this](double& offset, double& pull, double hidden, double distance) {
        // Where all of it shows, the offset is kept for the content to come.
        if (hidden <= 0 && pull == 0) return;
        // Starts from the offset that shows, not the stored one. With 100 hidden, an offset of 90
        // and a distance of 30, 120 is wanted: the offset becomes 100, and a bouncing node keeps a
        // pull of 20. Dragging back by 5 then shortens the pull to 15 before the offset changes.
        const double wanted = std::clamp(offset, 0.0, hidden) + pull + distance;
        offset = std::clamp(wanted, 0.0, hidden);
        pull = bounces() ? wanted - offset : 0;
    };
    const Size hidden = hiddenSize();
    move(scrollOffset_.x, pull_.x, hidden.width, -delta.x);
    move(scrollOffset_.y, pull_.y, hidden.height, delta.y);
}

Vec2 ScrollableNode::contentOrigin() const {
    const Vec2 offset = scrollOffset();
    // The content's lower left corner. In a box 200 high, content 500 high starts at y -300, so
    // that the tops meet; an offset of 300 brings it to 0, where the bottoms meet.
    return {-offset.x, size().height - contentSize().height + offset.y};
}

void ListNode::arrange() {
    for (std::size_t index = 0; index < children().size(); ++index) placeItem(index);
}

Vec2 ListNode::placeItem(std::size_t index) {
    const bool vertical = direction == ListDirection::vertical;
    const bool centred = itemGravity == ItemGravity::centre;
    const Size area = size();
    double taken = 0;  // of the list's length
    if (index > 0) {
        const Box before = boxInParent(*children()[index - 1]);
        // Measured from the list's start. In a list 100 high, an item whose box ends at y 70, with
        // a spacing of 5, gives 35, so the next box has its top at y 65.
        taken = (vertical ? area.height - before.low.y : before.high.x) + itemSpacing;
    }
    Node& item = *children()[index];
    const Box box = boxInParent(item);
    const double left = vertical ? (centred ? (area.width - box.width()) / 2 : 0) : taken;
    const double top = vertical ? taken : (centred ? (area.height - box.height()) / 2 : 0);
    // Moves the box, not the anchor, to its place, so scale, rotation and anchor need no care of
    // their own.
    const Vec2 delta{left - box.low.x, area.height - top - box.high.y};
    item.position = item.position + delta;
    return delta;
}

void ListNode::placeChildren(Size formerArea) {
    // Runs first, so that the list's own order has the last word on positions.
    Node::placeChildren(formerArea);
    arrange();
}

// Measures only as many items as it must. When item 2 of a vertical list grows by 10, items 3 and
// 4 each move by -10, and those from 5 on are shifted by the same without being measured.
void ListNode::childChanged(std::size_t index) {
    const auto items = children();
    const auto isNothing = [](Vec2 delta) { return std::hypot(delta.x, delta.y) < 1e-6; };
    Vec2 former;  // by which the item before has moved
    for (std::size_t next = index; next < items.size(); ++next) {
        const Vec2 delta = placeItem(next);
        const Vec2 difference = delta - std::exchange(former, delta);
        // The changed item's own move says nothing about the next, as its size may differ now.
        if (next == index || !isNothing(difference)) continue;
        // Where two items have moved alike, so will all after them: only their positions change.
        if (isNothing(delta)) break;
        for (const auto& item : items.subspan(next + 1)) item->position = item->position + delta;
        break;
    }
    Node::childChanged(index);
}

Size ListNode::hiddenSize() const {
    if (children().empty() || size() == Size{}) return {};
    const Box last = boxInParent(*children().back());
    // The list's lower edge is y 0, so a last item that reaches down to -40 leaves 40 hidden.
    if (direction == ListDirection::vertical) return {0, std::max(0.0, -last.low.y)};
    return {std::max(0.0, last.high.x - size().width), 0};
}

Size ScrollNode::hiddenSize() const {
    // Must not be negative, as it is the upper bound of clamps that start at 0.
    return {std::max(0.0, innerSize_.width - size().width),
            std::max(0.0, innerSize_.height - size().height)};
}

void ScrollNode::resizeInnerArea(Size size) {
    const Size formerArea = std::exchange(innerSize_, size);
    if (size != formerArea) placeChildren(formerArea);
}

int PageNode::shownPage() const { return nearestPage(shownPage_); }

// Without pages the index is kept as given and takes effect once pages come.
void PageNode::turnTo(int index) { shownPage_ = children().empty() ? index : nearestPage(index); }

int PageNode::nearestPage(int index) const {
    // The inner max keeps the upper bound at 0, not -1, while there are no pages.
    return std::clamp(index, 0, std::max(0, static_cast<int>(children().size()) - 1));
}

std::span<const std::unique_ptr<Node>> PageNode::shownChildren() const {
    if (children().empty()) return {};
    return children().subspan(static_cast<std::size_t>(shownPage()), 1);
}

void PageNode::childRemoved(std::size_t index) {
    // With page 3 showing, the removal of page 1 makes it page 2. If the page that shows goes, the
    // index stays and the following page takes its place, or the last one where none follows.
    turnTo(static_cast<int>(index) < shownPage_ ? shownPage_ - 1 : shownPage_);
    Node::childRemoved(index);
}

bool PageNode::follows(Vec2 delta) const {
    // A drag to the right leads to the previous page, one to the left to the next.
    if (delta.x == 0) return false;
    return delta.x > 0 ? shownPage() > 0 : shownPage() + 1 < static_cast<int>(children().size());
}

void PageNode::letGo(Vec2 delta) {
    const double distance = std::fabs(delta.x);
    // At a width of 400, a sideways drag of 99 turns nothing, and one of 100 turns if it went less
    // than 100 up or down.
    if (distance < size().width / 4 || distance <= std::fabs(delta.y)) return;
    turnTo(delta.x < 0 ? shownPage() + 1 : shownPage() - 1);
}

}  // namespace morvo
