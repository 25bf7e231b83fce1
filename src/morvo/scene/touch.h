#pragma once

#include "morvo/scene/node.h"

namespace morvo {

/// The node that gets a touch: of those that show at the point and catch touches, the one that is
/// drawn on top. Null where the touch reaches what lies under the screen. The point is one of the
/// area in which `root` stands.
Node* findTouched(Node& root, Vec2 point);

}  // namespace morvo
