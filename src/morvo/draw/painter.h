#pragma once

#include "morvo/draw/art_report.h"
#include "morvo/draw/picture_painter.h"
#include "morvo/draw/pictures.h"
#include "morvo/draw/typesetter.h"
#include "morvo/scene/container_nodes.h"
#include "morvo/scene/picture_nodes.h"
#include "morvo/scene/text_nodes.h"

namespace morvo {

/// Draws screens with the art of a resource root. In place of a missing picture stands a quiet
/// plate in a colour of its own.
class Painter {
  public:
    /// Takes the art from the resource root of the sheets, which must outlive the painter.
    explicit Painter(SpriteSheets& sheets);
    Painter(const Painter&) = delete;

    /// Draws a tree on a canvas that is as large as its root. As in a parent of that size, the
    /// root's `position` moves it. Put a scaled stage in a node of the canvas's size.
    void draw(const Node& root, const Canvas& canvas);

    TextMeasurer& textMeasurer() { return typesetter_; }

    const ArtReport& report() const { return report_; }

  private:
    void drawTree(const Node& node, const Canvas& canvas, const Look& above);
    /// Draws what the node shows itself, into a box that begins at the canvas's origin. The look is
    /// that from above with the node's own opacity.
    void drawOwn(const Node& node, const Canvas& canvas, const Look& look);

    void drawPanel(const PanelNode& panel, const Canvas& canvas, const Look& look);
    void drawButton(const ButtonNode& button, const Canvas& canvas, Look look);
    void drawToggle(const ToggleNode& toggle, const Canvas& canvas, const Look& look);
    void drawBar(const ProgressNode& bar, const Canvas& canvas, const Look& look);
    void drawStrip(const DigitStripLabel& strip, const Canvas& canvas, const Look& look);
    void drawField(const InputField& field, const Canvas& canvas, const Look& look);
    void drawLabel(const LabelNode& label, const Canvas& canvas, const Look& look);
    void drawPicture(const ImageRef& picture, const Canvas& canvas, Size box, const Look& look,
                     const std::optional<SliceInsets>& insets = {}, Axes flip = {});

    ArtReport report_;
    Pictures pictures_;
    Typesetter typesetter_;
};

}  // namespace morvo
