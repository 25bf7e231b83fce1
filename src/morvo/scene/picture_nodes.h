#pragma once

// The kinds that show pictures. A picture is stretched to fill its node, and `flip` mirrors it
// along one or both axes, slices and all.

#include <optional>
#include <string>

#include "morvo/resources/image_ref.h"
#include "morvo/scene/node.h"

namespace morvo {

struct ImageNode final : NodeOf<ImageNode, NodeKind::image> {
    ImageNode() : NodeOf(centre) {}
    explicit ImageNode(const ImageNode&) = default;

    ImageRef picture;
    std::optional<SliceInsets> sliceInsets;  // without them the picture stretches whole
    Axes flip;
    Color tint;
};

enum class ButtonState : std::uint8_t { normal, pressed, disabled };

struct ButtonNode final : NodeOf<ButtonNode, NodeKind::button> {
    ButtonNode() : NodeOf(centre) { touchable = true; }
    explicit ButtonNode(const ButtonNode&) = default;

    ImageRef normalPicture;
    ImageRef pressedPicture;   // none: the normal one, darker, as is the title
    ImageRef disabledPicture;  // none: the normal one, fainter, as is the title
    std::optional<SliceInsets> sliceInsets;
    std::string titleFont;  // a font file; empty: the engine's default font
    std::string titleText;
    int titleFontSize = 14;
    Color titleColor{65, 65, 70};  // multiplied with colours from above, like pictures
    Axes flip;
    ButtonState state = ButtonState::normal;  // set by the game, also while a finger presses it
};

/// A check box.
struct ToggleNode final : NodeOf<ToggleNode, NodeKind::toggle> {
    ToggleNode() : NodeOf(centre) { touchable = true; }
    explicit ToggleNode(const ToggleNode&) = default;

    ImageRef boxPicture;
    ImageRef boxSelectedPicture;  // none, as for those of the other states: the usual one
    ImageRef boxDisabledPicture;
    ImageRef crossPicture;  // the tick over the box
    ImageRef crossDisabledPicture;
    bool selected = false;
    bool disabled = false;
};

enum class FillFrom : std::uint8_t { left, right };

struct ProgressNode final : NodeOf<ProgressNode, NodeKind::progress> {
    ProgressNode() : NodeOf(centre) {}
    explicit ProgressNode(const ProgressNode&) = default;

    ImageRef barPicture;
    int percent = 100;  // the part of the bar's length that shows
    FillFrom fillFrom = FillFrom::left;
};

/// The factors by which a picture and what lies under it are mixed, in OpenGL's numbering.
struct Blend {
    int source = 0;
    int destination = 0;
    bool operator==(const Blend&) const = default;
};

struct SpriteNode final : NodeOf<SpriteNode, NodeKind::sprite> {
    SpriteNode() : NodeOf(centre) {}
    explicit SpriteNode(const SpriteNode&) = default;

    ImageRef picture;
    Axes flip;

    /// A source factor of 1 needs a picture whose colours were multiplied by their alpha when it
    /// was loaded. JPEG files get 770, which multiplies them while they are drawn.
    Blend blend() const { return picture.isJpeg() ? Blend{770, 771} : Blend{1, 771}; }
};

}  // namespace morvo
