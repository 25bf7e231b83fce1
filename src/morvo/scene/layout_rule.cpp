#include "morvo/scene/layout_rule.h"

#include <cmath>

namespace morvo {
namespace {

double toFourDecimals(double value) { return std::round(value * 10000) / 10000; }

double fraction(double part, double whole) { return whole == 0 ? 0 : toFourDecimals(part / whole); }

/// Without a fraction the node stands at its parent's origin, or the parent had no size when the
/// node was placed: either way it stays.
double keptPlace(double place, bool keep, double fraction, double parentSize) {
    return keep && fraction != 0 ? fraction * parentSize : place;
}

}  // namespace

void LayoutRule::measure(Vec2 position, Vec2 anchor, Size parent) {
    const double left = position.x - anchor.x * size.width;
    const double bottom = position.y - anchor.y * size.height;
    margins = {toFourDecimals(left), toFourDecimals(parent.width - left - size.width),
               toFourDecimals(parent.height - bottom - size.height), toFourDecimals(bottom)};
    percentPosition = {fraction(position.x, parent.width), fraction(position.y, parent.height)};
    percentSize = {fraction(size.width, parent.width), fraction(size.height, parent.height)};
}

double LayoutRule::followWidth(double x, double anchor, double parentWidth) {
    if (keepPercentSize.width) size.width = percentSize.width * parentWidth;
    if (horizontalPin == HorizontalPin::left) return margins.left + anchor * size.width;
    if (horizontalPin == HorizontalPin::right) {
        return parentWidth - margins.right - (1 - anchor) * size.width;
    }
    return keptPlace(x, keepPercentPosition.x, percentPosition.x, parentWidth);
}

double LayoutRule::followHeight(double y, double anchor, double parentHeight) {
    if (keepPercentSize.height) size.height = percentSize.height * parentHeight;
    if (verticalPin == VerticalPin::bottom) return margins.bottom + anchor * size.height;
    if (verticalPin == VerticalPin::top) {
        return parentHeight - margins.top - (1 - anchor) * size.height;
    }
    return keptPlace(y, keepPercentPosition.y, percentPosition.y, parentHeight);
}

}  // namespace morvo
