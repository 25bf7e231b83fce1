#pragma once

// The kinds that hold other nodes in a rectangle of their own.

#include <optional>

#include "morvo/resources/image_ref.h"
#include "morvo/scene/node.h"

namespace morvo {

/// A place without size: the top node of every screen, and marks inside one.
struct GroupNode final : NodeOf<GroupNode, NodeKind::group> {
    GroupNode() : NodeOf(corner) {}
};

struct PanelNode final : NodeOf<PanelNode, NodeKind::panel> {
    PanelNode() : NodeOf(corner) {}
    bool clips() const override { return clipping; }
    bool catchesTouches() const override { return touchable; }

    ImageRef backgroundPicture;
    std::optional<SliceInsets> backgroundSliceInsets;  // without them the picture stretches whole
    std::optional<Color> backgroundColor;
    std::optional<std::uint8_t> backgroundOpacity = 102;  // of the colour only; unset: opaque
    bool clipping = false;
    bool touchable = false;
};

enum class ListDirection : std::uint8_t { vertical, horizontal };
/// Where items stand across a list: `start` is its left edge when vertical, its top when
/// horizontal.
enum class ItemGravity : std::uint8_t { start, centre };

/// Keeps its children one after the other: from the top down, or from the left.
struct ListNode final : NodeOf<ListNode, NodeKind::list> {
    ListNode() : NodeOf(corner) {}
    bool clips() const override { return clipping; }
    bool catchesTouches() const override { return true; }

    int itemSpacing = 0;
    ListDirection direction = ListDirection::vertical;
    ItemGravity itemGravity = ItemGravity::start;
    ImageRef backgroundPicture;
    std::optional<SliceInsets> backgroundSliceInsets;
    std::optional<std::uint8_t> backgroundOpacity = 102;
    bool clipping = true;

    /// Places the items from the `first` one on. The list does so whenever an item comes, goes or
    /// takes another size; it must be told only after a change of the properties above.
    void arrange(std::size_t first = 0);

  protected:
    void placeChildren(Size formerArea) override;
    void childrenChanged(std::size_t first) override { arrange(first); }
};

/// Shows a part of an inner area, in which its children are placed.
struct ScrollNode final : NodeOf<ScrollNode, NodeKind::scroll> {
    ScrollNode() : NodeOf(corner) {}
    bool clips() const override { return clipping; }
    bool catchesTouches() const override { return true; }
    Size contentSize() const override { return innerSize; }
    /// The area shows its upper end.
    Vec2 contentOrigin() const override { return {0, size().height - innerSize.height}; }

    /// Gives the inner area another size; the children answer by their layout rules.
    void resizeInnerArea(Size size);

    bool bounce = false;  // whether the content springs back when dragged past its ends
    Size innerSize;
    std::optional<SliceInsets> backgroundSliceInsets;
    std::optional<std::uint8_t> backgroundOpacity = 102;
    bool clipping = true;
};

/// Holds pages, of which the player sees one at a time.
struct PageNode final : NodeOf<PageNode, NodeKind::page> {
    PageNode() : NodeOf(corner) {}
    bool clips() const override { return clipping; }
    bool catchesTouches() const override { return true; }

    std::optional<std::uint8_t> backgroundOpacity = 102;
    bool clipping = false;
};

}  // namespace morvo
