/*
 * Moves content under a finger and holds its offset between the content's two ends. A kind that
 * bounces is free of that limit from `drag` until `letGo`. Reading the offset clamps it as well,
 * since `scrollTo` stores what it is given.
 */
#include "morvo/scene/scrolling.h"

#include <algorithm>
#include <cmath>

namespace morvo {

Vec2 ScrollableNode::scrollOffset() const { return clampOffset(scrollOffset_); }

bool ScrollableNode::follows(Vec2 delta) const {
    const bool isSideways = std::fabs(delta.x) > std::fabs(delta.y);
    const double hidden = isSideways ? hiddenSize().width : hiddenSize().height;
    if (bounces()) return hidden > 0;
    const double offset = isSideways ? scrollOffset().x : scrollOffset().y;
    // Offsets grow as the finger goes left or up. At offset 0 with 50 hidden, a drag to the left
    // is followed and one to the right isn't.
    const bool isForwards = isSideways ? delta.x < 0 : delta.y > 0;
    return isForwards ? offset < hidden : offset > 0;
}

void ScrollableNode::drag(Vec2 delta) {
    const Vec2 offset = scrollOffset();
    isDragged_ = true;
    moveTo({offset.x - delta.x, offset.y + delta.y});
}

void ScrollableNode::letGo(Vec2) {
    // Cleared first, so that `moveTo` clamps again.
    isDragged_ = false;
    moveTo(scrollOffset_);
}

Vec2 ScrollableNode::clampOffset(Vec2 offset) const {
    if (isDragged_ && bounces()) return offset;
    const Size hidden = hiddenSize();
    return {std::clamp(offset.x, 0.0, hidden.width), std::clamp(offset.y, 0.0, hidden.height)};
}

void ScrollableNode::moveTo(Vec2 offset) {
    const Size hidden = hiddenSize();
    const Vec2 reached = clampOffset(offset);
    if (hidden.width > 0) scrollOffset_.x = reached.x;
    if (hidden.height > 0) scrollOffset_.y = reached.y;
}

}  // namespace morvo
