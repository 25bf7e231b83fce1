#include "morvo/draw/picture_painter.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>

namespace morvo {
namespace {

/// The three parts of a line: two ends that keep their length, and what lies between them.
struct Parts {
    std::array<double, 3> start;
    std::array<double, 3> length;
};

/// The ends shrink where the line is too short for them.
Parts cut(double whole, double first, double last) {
    if (first + last > whole) {
        const double share = whole / (first + last);
        first *= share;
        last *= share;
    }
    return {{0, first, whole - last}, {first, std::max(0.0, whole - first - last), last}};
}

bool fit(const SliceInsets& insets, const Picture& picture) {
    return insets.x >= 0 && insets.y >= 0 && insets.width > 0 && insets.height > 0 &&
           insets.x + insets.width <= picture.width && insets.y + insets.height <= picture.height;
}

/// Lets the canvas show only the pixels that a box touches, and those whole. Without it, a group
/// would be as large as the canvas, which may have no bounds.
void clipToPixels(const Canvas& canvas, Size box) {
    double left = 0, top = 0, right = 0, bottom = 0;
    canvas->save();
    canvas->rectangle(0, 0, box.width, box.height);
    canvas->clip();
    canvas->set_identity_matrix();  // or the rectangle around a turned box would turn with it
    canvas->get_clip_extents(left, top, right, bottom);
    canvas->rectangle(left, top, right - left, bottom - top);
    canvas->restore();  // the path stays
    canvas->clip();
}

void drawNineSlices(const Canvas& canvas, Size box, const Picture& picture,
                    const SliceInsets& insets, double opacity) {
    const double right = picture.width - insets.x - insets.width;
    const double bottom = picture.height - insets.y - insets.height;
    const Parts fromX = cut(picture.width, insets.x, right);
    const Parts fromY = cut(picture.height, insets.y, bottom);
    const Parts toX = cut(box.width, insets.x, right);
    const Parts toY = cut(box.height, insets.y, bottom);
    clipToPixels(canvas, box);
    // Where slices meet inside a pixel, their parts of it add up. Drawn one over the other, they
    // would let through what lies under them.
    canvas->push_group();
    canvas->set_operator(Cairo::Context::Operator::ADD);
    for (std::size_t row = 0; row < 3; ++row) {
        for (std::size_t column = 0; column < 3; ++column) {
            drawPart(
                canvas, picture,
                {fromX.start[column], fromY.start[row], fromX.length[column], fromY.length[row]},
                {toX.start[column], toY.start[row], toX.length[column], toY.length[row]}, 1);
        }
    }
    canvas->pop_group_to_source();
    canvas->paint_with_alpha(opacity);
}

}  // namespace

Color multiply(Color one, Color other) {
    const auto part = [](int a, int b) { return static_cast<std::uint8_t>(a * b / 255); };
    return {part(one.red, other.red), part(one.green, other.green), part(one.blue, other.blue)};
}

double lengthOnCanvas(const Canvas& canvas, double x, double y) {
    canvas->user_to_device_distance(x, y);
    return std::hypot(x, y);
}

bool isSeen(const Canvas& canvas, Size box) {
    constexpr double thinnest = 0.1;  // in pixels
    const Cairo::Matrix matrix = canvas->get_matrix();
    const double area =
        std::fabs(matrix.xx * matrix.yy - matrix.xy * matrix.yx) * box.width * box.height;
    const double longest =
        std::max(lengthOnCanvas(canvas, box.width, 0), lengthOnCanvas(canvas, 0, box.height));
    return area >= thinnest * longest;
}

void setColor(const Canvas& canvas, Color color, double opacity) {
    canvas->set_source_rgba(color.red / 255.0, color.green / 255.0, color.blue / 255.0, opacity);
}

Picture tinted(const Picture& picture, Color color) {
    if (!picture || color == Color{}) return picture;
    const auto copy =
        Cairo::ImageSurface::create(Cairo::Surface::Format::ARGB32, static_cast<int>(picture.width),
                                    static_cast<int>(picture.height));
    const Canvas canvas = Cairo::Context::create(copy);
    canvas->set_source(picture.surface, 0, 0);
    canvas->paint();
    copy->flush();
    const std::array<unsigned, 4> factors{color.blue, color.green, color.red, 255};
    const auto size = static_cast<std::size_t>(copy->get_stride() * copy->get_height());
    unsigned char* const bytes = copy->get_data();
    for (std::size_t index = 0; index < size; ++index) {
        bytes[index] = static_cast<unsigned char>(bytes[index] * factors[index % 4] / 255);
    }
    copy->mark_dirty();
    return {copy, picture.width, picture.height};
}

void fillWithPicture(const Canvas& canvas, Size box, const Picture& picture,
                     const std::optional<SliceInsets>& insets, Axes flip, const Look& look) {
    const Picture shown = tinted(picture, look.color);
    canvas->save();
    canvas->translate(flip.x ? box.width : 0, flip.y ? box.height : 0);
    canvas->scale(flip.x ? -1 : 1, flip.y ? -1 : 1);
    if (insets && fit(*insets, shown)) {
        drawNineSlices(canvas, box, shown, *insets, look.opacity);
    } else {
        drawPart(canvas, shown, {0, 0, picture.width, picture.height},
                 {0, 0, box.width, box.height}, look.opacity);
    }
    canvas->restore();
}

void drawPart(const Canvas& canvas, const Picture& picture, const Rectangle& part,
              const Rectangle& target, double opacity) {
    // The canvas can't stretch a picture to almost nothing.
    if (!isSeen(canvas, {target.width, target.height})) return;
    if (part.width <= 0 || part.height <= 0 || target.width <= 0 || target.height <= 0) return;
    if (part.x < 0 || part.x + part.width > picture.width) return;
    if (part.y < 0 || part.y + part.height > picture.height) return;
    const auto pattern = Cairo::SurfacePattern::create(
        Cairo::Surface::create(picture.surface, part.x, part.y, part.width, part.height));
    pattern->set_extend(Cairo::Pattern::Extend::PAD);  // or the edges would fade when stretched
    // The canvas can't draw at places billions of pixels beyond what it shows.
    double left = 0, top = 0, right = 0, bottom = 0;
    canvas->get_clip_extents(left, top, right, bottom);
    left = std::max(left, target.x);
    top = std::max(top, target.y);
    right = std::min(right, target.x + target.width);
    bottom = std::min(bottom, target.y + target.height);
    if (left >= right || top >= bottom) return;
    canvas->save();
    canvas->rectangle(left, top, right - left, bottom - top);
    canvas->clip();
    canvas->translate(target.x, target.y);
    canvas->scale(target.width / part.width, target.height / part.height);
    canvas->set_source(pattern);
    canvas->paint_with_alpha(opacity);
    canvas->restore();
}

void fillWithPlate(const Canvas& canvas, Size box, const std::string& name, const Look& look) {
    std::uint32_t hash = 2166136261;
    for (const char byte : name) hash = (hash ^ static_cast<unsigned char>(byte)) * 16777619;
    const double hue = 6.0 * (hash >> 8) / (1 << 24);  // the upper bits differ more
    // Each part of a colour rises and falls once around the circle of hues.
    const auto colorBetween = [&](double least, double most) {
        const auto part = [&](double peak) {
            const double nearness = 2 - std::fabs(std::remainder(hue - peak, 6));
            return static_cast<std::uint8_t>(255 *
                                             std::lerp(least, most, std::clamp(nearness, 0., 1.)));
        };
        return multiply({part(0), part(2), part(4)}, look.color);
    };

    canvas->rectangle(0, 0, box.width, box.height);
    setColor(canvas, colorBetween(0.35, 0.8), 0.15 * look.opacity);
    canvas->fill();
    // The edge is filled, since a stroke's corners would reach far beyond a skewed box.
    const double edge = std::min({1.0, box.width / 2, box.height / 2});
    canvas->rectangle(0, 0, box.width, box.height);
    canvas->rectangle(edge, edge, box.width - 2 * edge, box.height - 2 * edge);
    setColor(canvas, colorBetween(0.6, 0.95), 0.6 * look.opacity);
    canvas->set_fill_rule(Cairo::Context::FillRule::EVEN_ODD);
    canvas->fill();
    canvas->set_fill_rule(Cairo::Context::FillRule::WINDING);
}

}  // namespace morvo
