#include "morvo/scene/touch.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "morvo/scene/transform.h"

namespace morvo {
namespace {

constexpr double roll = 12;  // in points of the root; a thumb that taps isn't quite still

double lengthOf(Vec2 delta) { return std::hypot(delta.x, delta.y); }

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

Node* Finger::findDragged(Node& root) const {
    const Node* const end = root.parent();
    Node* standing = nullptr;
    for (Node* node = findTouched(root, start_); node && node != end; node = node->parent()) {
        const Vec2 delta = toBoxOf(*node, root, point_ - start_);
        if (node->follows(delta)) return node;
        if (!standing && node->follows(Vec2{} - delta)) standing = node;
    }
    return standing;
}

void Finger::beginDrag(Node& root, Vec2 latestDelta) {
    const double distance = lengthOf(toBoxOf(root, root, point_ - start_));
    if (distance < roll) return;
    Node* const container = findDragged(root);
    if (!container) return;
    dragged_ = NodePointer(*container);
    hasDragged_ = true;
    dragDelta_ = toBoxOf(*container, root, point_ - start_);
    // The content catches up on the latest movement at most, so that it doesn't leap.
    const double latest = lengthOf(toBoxOf(root, root, latestDelta));
    const double part = std::min(latest, distance - roll) / distance;
    container->drag({dragDelta_.x * part, dragDelta_.y * part});
}

void Finger::moveTo(Vec2 point) {
    const Vec2 delta = point - std::exchange(point_, point);
    Node* const root = root_.get();
    if (!root) return;
    if (!hasDragged_) return beginDrag(*root, delta);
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
