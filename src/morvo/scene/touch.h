#pragma once

#include "morvo/scene/node.h"

namespace morvo {

/// The node that gets a touch: of those that are visible at the point and catch touches, the one
/// that is drawn on top. It may be transparent, or a disabled button. Null where the touch reaches
/// what lies under the screen. The point is one of the area in which `root` stands, counted from
/// the bottom left corner.
Node* findTouched(Node& root, Vec2 point);

/// A finger on a screen, from its first touch until it is destroyed. It drags the innermost
/// container under it whose content can follow it. Its points are like those of `findTouched`.
class Finger {
  public:
    Finger(Node& root, Vec2 point) : root_(root), point_(point) {}
    Finger(const Finger&) = delete;
    Finger& operator=(const Finger&) = delete;
    ~Finger();

    void moveTo(Vec2 point);

    /// A finger that leaves without having moved has tapped what it touched. Less than 5 points of
    /// the root are no movement.
    bool hasMoved() const { return hasMoved_; }

  private:
    /// The innermost container under the point whose content can move in that direction.
    static NodePointer<Node> findDragged(Node& root, Vec2 point, Vec2 delta);

    NodePointer<Node> root_;
    Vec2 point_;  // its first one until it drags something, then its latest one
    NodePointer<Node> dragged_;
    Vec2 delta_;  // by which it has dragged the container so far
    bool hasMoved_ = false;
    bool hasDragged_ = false;
};

}  // namespace morvo
