#include "morvo/scene/transform.h"

#include <cmath>
#include <numbers>

#include "morvo/scene/node.h"

namespace morvo {

Vec2 Transform::apply(Vec2 point) const {
    return {xx * point.x + xy * point.y + x0, yx * point.x + yy * point.y + y0};
}

std::optional<Transform> Transform::inverted() const {
    const double determinant = xx * yy - xy * yx;
    if (determinant == 0) return std::nullopt;
    Transform inverse{yy / determinant, -yx / determinant, -xy / determinant, xx / determinant};
    const Vec2 origin = inverse.apply({x0, y0});
    inverse.x0 = -origin.x;
    inverse.y0 = -origin.y;
    return inverse;
}

Transform toParent(const Node& node, Size boxSize) {
    constexpr double radians = std::numbers::pi / 180;
    // Positive angles turn clockwise. The first skews the y axis, the second the x axis.
    const double skewX = node.rotationSkew.x * radians;
    const double skewY = node.rotationSkew.y * radians;
    Transform transform{std::cos(skewY) * node.scale.x, -std::sin(skewY) * node.scale.x,
                        std::sin(skewX) * node.scale.y, std::cos(skewX) * node.scale.y};
    const Vec2 anchor =
        transform.apply({node.anchor.x * boxSize.width, node.anchor.y * boxSize.height});
    transform.x0 = node.position.x - anchor.x;
    transform.y0 = node.position.y - anchor.y;
    return transform;
}

}  // namespace morvo
