#pragma once

#include <string>

#include "morvo/layout/document/layout_plan.h"
#include "morvo/scene/text_nodes.h"

namespace morvo {

/// Works out a layout from its document. The measurer, which may be null, is for its labels. Throws
/// ResourceError where the text is no such document.
LayoutPlan readDocument(std::string text, std::string fileName, TextMeasurer* textMeasurer);

}  // namespace morvo
