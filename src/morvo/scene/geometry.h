#pragma once

// The plain values of which nodes are made. Points grow to the right and upwards.

#include <cstdint>

namespace morvo {

struct Vec2 {
    double x = 0;
    double y = 0;
    bool operator==(const Vec2&) const = default;
    Vec2 operator+(Vec2 other) const { return {x + other.x, y + other.y}; }
    Vec2 operator-(Vec2 other) const { return {x - other.x, y - other.y}; }
};

struct Size {
    double width = 0;
    double height = 0;
    bool operator==(const Size&) const = default;
};

/// A choice of none, one or both axes.
struct Axes {
    bool x = false;
    bool y = false;
};

/// A choice of none, one or both sides of a size.
struct Sides {
    bool width = false;
    bool height = false;
};

struct Color {
    std::uint8_t red = 255;
    std::uint8_t green = 255;
    std::uint8_t blue = 255;
    bool operator==(const Color&) const = default;
};

/// The stretchable centre of a picture drawn in nine slices, in its own points from its top left
/// corner. The four corners keep their size, and shrink only where the node is too small for them.
/// Insets that are empty or reach beyond the picture count as none: it stretches whole.
struct SliceInsets {
    int x = 0;
    int y = 0;
    int width = 0;
    int height = 0;
};

}  // namespace morvo
