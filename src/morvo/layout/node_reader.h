#pragma once

#include "morvo/layout/attributes.h"
#include "morvo/layout/layout_plan.h"

namespace morvo {

/// Reads one node below the top from the attributes of its element, and adds the sheet frames that
/// it shows. `parentArea` is the area in which its parent places its children.
NodePlan readNode(Attributes& attributes, Size parentArea, std::vector<ImageRef>& frames);

}  // namespace morvo
