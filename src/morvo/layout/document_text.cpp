/*
 * Parses a layout's XML from a copy of its text and reports faults as a LayoutError with file name
 * and line. The parser changes only parsed_, while lines are counted in text_; the offsets agree
 * because it works in place on UTF-8. The constructor lets a document through only with a single
 * element at the top and no text beside it.
 */
#include "morvo/layout/document_text.h"

#include <algorithm>

#include "morvo/layout/layout_error.h"

namespace morvo {

DocumentText::DocumentText(const std::string& text, const std::string& fileName)
    : text_(text), fileName_(fileName), parsed_(text) {
    // As a fragment, so that text beside the top node is not passed over.
    const pugi::xml_parse_result result = document_.load_buffer_inplace(
        parsed_.data(), parsed_.size(), pugi::parse_default | pugi::parse_fragment,
        pugi::encoding_utf8);
    if (!result) {
        failAt(static_cast<std::size_t>(result.offset),
               std::string("this is no XML: ") + result.description());
    }
    // In fragment mode a text without elements is no parsing error, so it is caught here.
    if (!top()) failAt(0, "this is no XML: there is no element");
    for (const pugi::xml_node other : document_) {
        if (other != top()) fail(other, "a layout has one top node, which holds all others");
    }
}

void DocumentText::fail(pugi::xml_node place, const std::string& fault) const {
    failAt(static_cast<std::size_t>(place.offset_debug()), fault);
}

void DocumentText::fail(pugi::xml_attribute place, const std::string& fault) const {
    failAt(static_cast<std::size_t>(place.name() - parsed_.data()), fault);
}

void DocumentText::failAt(std::size_t offset, const std::string& fault) const {
    const auto end = text_.begin() + static_cast<std::ptrdiff_t>(std::min(offset, text_.size()));
    const auto line = 1 + std::count(text_.begin(), end, '\n');
    throw LayoutError(fileName_ + ':' + std::to_string(line) + ": " + fault);
}

}  // namespace morvo
