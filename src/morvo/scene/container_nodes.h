#pragma once

// The kinds that hold other nodes in a rectangle of their own.

#include <optional>

#include "morvo/resources/image_ref.h"
#include "morvo/scene/node.h"

namespace morvo {

/// Holds other nodes and shows nothing itself: the top node of every screen, and marks inside one.
struct GroupNode final : NodeOf<GroupNode, NodeKind::group> {
    GroupNode() : NodeOf(corner) {}
    explicit GroupNode(const GroupNode&) = default;
};

struct PanelNode final : NodeOf<PanelNode, NodeKind::panel> {
    PanelNode() : NodeOf(corner) {}
    explicit PanelNode(const PanelNode&) = default;

    ImageRef backgroundPicture;
    std::optional<SliceInsets> backgroundSliceInsets;  // without them the picture stretches whole
    std::optional<Color> backgroundColor;
    std::optional<std::uint8_t> backgroundOpacity = 102;  // of the colour only; unset: opaque
};

/// Shows as much of its content as its box holds.
class ScrollableNode : public Node {
  public:
    /// How far the content has moved from its start: to the left and up.
    Vec2 scrollOffset() const;
    /// Stops at the content's ends. The offset is kept while the content changes, also where a list
    /// is emptied and filled again: a list that was sent beyond its end stays at the end as rows
    /// come, as in a chat, until a finger drags it. To keep the rows that show in their place while
    /// some above them go, read the offset before, and take off it how far the `position` of the
    /// others has moved up.
    void scrollTo(Vec2 offset) { scrollOffset_ = offset; }
    /// Whether the content's end shows. A chat that asks before it adds a row knows whether to send
    /// the list beyond its end again.
    bool isAtEnd() const;

    Vec2 contentOrigin() const override;

  protected:
    using Node::Node;
    /// No finger drags the copy.
    ScrollableNode(const ScrollableNode& other) : Node(other), scrollOffset_(other.scrollOffset_) {}

    bool scrolls() const override { return true; }
    bool follows(Vec2 delta) const override;
    void drag(Vec2 delta) override;
    void letGo(Vec2) override { pull_ = {}; }

    /// How much wider and higher the content is than the box.
    virtual Size hiddenSize() const = 0;
    /// Whether the content can be dragged past its ends, until it is let go.
    virtual bool bounces() const { return false; }

  private:
    Vec2 scrollOffset_;  // may lie beyond an end, since the content changes
    Vec2 pull_;          // by which a finger holds the content past its ends
};

enum class ListDirection : std::uint8_t { vertical, horizontal };
/// Where items stand across a list: `start` is its left edge when vertical, its top when
/// horizontal.
enum class ItemGravity : std::uint8_t { start, centre };

/// Keeps its children one after the other: from the top down, or from the left; hidden ones keep
/// their room. A drag scrolls them. A list without a size shows them all.
struct ListNode final : NodeOf<ListNode, NodeKind::list, ScrollableNode> {
    ListNode() : NodeOf(corner) { clipping = touchable = true; }
    explicit ListNode(const ListNode&) = default;

    int itemSpacing = 0;
    ListDirection direction = ListDirection::vertical;
    ItemGravity itemGravity = ItemGravity::start;
    ImageRef backgroundPicture;
    std::optional<SliceInsets> backgroundSliceInsets;
    std::optional<std::uint8_t> backgroundOpacity = 102;  // shows nothing: there is no colour

    /// Places all items. The list does so itself whenever an item comes, goes or takes another
    /// size; it must be told only after a change of the properties above, of an item's
    /// position, scale, rotation or anchor, or of a place inside an item without a size.
    void arrange();

  protected:
    void placeChildren(Size formerArea) override;
    void childChanged(std::size_t index) override;
    Size hiddenSize() const override;

  private:
    /// Places an item after the one before it. Returns by how much it had to move.
    Vec2 placeItem(std::size_t index);
};

/// Shows a part of an inner area, in which its children are placed. A drag scrolls the area, whose
/// upper left corner shows at first.
struct ScrollNode final : NodeOf<ScrollNode, NodeKind::scroll, ScrollableNode> {
    ScrollNode() : NodeOf(corner) { clipping = touchable = true; }
    explicit ScrollNode(const ScrollNode&) = default;
    Size contentSize() const override { return innerSize_; }

    /// Gives the inner area another size, which should be no smaller than the node's. The children
    /// answer by their layout rules.
    void resizeInnerArea(Size size);

    /// Whether the content can be dragged past its ends. Let go, it is back there at once.
    bool bounce = false;
    std::optional<SliceInsets> backgroundSliceInsets;
    std::optional<std::uint8_t> backgroundOpacity = 102;  // shows nothing: there is no colour

  protected:
    Size hiddenSize() const override;
    bool bounces() const override { return bounce; }

  private:
    Size innerSize_;
};

/// Holds pages, its children, and shows one of them at a time. A drag over a quarter of its width,
/// more to the side than up or down, turns to the next or previous one when it is let go.
struct PageNode final : NodeOf<PageNode, NodeKind::page> {
    PageNode() : NodeOf(corner) { touchable = true; }
    explicit PageNode(const PageNode&) = default;
    std::span<const std::unique_ptr<Node>> shownChildren() const override;

    /// The index of the page that shows. It stays the same page when an earlier one is removed, and
    /// the same index when all pages are removed at once and others come.
    int shownPage() const;
    /// Turns to the first or last page where there is none of that index.
    void turnTo(int index);

    std::optional<std::uint8_t> backgroundOpacity = 102;  // shows nothing: there is no colour

  protected:
    bool scrolls() const override { return true; }
    bool follows(Vec2 delta) const override;
    void letGo(Vec2 delta) override;
    void childRemoved(std::size_t index) override;

  private:
    int nearestPage(int index) const;

    int shownPage_ = 0;  // may lie beyond the last page while there is none
};

}  // namespace morvo
