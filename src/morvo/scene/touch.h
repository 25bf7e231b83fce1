#pragma once

#include "morvo/scene/node.h"
#include "morvo/scene/scrolling.h"

namespace morvo {

/// The node that gets a touch: of those that show at the point and catch touches, the one that is
/// drawn on top. Null where the touch reaches what lies under the screen. The point is one of the
/// area in which `root` stands.
Node* findTouched(Node& root, Vec2 point);

/// A finger on a screen, which must outlive it. It drags the innermost container under it whose
/// content can follow its way. Its points are like those of `findTouched`.
class Finger {
  public:
    Finger(Node& root, Vec2 point) : root_(&root), point_(point) {}

    void moveTo(Vec2 point);
    void leave();

    /// Whether it has moved something. A finger that leaves without having done so has tapped what
    /// it touched.
    bool hasDragged() const { return hasDragged_; }

  private:
    NodePointer<DraggableNode> findDragged(Vec2 way) const;

    Node* root_;
    Vec2 point_;  // where it was last
    NodePointer<DraggableNode> dragged_;
    bool hasDragged_ = false;  // also where what it dragged is gone
};

}  // namespace morvo
