#pragma once

#include "morvo/layout/document/attributes.h"
#include "morvo/layout/document/layout_plan.h"

namespace morvo {

/// Reads one node below the top from the attributes of its element. `parentArea` is the area in
/// which its parent places its children. The measurer, if there is one, is that of all labels.
NodePlan readNode(const XmlDocument& document, const XmlElement& element, Size parentArea,
                  TextMeasurer* textMeasurer);

}  // namespace morvo
