#include "morvo/scene/touch.h"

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

bool isShown(const Node& node, const Node& root) {
    if (!node.visible) return false;
    return &node == &root || (node.parent() && isShown(*node.parent(), root));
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
    Node* const touched = touched_.get();
    if (!root || !touched) return nullptr;
    // A button may shrink under the finger that presses it.
    if (point_ == start_) return isShown(*touched, *root) ? touched : nullptr;
    // The finger may also have come to something that stands inside the node.
    const Node* node = findTouched(*root, point_);
    while (node && node != touched) node = node->parent();
    return node ? touched : nullptr;
}

Node* Finger::findDragged(Node& root) const {
    const Node* const end = root.parent();
    for (const bool isLarger : {true, false}) {  // the side of the movement along which it scrolls
        Node* standing = nullptr;
        for (Node* node = findTouched(root, start_); node && node != end; node = node->parent()) {
            Vec2 side = toBoxOf(*node, root, point_ - start_);
            const bool isSideways = std::fabs(side.x) > std::fabs(side.y);
            (isSideways == isLarger ? side.y : side.x) = 0;
            if (side == Vec2{}) continue;
            if (node->follows(side)) return node;
            if (!standing && node->follows(Vec2{} - side)) standing = node;
        }
        if (standing) return standing;  // at its end, where it waits for the finger to turn back
    }
    return nullptr;
}

void Finger::beginDrag(Node& root, Vec2 former) {
    const double distance = lengthOf(toBoxOf(root, root, point_ - start_));
    if (distance < roll) {
        point_ = start_;
        return;
    }
    for (const Node* node = touched_.get(); node; node = node->parent()) {
        if (node->scrolls()) touched_ = {};
    }
    Node* const container = findDragged(root);
    if (!container) return;
    dragged_ = NodePointer(*container);
    // A page moves only when it is let go. Until then, an arc may bend to a list.
    hasDragged_ = container->kind() != NodeKind::page;
    const Vec2 delta = toBoxOf(*container, root, point_ - former);
    const double part = former == start_ ? 1 - roll / distance : 1;  // or the content would leap
    container->drag({delta.x * part, delta.y * part});
}

void Finger::moveTo(Vec2 point) {
    Node* const root = root_.get();
    if (!root) return;
    const Vec2 former = std::exchange(point_, point);
    if (!hasDragged_) return beginDrag(*root, former);
    if (Node* container = dragged_.get()) {
        container->drag(toBoxOf(*container, *root, point - former));
    }
}

Finger::~Finger() {
    const Node* const root = root_.get();
    Node* const container = dragged_.get();
    if (container) container->letGo(root ? toBoxOf(*container, *root, point_ - start_) : Vec2{});
}

}  // namespace morvo
