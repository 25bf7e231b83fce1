#pragma once

#include "morvo/scene/node.h"

namespace morvo {

/// The node that gets a touch: of those that are visible at the point and catch touches, the one
/// that is drawn on top. It may be transparent, or a disabled button. Null where the touch reaches
/// what lies under the screen. `root` is the game's scaled stage, and the point one of the area in
/// which it stands: a pixel of the display, counted from the bottom left corner.
Node* findTouched(Node& root, Vec2 point);

/// A finger on a screen, from its first touch until it is destroyed. Once it has moved 12 points of
/// the root, it drags the innermost container under it whose content can follow. Where all stand at
/// their ends, it holds the innermost one, so that no pull counts as a tap. Root and points are
/// like those of `findTouched`.
class Finger {
  public:
    Finger(Node& root, Vec2 point);
    Finger(const Finger&) = delete;
    Finger& operator=(const Finger&) = delete;
    ~Finger();

    void moveTo(Vec2 point);

    /// The node that the finger taps if it leaves the screen now: the one that it touched first.
    /// Null where there was none, the finger isn't on it any more, or it has dragged something.
    Node* tapped() const;

  private:
    /// The container to drag, after the movement so far. Null where nothing scrolls that way.
    Node* findDragged(Node& root) const;
    void beginDrag(Node& root, Vec2 latestDelta);

    NodePointer<Node> root_;
    Vec2 start_;
    Vec2 point_;
    NodePointer<Node> touched_;
    NodePointer<Node> dragged_;
    Vec2 dragDelta_;  // from the first point, in the container's box
    bool hasDragged_ = false;
};

}  // namespace morvo
