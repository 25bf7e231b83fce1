#pragma once

#include <cairomm/context.h>

#include <optional>
#include <string>

#include "morvo/draw/pictures.h"
#include "morvo/scene/geometry.h"

namespace morvo {

using Canvas = Cairo::RefPtr<Cairo::Context>;

/// How strongly and in which colour something shows. The colour is multiplied into its own.
struct Look {
    double opacity = 1;
    Color color;
};

Color multiply(Color one, Color other);
void setColor(const Canvas& canvas, Color color, double opacity);

/// The length of a line in pixels.
double lengthOnCanvas(const Canvas& canvas, double x, double y);

/// Whether a box is thick enough to be seen. One that is turned edge-on is not, however long it is.
bool isSeen(const Canvas& canvas, Size box);

/// A box on the canvas, which grows to the right and downwards.
using Rectangle = Cairo::Rectangle;

/// A picture with a colour multiplied into it.
Picture tinted(const Picture& picture, Color color);

/// Stretches the picture to a box whose top left corner is the canvas's origin: in nine slices
/// where there are insets that lie in the picture, or else whole.
void fillWithPicture(const Canvas& canvas, Size box, const Picture& picture,
                     const std::optional<SliceInsets>& insets, Axes flip, const Look& look);

/// Stretches a part of a picture to a rectangle of the canvas.
void drawPart(const Canvas& canvas, const Picture& picture, const Rectangle& part,
              const Rectangle& target, double opacity);

/// Stands in for a missing picture: a translucent plate with a thin edge. The same name always
/// gives the same colour.
void fillWithPlate(const Canvas& canvas, Size box, const std::string& name, const Look& look);

}  // namespace morvo
