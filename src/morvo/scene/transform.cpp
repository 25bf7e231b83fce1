#include "morvo/scene/transform.h"

#include <cmath>
#include <numbers>

#include "morvo/scene/node.h"

namespace morvo {

std::optional<Transform> Transform::inverted() const {
    const double determinant = xx * yy - xy * yx;
    constexpr double nothing = 1e-9;  // where a node is turned edge-on, rounding leaves a rest
    if (std::fabs(determinant) < nothing) return std::nullopt;
    Transform inverse{yy / determinant, -yx / determinant, -xy / determinant, xx / determinant};
    inverse.origin = Vec2{} - inverse.apply(origin);
    return inverse;
}

Transform toParent(const Node& node) {
    constexpr double radians = std::numbers::pi / 180;
    // Positive angles turn clockwise. The first skews the y axis, the second the x axis.
    const double skewX = node.rotationSkew.x * radians;
    const double skewY = node.rotationSkew.y * radians;
    Transform transform{std::cos(skewY) * node.scale.x, -std::sin(skewY) * node.scale.x,
                        std::sin(skewX) * node.scale.y, std::cos(skewX) * node.scale.y};
    const Size size = node.size();
    const Vec2 anchor{node.anchor.x * size.width, node.anchor.y * size.height};
    transform.origin = node.position - transform.apply(anchor);
    return transform;
}

}  // namespace morvo
