#pragma once

// How a node is placed in its parent, and placed again when the parent's size changes.

#include <cstdint>
#include <optional>

#include "morvo/scene/geometry.h"

namespace morvo {

/// The parent's edge from which a node keeps its distance.
enum class HorizontalPin : std::uint8_t { none, left, right };
enum class VerticalPin : std::uint8_t { none, bottom, top };

/// The distances from a node's box to its parent's edges, negative where the node reaches past one.
struct Margins {
    double left = 0;
    double right = 0;
    double top = 0;
    double bottom = 0;
    bool operator==(const Margins&) const = default;
};

struct LayoutRule {
    Axes keepPercentPosition;
    std::optional<Vec2> percentPosition;  // fractions of the parent's size; none where it had none
    Sides keepPercentSize;
    Size percentSize;
    Size size;  // unscaled, in points
    HorizontalPin horizontalPin = HorizontalPin::none;
    VerticalPin verticalPin = VerticalPin::none;
    Margins margins;

    /// Sets the margins and fractions that follow from a node's position in its parent, to four
    /// decimals.
    void measure(Vec2 position, Vec2 anchor, Size parent);

    /// Answers a new width or height of the parent: changes `size` and returns the node's new
    /// position along that axis.
    double followWidth(double x, double anchor, double parentWidth);
    double followHeight(double y, double anchor, double parentHeight);
};

}  // namespace morvo
