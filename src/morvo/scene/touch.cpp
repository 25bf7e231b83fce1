#include "morvo/scene/touch.h"

#include <cmath>
#include <utility>

#include "morvo/scene/transform.h"

namespace morvo {
namespace {

/// Turns a delta of the area in which `root` stands into one of the box of a node below it, or of
/// one that was taken from there.
Vec2 toBoxOf(const Node& node, const Node& root, Vec2 delta) {
    if (&node != &root && node.parent()) delta = toBoxOf(*node.parent(), root, delta);
    Transform turn = toParent(node);
    turn.origin = {};
    const std::optional<Transform> toBox = turn.inverted();
    return toBox ? toBox->apply(delta) : Vec2{};
}

}  // namespace

Node* findTouched(Node& root, Vec2 point) {
    if (!root.visible) return nullptr;
    const Size size = root.size();
    const std::optional<Transform> toBox = toParent(root).inverted();
    if (!toBox) return nullptr;

    const Vec2 inBox = toBox->apply(point);
    const bool isInside =
        inBox.x >= 0 && inBox.y >= 0 && inBox.x < size.width && inBox.y < size.height;
    if (root.clips() && !isInside) return nullptr;

    const Vec2 origin = root.contentOrigin();
    const auto children = root.shownChildren();
    for (auto child = children.rbegin(); child != children.rend(); ++child) {
        if (Node* touched = findTouched(**child, inBox - origin)) return touched;
    }
    return isInside && root.touchable ? &root : nullptr;
}

Finger::Finger(Node& root, Vec2 point) : root_(root), start_(point), point_(point) {
    if (Node* touched = findTouched(root, point)) touched_ = NodePointer(*touched);
}

Node* Finger::tapped() const {
    Node* const root = root_.get();
    if (!root || hasDragged_) return nullptr;
    // The finger may also have come to something that stands inside the node.
    Node* node = findTouched(*root, point_);
    while (node && node != touched_.get()) node = node->parent();
    return node;
}

void Finger::beginDrag(Node& root) {
    constexpr double roll = 12;  // in points of the root; a thumb that taps isn't quite still
    const Vec2 delta = point_ - start_;
    const Vec2 deltaInRoot = toBoxOf(root, root, delta);
    if (std::hypot(deltaInRoot.x, deltaInRoot.y) < roll) return;
    const Node* const end = root.parent();
    for (Node* node = findTouched(root, start_); node && node != end; node = node->parent()) {
        dragDelta_ = toBoxOf(*node, root, delta);
        if (!node->follows(dragDelta_)) continue;
        dragged_ = NodePointer(*node);
        hasDragged_ = true;
        return;
    }
}

void Finger::moveTo(Vec2 point) {
    const Vec2 delta = point - std::exchange(point_, point);
    Node* const root = root_.get();
    if (!root) return;
    if (!hasDragged_) return beginDrag(*root);
    if (Node* container = dragged_.get()) {
        const Vec2 deltaInBox = toBoxOf(*container, *root, delta);
        container->drag(deltaInBox);
        dragDelta_ = dragDelta_ + deltaInBox;
    }
}

Finger::~Finger() {
    if (Node* container = dragged_.get()) container->letGo(dragDelta_);
}

}  // namespace morvo
