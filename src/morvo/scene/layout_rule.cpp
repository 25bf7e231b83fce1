/*
 * Turns a node's position and size into margins and fractions of its parent, and works out a new
 * position and size from them when the parent changes. `measure` fills the fields that
 * `followWidth` and `followHeight` read later, one axis each. On either axis the size is settled
 * first; then a pin decides the position, failing that a kept fraction, and otherwise the position
 * stays.
 */
#include "morvo/scene/layout_rule.h"

#include <cmath>

namespace morvo {
namespace {

double toFourDecimals(double value) { return std::round(value * 10000) / 10000; }

// A parent without extent gives 0 instead of a division by zero, and `followSize` takes that 0 for
// no fraction.
double fraction(double part, double whole) { return whole == 0 ? 0 : toFourDecimals(part / whole); }

/// Without a fraction the size is 0, for the game to set, or the parent had none when the node was
/// placed: either way it stays.
double followSize(double size, bool keepsFraction, double fraction, double parentSize) {
    return keepsFraction && fraction != 0 ? fraction * parentSize : size;
}

}  // namespace

void LayoutRule::measure(Vec2 position, Vec2 anchor, Size parent) {
    const double left = position.x - anchor.x * size.width;
    const double bottom = position.y - anchor.y * size.height;
    // A node 20 wide with anchor 0.5 at x = 50 has its left edge at 40, which in a parent 200 wide
    // leaves 140 on the right.
    margins = {toFourDecimals(left), toFourDecimals(parent.width - left - size.width),
               toFourDecimals(parent.height - bottom - size.height), toFourDecimals(bottom)};
    percentPosition.reset();
    if (parent != Size{}) {
        percentPosition = {fraction(position.x, parent.width), fraction(position.y, parent.height)};
    }
    percentSize = {fraction(size.width, parent.width), fraction(size.height, parent.height)};
}

double LayoutRule::followWidth(double x, double anchor, double parentWidth) {
    size.width = followSize(size.width, keepPercentSize.width, percentSize.width, parentWidth);
    if (horizontalPin == HorizontalPin::left) return margins.left + anchor * size.width;
    if (horizontalPin == HorizontalPin::right) {
        // The width is the one just updated: with a right margin of 10, anchor 0.5 and width 40, a
        // parent 300 wide gives 300 - 10 - 20 = 270.
        return parentWidth - margins.right - (1 - anchor) * size.width;
    }
    return keepPercentPosition.x && percentPosition ? percentPosition->x * parentWidth : x;
}

double LayoutRule::followHeight(double y, double anchor, double parentHeight) {
    size.height = followSize(size.height, keepPercentSize.height, percentSize.height, parentHeight);
    if (verticalPin == VerticalPin::bottom) return margins.bottom + anchor * size.height;
    if (verticalPin == VerticalPin::top) {
        return parentHeight - margins.top - (1 - anchor) * size.height;
    }
    return keepPercentPosition.y && percentPosition ? percentPosition->y * parentHeight : y;
}

}  // namespace morvo
