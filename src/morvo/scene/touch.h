#pragma once

#include "morvo/scene/node.h"

namespace morvo {

/// The node that gets a touch: of those that are visible at the point and catch touches, the one
/// that is drawn on top. It may be transparent, or a disabled button. Null where the touch reaches
/// what lies under the screen. `root` is the game's scaled stage, and the point one of the area in
/// which it stands: a pixel of the display, counted from the bottom left corner.
Node* findTouched(Node& root, Vec2 point);

/// A finger on a screen, from its first touch until it is destroyed. Within 12 points of the root
/// from where it began, it taps. Beyond, it drags: of the containers under it, the innermost one
/// that scrolls along the larger side of the movement, or else along the lesser. Root and points
/// are like those of `findTouched`.
class Finger {
  public:
    Finger(Node& root, Vec2 point);
    Finger(const Finger&) = delete;
    Finger& operator=(const Finger&) = delete;
    ~Finger();

    void moveTo(Vec2 point);

    /// The node that the finger taps if it leaves the screen now: the one that it touched first,
    /// also a disabled button. Null where there was none, while the finger is off the node, and for
    /// good once it has moved further than those 12 points over a container that scrolls.
    Node* tapped() const;

  private:
    /// The container to drag, after the movement so far. Null where nothing scrolls that way.
    Node* findDragged(Node& root) const;
    void beginDrag(Node& root, Vec2 former);

    NodePointer<Node> root_;
    Vec2 start_;
    Vec2 point_;                 // the latest, or `start_` while the finger only rolls
    NodePointer<Node> touched_;  // none once it can't be tapped any more
    NodePointer<Node> dragged_;
    bool hasDragged_ = false;
};

}  // namespace morvo
