#pragma once

// What containers do under a finger that drags them.

#include "morvo/scene/node.h"

namespace morvo {

/// A container whose content follows a finger.
class DraggableNode : public Node {
  public:
    /// Whether the content can move in that direction. All deltas are in points of the node's box.
    virtual bool follows(Vec2 delta) const = 0;
    virtual void drag(Vec2 delta) = 0;
    /// The finger has left the screen, after it dragged the content that far in all.
    virtual void letGo(Vec2 delta) = 0;

  protected:
    using Node::Node;
};

/// Shows as much of its content as its box holds.
class ScrollableNode : public DraggableNode {
  public:
    /// How far the content has moved from its start: to the left and up.
    Vec2 scrollOffset() const;
    /// Stops at the content's ends. The offset is kept while the content changes, also where a list
    /// is emptied and filled again.
    void scrollTo(Vec2 offset) { scrollOffset_ = offset; }

    bool follows(Vec2 delta) const override;
    void drag(Vec2 delta) override;
    void letGo(Vec2 delta) override;

  protected:
    using DraggableNode::DraggableNode;
    /// No finger drags the copy.
    ScrollableNode(const ScrollableNode& other)
        : DraggableNode(other), scrollOffset_(other.scrollOffset_) {}

    /// How much wider and higher the content is than the box.
    virtual Size hiddenSize() const = 0;
    /// Whether the content can be dragged past its ends, to spring back when it is let go.
    virtual bool bounces() const { return false; }

  private:
    /// The nearest offset at which the content may stand. Only a finger may hold it past its ends.
    Vec2 clampOffset(Vec2 offset) const;
    /// Along an axis on which the whole content shows, the offset is kept for the content to come.
    void moveTo(Vec2 offset);

    Vec2 scrollOffset_;  // may lie beyond an end, since the content changes
    bool isDragged_ = false;
};

}  // namespace morvo
