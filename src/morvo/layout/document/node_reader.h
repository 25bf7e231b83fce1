#pragma once

#include "morvo/layout/document/attributes.h"
#include "morvo/layout/layout_plan.h"

namespace morvo {

/// Reads one node below the top from the attributes of its element. `parentArea` is the area in
/// which its parent places its children.
NodePlan readNode(Attributes& attributes, Size parentArea);

}  // namespace morvo
