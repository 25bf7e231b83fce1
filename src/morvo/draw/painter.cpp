/*
 * Draws a tree of scene nodes on a Cairo canvas. Painter::draw turns the canvas over so that y
 * counts upwards, and drawTree then goes down the tree: it enters a node's box, lets drawOwn paint
 * what the node itself shows with y counting downwards again, and draws the children over that.
 * Opacity and colour travel down as Look values, while place, turning and clipping live in the
 * canvas's state, so a save needs its restore on every way out. Pictures and typesetter are handed
 * the same report, which gathers what is wrong with the art.
 */
#include "morvo/draw/painter.h"

#include <algorithm>
#include <cmath>

#include "morvo/scene/transform.h"

namespace morvo {
namespace {

/// Makes the canvas begin at a node's box. Returns false, and leaves the canvas as it is, where
/// what is drawn there takes no room, or more than the canvas can count.
bool enter(const Canvas& canvas, const Transform& box) {
    // Cairo applies the left matrix first: a point goes from the node's box to its parent and from
    // there to the pixels. Swapped, a parent's scale would not reach the node's position.
    const Cairo::Matrix matrix =
        Cairo::Matrix(box.xx, box.yx, box.xy, box.yy, box.origin.x, box.origin.y) *
        canvas->get_matrix();
    // The determinant tells how many pixels a unit square covers: 0.25 at half size both ways, 0
    // for a node turned edge-on. Cairo refuses a matrix that can't be inverted, and the context
    // stays in error from then on.
    const double area = std::fabs(matrix.xx * matrix.yy - matrix.xy * matrix.yx);
    constexpr double nothing = 1e-9;  // rounding leaves a rest where a node is turned edge-on
    // The test for finite comes first because NaN compares as false with everything and would pass
    // the second one.
    if (!std::isfinite(area) || area < nothing) return false;
    canvas->set_matrix(matrix);
    return true;
}

/// Nodes count upwards from the bottom of their box, pictures and texts downwards from its top.
void turnOver(const Canvas& canvas, Size box) {
    // Together the two steps take y to height - y: in a box 100 high, 30 becomes 70. Done twice
    // with the same height they cancel out, which is how drawTree gets from upward to downward
    // counting and back.
    canvas->translate(0, box.height);
    canvas->scale(1, -1);
}

Look withColor(const Look& look, Color color) {
    return {look.opacity, multiply(look.color, color)};
}

/// The colour that a node's children take on with it.
Color colorOf(const Node& node) {
    // Kinds without a colour here give the default Color, which changes nothing when multiplied,
    // so their children get just the colour from above.
    switch (node.kind()) {
        case NodeKind::image:
            return static_cast<const ImageNode&>(node).tint;
        case NodeKind::inputField:
            return static_cast<const InputField&>(node).tint;
        case NodeKind::label:
            return static_cast<const LabelNode&>(node).textColor;
        default:
            return {};
    }
}

/// The canvas fails at letters that are larger than any screen, and after that at all letters of
/// their font. It also fails at those that are next to nothing.
bool canShow(const Canvas& canvas, const Typesetter::Text& text) {
    constexpr double largest = 1000;  // in pixels
    const double size = text->get_font_description().get_size() / double{Pango::SCALE};
    // A tenth of the letter size stands for the thickness of a stroke. At size 12 and full scale
    // that is 1.2 pixels and passes isSeen; at a scale of 0.05 it is 0.06 pixels, whose square of
    // 0.0036 is below the 0.006 needed, and the text is left out.
    const double stroke = size / 10;
    // Both directions are measured, since a node may be stretched in one of them alone.
    return isSeen(canvas, {stroke, stroke}) &&
           std::max(lengthOnCanvas(canvas, size, 0), lengthOnCanvas(canvas, 0, size)) < largest;
}

// The origin is the top left corner of the whole text, not the baseline of its first line.
void drawText(const Canvas& canvas, const Typesetter::Text& text, Vec2 origin, const Look& look) {
    if (!canShow(canvas, text)) return;
    setColor(canvas, look.color, look.opacity);
    canvas->move_to(origin.x, origin.y);
    text->show_in_cairo_context(canvas);
}

void drawCentred(const Canvas& canvas, const Typesetter::Text& text, Size box, const Look& look) {
    if (!canShow(canvas, text)) return;  // nor measure it
    const Size size = Typesetter::sizeOf(text);
    // A text 60 wide begins at 20 in a box of 100. One of 120 begins at -10 and so sticks out
    // equally on both sides.
    drawText(canvas, text, {(box.width - size.width) / 2, (box.height - size.height) / 2}, look);
}

/// Lets the canvas show only the text and an edge around it.
void clipToText(const Canvas& canvas, const Typesetter::Text& text, Vec2 origin, double edge) {
    // The ink is what the letters really cover, which may reach beyond the size used for placing
    // them. It is measured from the text's own origin, hence the shift below.
    const Pango::Rectangle ink = text->get_pixel_ink_extents();
    edge += 1;  // letters have soft rims
    canvas->rectangle(origin.x + ink.get_x() - edge, origin.y + ink.get_y() - edge,
                      ink.get_width() + 2 * edge, ink.get_height() + 2 * edge);
    // This narrows the clip already there and lasts until the caller restores the canvas, so a
    // save must come before.
    canvas->clip();
}

void drawOutline(const Canvas& canvas, const Typesetter::Text& text, Vec2 origin,
                 const Outline& outline, const Look& look) {
    if (!canShow(canvas, text)) return;
    canvas->save();
    clipToText(canvas, text, origin, outline.width);  // a skewed stroke is taken for a larger one
    canvas->move_to(origin.x, origin.y);
    // Adds the letters' contours to the path, beginning at the point set just before, instead of
    // filling them.
    text->add_to_cairo_context(canvas);
    setColor(canvas, multiply(outline.color, look.color), look.opacity * outline.alpha / 255);
    canvas->set_line_width(2.0 * outline.width);  // half of it lies under the text
    canvas->set_line_join(Cairo::Context::LineJoin::ROUND);
    canvas->stroke();
    canvas->restore();
}

void drawShadow(const Canvas& canvas, const Typesetter::Text& text, Vec2 origin,
                const Shadow& shadow, const Look& look) {
    // A blurred text is the sum of many faint copies, spread evenly over a disc.
    const int copies = shadow.blur > 0 ? 32 : 1;
    // The offset counts upwards like the nodes, but the canvas is turned over here, so its y is
    // subtracted.
    origin = {origin.x + shadow.offset.x, origin.y - shadow.offset.y};
    canvas->save();
    // A group is as large as what the canvas shows, which may have no bounds.
    clipToText(canvas, text, origin, shadow.blur);
    // The copies are added up on a surface of their own. Added straight to the canvas, they would
    // brighten what lies there instead of covering it.
    canvas->push_group();
    canvas->set_operator(Cairo::Context::Operator::ADD);
    for (int copy = 0; copy < copies; ++copy) {
        // The root keeps the copies equally dense, since a disc's area grows with the square of
        // its radius. Of 32 copies the first lies at 0.125 of the blur and the last at 0.99;
        // without blur the single copy stays at the origin.
        const double distance = shadow.blur * std::sqrt((copy + 0.5) / copies);
        const double angle = 2.4 * copy;  // the golden angle
        // Each copy has its share of the opacity, so where they all overlap the sum is about 1.
        drawText(canvas, text,
                 {origin.x + distance * std::cos(angle), origin.y + distance * std::sin(angle)},
                 {1.0 / copies, multiply(shadow.color, look.color)});
    }
    // This also ends the state that push_group saved, and with it the ADD operator; the paint
    // below covers in the usual way.
    canvas->pop_group_to_source();
    canvas->paint_with_alpha(look.opacity * shadow.alpha / 255);
    canvas->restore();
}

}  // namespace

// The report is declared before both members that are given it, so it exists when they are built.
Painter::Painter(SpriteSheets& sheets)
    : pictures_(sheets, report_), typesetter_(sheets.resourceRoot(), report_) {}

void Painter::draw(const Node& root, const Canvas& canvas) {
    canvas->save();
    turnOver(canvas, root.size());
    drawTree(root, canvas, {});
    canvas->restore();
}

void Painter::drawTree(const Node& node, const Canvas& canvas, const Look& above) {
    const Size box = node.size();
    if (!node.visible) return;
    // Opacities multiply on the way down: a node at 128 of 255 shows at 0.5, and such a node
    // inside it at 0.25.
    const Look look{above.opacity * node.opacity / 255, above.color};

    canvas->save();
    // A node that can't be entered takes its whole subtree with it.
    if (!enter(canvas, toParent(node))) return canvas->restore();
    // This inner state ends before the children are drawn. drawBar and drawField rely on it, since
    // they clip without restoring.
    canvas->save();
    turnOver(canvas, box);
    drawOwn(node, canvas, look);
    canvas->restore();

    if (node.clips()) {
        // The clip is set before the move to the content's origin, so scrolled content passes
        // beneath a window that stands still.
        canvas->rectangle(0, 0, box.width, box.height);
        canvas->clip();
    }
    const Vec2 origin = node.contentOrigin();
    canvas->translate(origin.x, origin.y);
    // A node that doesn't cascade cuts off more than its own value: its children begin again at
    // full opacity or the neutral colour, whatever its ancestors have.
    const Look below{node.cascadeOpacity ? look.opacity : 1,
                     node.cascadeColor ? multiply(look.color, colorOf(node)) : Color{}};
    for (const auto& child : node.shownChildren()) drawTree(*child, canvas, below);
    canvas->restore();
}

// The look does not yet hold the node's own tint or text colour, so the branches that have one
// must multiply it in.
void Painter::drawOwn(const Node& node, const Canvas& canvas, const Look& look) {
    const Size box = node.size();
    switch (node.kind()) {
        case NodeKind::panel:
            return drawPanel(static_cast<const PanelNode&>(node), canvas, look);
        case NodeKind::list: {
            const auto& list = static_cast<const ListNode&>(node);
            return drawPicture(list.backgroundPicture, canvas, box, look,
                               list.backgroundSliceInsets);
        }
        case NodeKind::image: {
            const auto& image = static_cast<const ImageNode&>(node);
            return drawPicture(image.picture, canvas, box, withColor(look, image.tint),
                               image.sliceInsets, image.flip);
        }
        case NodeKind::sprite: {
            // The canvas holds colours multiplied by their alpha, so both blends of sprites come
            // out as its own way of drawing.
            const auto& sprite = static_cast<const SpriteNode&>(node);
            return drawPicture(sprite.picture, canvas, box, look, {}, sprite.flip);
        }
        case NodeKind::button:
            return drawButton(static_cast<const ButtonNode&>(node), canvas, look);
        case NodeKind::toggle:
            return drawToggle(static_cast<const ToggleNode&>(node), canvas, look);
        case NodeKind::progress:
            return drawBar(static_cast<const ProgressNode&>(node), canvas, look);
        case NodeKind::digitStrip:
            return drawStrip(static_cast<const DigitStripLabel&>(node), canvas, look);
        case NodeKind::inputField:
            return drawField(static_cast<const InputField&>(node), canvas, look);
        case NodeKind::label:
            return drawLabel(static_cast<const LabelNode&>(node), canvas, look);
        case NodeKind::group:
        case NodeKind::scroll:
        case NodeKind::page:
            return;
    }
}

void Painter::drawPicture(const ImageRef& picture, const Canvas& canvas, Size box, const Look& look,
                          const std::optional<SliceInsets>& insets, Axes flip) {
    // An empty reference draws nothing at all. The plate is for pictures that are named but can't
    // be had.
    if (!picture || box == Size{}) return;
    if (const Picture found = pictures_.find(picture)) {
        fillWithPicture(canvas, box, found, insets, flip, look);
    } else {
        fillWithPlate(canvas, box, picture.picturePath(), look);
    }
}

void Painter::drawPanel(const PanelNode& panel, const Canvas& canvas, const Look& look) {
    const Size box = panel.size();
    if (panel.backgroundColor) {
        // This opacity is for the colour alone; the picture drawn over it takes just the look's.
        const double opacity = panel.backgroundOpacity.value_or(255) / 255.0;
        canvas->rectangle(0, 0, box.width, box.height);
        setColor(canvas, multiply(*panel.backgroundColor, look.color), look.opacity * opacity);
        canvas->fill();
    }
    drawPicture(panel.backgroundPicture, canvas, box, look, panel.backgroundSliceInsets);
}

void Painter::drawButton(const ButtonNode& button, const Canvas& canvas, Look look) {
    const ImageRef& own = button.state == ButtonState::pressed    ? button.pressedPicture
                          : button.state == ButtonState::disabled ? button.disabledPicture
                                                                  : button.normalPicture;
    if (!own) {  // the normal picture shows the state by its shade
        constexpr Color shade{190, 190, 190};
        // A channel of 200 becomes 149. The title is drawn with the same look, so it darkens or
        // fades too, but keeps its full colour where the state has a picture of its own.
        if (button.state == ButtonState::pressed) look.color = multiply(look.color, shade);
        if (button.state == ButtonState::disabled) look.opacity *= 0.5;
    }
    const Size box = button.size();
    drawPicture(own ? own : button.normalPicture, canvas, box, look, button.sliceInsets,
                button.flip);
    if (button.titleText.empty()) return;
    const auto title = typesetter_.set(button.titleText, button.titleFont, button.titleFontSize);
    drawCentred(canvas, title, box, withColor(look, button.titleColor));
}

void Painter::drawToggle(const ToggleNode& toggle, const Canvas& canvas, const Look& look) {
    // Disabled goes before selected, so a toggle that is both gets the disabled box, with the
    // cross on top to show that it is selected.
    const ImageRef& box = toggle.disabled   ? toggle.boxDisabledPicture
                          : toggle.selected ? toggle.boxSelectedPicture
                                            : toggle.boxPicture;
    drawPicture(box ? box : toggle.boxPicture, canvas, toggle.size(), look);
    if (!toggle.selected) return;
    const ImageRef& cross = toggle.disabled ? toggle.crossDisabledPicture : toggle.crossPicture;
    drawPicture(cross ? cross : toggle.crossPicture, canvas, toggle.size(), look);
}

void Painter::drawBar(const ProgressNode& bar, const Canvas& canvas, const Look& look) {
    const Size box = bar.size();
    // At 35 percent, 70 of 200 units show; filled from the right, they begin at 130. Values
    // outside 0 to 100 count as the nearer end.
    const double filled = box.width * std::clamp(bar.percent, 0, 100) / 100;
    canvas->rectangle(bar.fillFrom == FillFrom::left ? 0 : box.width - filled, 0, filled,
                      box.height);
    canvas->clip();
    // The picture is stretched over the whole box and the clip uncovers part of it, so it doesn't
    // change shape as the bar grows.
    drawPicture(bar.barPicture, canvas, box, look);
}

void Painter::drawLabel(const LabelNode& label, const Canvas& canvas, const Look& look) {
    if (label.text().empty()) return;
    const Typesetter::Text text = typesetter_.set(label);
    const Size size = Typesetter::sizeOf(text);
    const Size room{label.size().width - size.width, label.size().height - size.height};
    Vec2 origin;
    if (label.autoSize()) {  // where the text has another size than the node, the anchors meet
        // With 20 units of room and an anchor at 0.5, the text moves by 10. The anchor's y counts
        // upwards and the text's downwards, hence the 1 minus.
        origin = {room.width * label.anchor.x, room.height * (1 - label.anchor.y)};
    } else if (label.verticalAlign == VerticalAlign::centre) {
        origin.y = room.height / 2;
    }
    // The order matters: the outline covers the shadow, and the text covers the inner half of the
    // outline. Both take the look without the label's text colour.
    if (label.shadow) drawShadow(canvas, text, origin, *label.shadow, look);
    if (label.outline) drawOutline(canvas, text, origin, *label.outline, look);
    drawText(canvas, text, origin, withColor(look, label.textColor));
}

void Painter::drawStrip(const DigitStripLabel& strip, const Canvas& canvas, const Look& look) {
    const Size box = strip.size();
    const Picture cells = tinted(pictures_.findFile(strip.charMap), look.color);
    if (!cells) {
        fillWithPlate(canvas, box, strip.charMap, look);
        const auto text = typesetter_.set(strip.text(), {}, box.height * 0.8);
        return drawCentred(canvas, text, box, look);
    }
    const double width = strip.cellWidth;
    // drawPart draws nothing for a part that reaches beyond the picture, so a cell height above
    // the picture's would lose every digit.
    const double height = std::min<double>(strip.cellHeight, cells.height);
    double left = 0;
    for (const gunichar character : Glib::ustring(strip.text()).make_valid()) {
        // With a first character of 48, a '7' (55) is cell 7 and begins at 140 where cells are 20
        // wide. A character without a cell falls outside the picture and leaves a gap, since left
        // still moves on.
        const double cell = static_cast<double>(character) - strip.firstChar;
        drawPart(canvas, cells, {cell * width, 0, width, height}, {left, 0, width, height},
                 look.opacity);
        left += width;
    }
}

void Painter::drawField(const InputField& field, const Canvas& canvas, const Look& look) {
    const bool isEmpty = field.text.empty();
    const Typesetter::Text text = typesetter_.set(field);
    const Size size = Typesetter::sizeOf(text);
    // A field for one line holds it in its middle; a higher one fills from its top.
    const double lineHeight = size.height / text->get_line_count();
    const Size box = field.size();
    const double top = box.height < 2 * lineHeight ? (box.height - lineHeight) / 2 : 0;
    canvas->rectangle(0, 0, box.width, box.height);
    canvas->clip();
    drawText(canvas, text, {0, top},
             {isEmpty ? look.opacity * 0.6 : look.opacity, multiply(look.color, field.tint)});
}

}  // namespace morvo
