#pragma once

// The kinds that show text. All texts are UTF-8.

#include <optional>
#include <string>
#include <string_view>

#include "morvo/scene/node.h"

namespace morvo {

enum class HorizontalAlign : std::uint8_t { left, centre, right };
enum class VerticalAlign : std::uint8_t { top, centre };

/// An edge around each glyph.
struct Outline {
    Color color;
    std::uint8_t alpha = 255;
    std::uint8_t width = 1;
};

/// A copy of the text under the text.
struct Shadow {
    Color color;
    std::uint8_t alpha = 255;
    Vec2 offset;
    double blur = 0;  // radius
};

struct LabelNode;

/// Measures texts, so that labels can follow them. The game's engine brings its own.
class TextMeasurer {
  public:
    virtual ~TextMeasurer() = default;
    /// The size of the label's text in its font. Where `autoSize` is off, the text wraps inside the
    /// label's width, and its height says how much room it needs.
    virtual Size measure(const LabelNode& label) = 0;
};

/// Where the text of an auto-size label has another size than the node, their anchors meet.
struct LabelNode final : NodeOf<LabelNode, NodeKind::label> {
    /// The measurer is the one that the game gives the layouts. It must outlive the label. Without
    /// it, the label keeps the size that it is given.
    explicit LabelNode(TextMeasurer* measurer) : NodeOf(centre), measurer_(measurer) {}
    explicit LabelNode(const LabelNode&) = default;

    const std::string& text() const { return text_; }
    const std::string& font() const { return font_; }
    int fontSize() const { return fontSize_; }
    bool autoSize() const { return autoSize_; }

    // The size of an auto-size label follows.
    void setText(std::string text);
    /// A font file; empty: the engine's default font.
    void setFont(std::string font);
    void setFontSize(int fontSize);
    /// On: the box follows the text. Off: the text wraps inside the node's size.
    void setAutoSize(bool autoSize);

    HorizontalAlign horizontalAlign = HorizontalAlign::left;
    VerticalAlign verticalAlign = VerticalAlign::top;
    bool touchZoom = false;
    std::optional<Outline> outline;
    std::optional<Shadow> shadow;
    Color textColor;

  private:
    friend class NodeReader;  // gives a label its texts and font before it is measured

    void fitText();

    std::string text_;
    std::string font_ = "font0.ttf";
    int fontSize_ = 20;
    bool autoSize_ = true;
    TextMeasurer* measurer_;
};

/// Draws its characters from a picture that holds a row of equal cells, one for each character.
struct DigitStripLabel final : NodeOf<DigitStripLabel, NodeKind::digitStrip> {
    DigitStripLabel() : NodeOf(centre) {}
    explicit DigitStripLabel(const DigitStripLabel&) = default;

    const std::string& text() const { return text_; }
    /// The size follows: one cell a character, of the size that the cells have by then.
    void setText(std::string text);

    std::string charMap;  // the picture file
    int cellWidth = 0;
    int cellHeight = 0;
    char firstChar = '0';  // the character in the leftmost cell

  private:
    std::string text_;
};

/// Text that the player types, wrapped inside the node's size; what goes beyond it is cut off. A
/// line may break between any two characters. A field lower than two lines centres the first one, a
/// higher one fills from its top.
struct InputField final : NodeOf<InputField, NodeKind::inputField> {
    InputField() : NodeOf(centre) { touchable = true; }
    explicit InputField(const InputField&) = default;

    /// Appends what the player types. Characters beyond an enforced limit are refused.
    void type(std::string_view typed);

    int fontSize = 20;
    std::string font = "font0.ttf";
    std::string placeholder;  // shown while there is no text
    std::string text;
    bool maxLengthOn = false;
    int maxLength = 10;  // in characters; enforced only when `maxLengthOn` is set
    Color tint;
};

}  // namespace morvo
