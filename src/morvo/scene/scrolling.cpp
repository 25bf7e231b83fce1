#include "morvo/scene/scrolling.h"

#include <algorithm>
#include <cmath>

namespace morvo {

Vec2 ScrollableNode::scrolled() const {
    if (isDragged_ && bounces()) return scrolled_;
    const Size hidden = hiddenSize();
    return {std::clamp(scrolled_.x, 0.0, hidden.width),
            std::clamp(scrolled_.y, 0.0, hidden.height)};
}

bool ScrollableNode::follows(Vec2 way) const {
    const Size hidden = hiddenSize();
    return std::fabs(way.x) > std::fabs(way.y) ? hidden.width > 0 : hidden.height > 0;
}

void ScrollableNode::drag(Vec2 way) {
    const Size hidden = hiddenSize();
    scrolled_ = scrolled();
    if (hidden.width > 0) scrolled_.x -= way.x;
    if (hidden.height > 0) scrolled_.y += way.y;
    isDragged_ = true;
}

void ScrollableNode::letGo() {
    isDragged_ = false;
    scrolled_ = scrolled();
}

}  // namespace morvo
