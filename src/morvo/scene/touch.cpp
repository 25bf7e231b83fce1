#include "morvo/scene/touch.h"

#include "morvo/scene/transform.h"

namespace morvo {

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
    const auto children = root.children();
    for (auto child = children.rbegin(); child != children.rend(); ++child) {
        Node* touched = findTouched(**child, {inBox.x - origin.x, inBox.y - origin.y});
        if (touched) return touched;
    }
    return isInside && root.catchesTouches() ? &root : nullptr;
}

}  // namespace morvo
