#pragma once

#include <optional>

#include "morvo/scene/geometry.h"

namespace morvo {

class Node;

/// Maps points: x' = xx * x + xy * y + origin.x, and y' likewise.
struct Transform {
    double xx = 1;
    double yx = 0;
    double xy = 0;
    double yy = 1;
    Vec2 origin{};

    Vec2 apply(Vec2 point) const {
        return Vec2{xx * point.x + xy * point.y, yx * point.x + yy * point.y} + origin;
    }
    /// None where the node is scaled or skewed to nothing.
    std::optional<Transform> inverted() const;
};

/// From a node's box, whose origin is its bottom left corner, to its parent's content area. With
/// the parent's `contentOrigin()` added, it is a point of the parent's box.
Transform toParent(const Node& node);

}  // namespace morvo
