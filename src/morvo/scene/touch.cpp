#include "morvo/scene/touch.h"

#include <cmath>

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

NodePointer<Node> Finger::findDragged(Node& root, Vec2 point, Vec2 delta) {
    Node* const end = root.parent();
    for (Node* node = findTouched(root, point); node && node != end; node = node->parent()) {
        if (node->follows(toBoxOf(*node, root, delta))) return NodePointer(*node);
    }
    return {};
}

void Finger::moveTo(Vec2 point) {
    constexpr double tremble = 5;  // in points of the root; a finger that taps isn't quite still
    Node* const root = root_.get();
    if (!root) return;
    const Vec2 delta = point - point_;
    const Vec2 deltaInRoot = toBoxOf(*root, *root, delta);
    if (!hasMoved_ && std::hypot(deltaInRoot.x, deltaInRoot.y) < tremble) return;
    hasMoved_ = true;
    if (!hasDragged_) dragged_ = findDragged(*root, point_, delta);
    if (Node* container = dragged_.get()) {
        const Vec2 deltaInBox = toBoxOf(*container, *root, delta);
        container->drag(deltaInBox);
        delta_ = delta_ + deltaInBox;
        hasDragged_ = true;
        point_ = point;
    }
}

Finger::~Finger() {
    if (Node* container = dragged_.get()) container->letGo(delta_);
}

}  // namespace morvo
