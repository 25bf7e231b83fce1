#pragma once

#include <string>

#include "morvo/layout/layout_plan.h"

namespace morvo {

/// Works out a layout from its document. Throws LayoutError where the text is no such document.
LayoutPlan readDocument(const std::string& text, const std::string& fileName);

}  // namespace morvo
