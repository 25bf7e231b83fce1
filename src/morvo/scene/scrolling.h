#pragma once

// What containers do under a finger that drags them.

#include "morvo/scene/node.h"

namespace morvo {

/// A container whose content follows a finger.
class DraggableNode : public Node {
  public:
    /// Whether the content can go that way, in points of the node's box.
    virtual bool follows(Vec2 way) const = 0;
    virtual void drag(Vec2 way) = 0;
    /// The finger has left the screen.
    virtual void letGo() = 0;

  protected:
    using Node::Node;
};

/// Shows as much of its content as its box holds.
class ScrollableNode : public DraggableNode {
  public:
    /// How far the content has moved from its start: to the left and up.
    Vec2 scrolled() const;
    /// Stops at the content's ends. The place is kept while the content changes, also where a list
    /// is emptied and filled again.
    void scrollTo(Vec2 place) { scrolled_ = place; }

    bool follows(Vec2 way) const override;
    void drag(Vec2 way) override;
    void letGo() override;

  protected:
    using DraggableNode::DraggableNode;
    /// No finger drags the copy.
    ScrollableNode(const ScrollableNode& other)
        : DraggableNode(other), scrolled_(other.scrolled_) {}

    /// How much wider and higher the content is than the box.
    virtual Size hiddenSize() const = 0;
    /// Whether the content can be dragged past its ends, to spring back when it is let go.
    virtual bool bounces() const { return false; }

  private:
    /// A place that lies past the content's ends only while a finger may drag it there.
    Vec2 stopAtEnds(Vec2 place) const;
    /// A direction in which the whole content shows keeps its place for the content to come.
    void moveTo(Vec2 place);

    Vec2 scrolled_;  // may lie beyond an end, since the content changes
    bool isDragged_ = false;
};

}  // namespace morvo
