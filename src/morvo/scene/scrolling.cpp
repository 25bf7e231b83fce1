#include "morvo/scene/scrolling.h"

#include <algorithm>
#include <cmath>

namespace morvo {

Vec2 ScrollableNode::scrolled() const { return stopAtEnds(scrolled_); }

bool ScrollableNode::follows(Vec2 way) const {
    const bool isSideways = std::fabs(way.x) > std::fabs(way.y);
    const double hidden = isSideways ? hiddenSize().width : hiddenSize().height;
    if (bounces()) return hidden > 0;
    const double place = isSideways ? scrolled().x : scrolled().y;
    const bool goesOn = isSideways ? way.x < 0 : way.y > 0;
    return goesOn ? place < hidden : place > 0;
}

void ScrollableNode::drag(Vec2 way) {
    const Vec2 place = scrolled();
    isDragged_ = true;
    moveTo({place.x - way.x, place.y + way.y});
}

void ScrollableNode::letGo() {
    isDragged_ = false;
    moveTo(scrolled_);
}

Vec2 ScrollableNode::stopAtEnds(Vec2 place) const {
    if (isDragged_ && bounces()) return place;
    const Size hidden = hiddenSize();
    return {std::clamp(place.x, 0.0, hidden.width), std::clamp(place.y, 0.0, hidden.height)};
}

void ScrollableNode::moveTo(Vec2 place) {
    const Size hidden = hiddenSize();
    const Vec2 reached = stopAtEnds(place);
    if (hidden.width > 0) scrolled_.x = reached.x;
    if (hidden.height > 0) scrolled_.y = reached.y;
}

}  // namespace morvo
