#include "morvo/scene/touch.h"

#include <cmath>

#include "morvo/scene/transform.h"

namespace morvo {
namespace {

/// A way in the area in which `root` stands, as it is in the box of a node below it, or of one that
/// was taken from there.
Vec2 wayInBox(const Node& root, const Node& node, Vec2 way) {
    if (&node != &root && node.parent()) way = wayInBox(root, *node.parent(), way);
    Transform turn = toParent(node, node.size());
    turn.x0 = turn.y0 = 0;
    const std::optional<Transform> toBox = turn.inverted();
    return toBox ? toBox->apply(way) : Vec2{};
}

/// The innermost container under the point whose content can go that way.
NodePointer<DraggableNode> findDragged(Node& root, Vec2 point, Vec2 way) {
    Node* const end = root.parent();
    for (Node* node = findTouched(root, point); node && node != end; node = node->parent()) {
        auto* container = dynamic_cast<DraggableNode*>(node);
        if (container && container->follows(wayInBox(root, *container, way))) {
            return NodePointer(*container);
        }
    }
    return {};
}

}  // namespace

Node* findTouched(Node& root, Vec2 point) {
    if (!root.visible) return nullptr;
    const Size size = root.size();
    const std::optional<Transform> toBox = toParent(root, size).inverted();
    if (!toBox) return nullptr;

    const Vec2 inBox = toBox->apply(point);
    const bool isInside =
        inBox.x >= 0 && inBox.y >= 0 && inBox.x < size.width && inBox.y < size.height;
    if (root.clips() && !isInside) return nullptr;

    const Vec2 origin = root.contentOrigin();
    const auto children = root.shownChildren();
    for (auto child = children.rbegin(); child != children.rend(); ++child) {
        Node* touched = findTouched(**child, {inBox.x - origin.x, inBox.y - origin.y});
        if (touched) return touched;
    }
    return isInside && root.catchesTouches() ? &root : nullptr;
}

void Finger::moveTo(Vec2 point) {
    constexpr double tremble = 5;  // in points; a finger that taps doesn't stand quite still
    Node* const root = root_.get();
    const Vec2 way{point.x - point_.x, point.y - point_.y};
    if (!root || (!hasMoved_ && std::hypot(way.x, way.y) < tremble)) return;
    hasMoved_ = true;
    if (!hasDragged_) dragged_ = findDragged(*root, point_, way);
    if (DraggableNode* container = dragged_.get()) {
        container->drag(wayInBox(*root, *container, way));
        hasDragged_ = true;
        point_ = point;
    }
}

Finger::~Finger() {
    if (DraggableNode* container = dragged_.get()) container->letGo();
}

}  // namespace morvo
