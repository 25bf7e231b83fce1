#include "morvo/scene/scrolling.h"

#include <algorithm>
#include <cmath>

namespace morvo {
namespace {

double stopAtEnds(double place, double hidden) { return std::clamp(place, 0.0, hidden); }

}  // namespace

Vec2 ScrollableNode::scrolled() const {
    if (isDragged_ && bounces()) return scrolled_;
    const Size hidden = hiddenSize();
    return {stopAtEnds(scrolled_.x, hidden.width), stopAtEnds(scrolled_.y, hidden.height)};
}

bool ScrollableNode::follows(Vec2 way) const {
    const bool isSideways = std::fabs(way.x) > std::fabs(way.y);
    const double hidden = isSideways ? hiddenSize().width : hiddenSize().height;
    if (bounces()) return hidden > 0;
    const double place = isSideways ? scrolled().x : scrolled().y;
    const bool goesOn = isSideways ? way.x < 0 : way.y > 0;
    return goesOn ? place < hidden : place > 0;
}

void ScrollableNode::drag(Vec2 way) {
    isDragged_ = true;
    moveTo({scrolled().x - way.x, scrolled().y + way.y}, bounces());
}

void ScrollableNode::letGo() {
    isDragged_ = false;
    moveTo(scrolled_, false);
}

void ScrollableNode::moveTo(Vec2 place, bool pastEnds) {
    const Size hidden = hiddenSize();
    if (hidden.width > 0) scrolled_.x = pastEnds ? place.x : stopAtEnds(place.x, hidden.width);
    if (hidden.height > 0) scrolled_.y = pastEnds ? place.y : stopAtEnds(place.y, hidden.height);
}

}  // namespace morvo
