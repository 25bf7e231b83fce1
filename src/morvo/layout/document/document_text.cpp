/*
 * Parses a document's text with pugixml and turns places in it into the line numbers of error
 * messages. The parser changes its buffer, so it works on the copy parsed_ while text_ stays as
 * written. Offsets are the same in both, which is how a node or an attribute leads back to its
 * line. Faults end in failAt, which throws a LayoutError.
 */
#include "morvo/layout/document/document_text.h"

#include <algorithm>

#include "morvo/layout/document/xml_text.h"
#include "morvo/layout/layout_error.h"

namespace morvo {

DocumentText::DocumentText(const std::string& text, const std::string& fileName)
    : text_(text), fileName_(fileName), parsed_(text) {
    if (const auto fault = findWrongCharacter(text))
        failAt(fault->offset, std::string(fault->what));
    // As a fragment, so that text beside the top node is not passed over.
    const pugi::xml_parse_result result = document_.load_buffer_inplace(
        parsed_.data(), parsed_.size(), pugi::parse_default | pugi::parse_fragment,
        pugi::encoding_utf8);
    if (!result) failParsing(result);
    // A fragment without any element parses without error, so this has to be asked separately.
    if (!top()) failAt(0, "this is no XML: there is no element");
    for (const pugi::xml_node other : document_) {
        if (other != top()) fail(other, "a document has one top element, which holds all others");
    }
}

void DocumentText::fail(pugi::xml_node place, const std::string& fault) const {
    auto offset = static_cast<std::size_t>(place.offset_debug());
    // A text begins with the blanks and line breaks before its first word.
    if (place.type() == pugi::node_pcdata) offset = text_.find_first_not_of(" \t\r\n", offset);
    failAt(offset, fault);
}

void DocumentText::fail(pugi::xml_attribute place, const std::string& fault) const {
    failAt(static_cast<std::size_t>(place.name() - parsed_.data()), fault);
}

void DocumentText::failParsing(const pugi::xml_parse_result& result) const {
    const auto offset = static_cast<std::size_t>(result.offset);
    std::string fault = std::string("this is no XML: ") + result.description();
    if (result.status == pugi::status_end_element_mismatch) {
        if (const auto open = findOpenElement(std::string_view(text_).substr(0, offset))) {
            const std::string element =
                text_.substr(*open, text_.find_first_of(" \t\r\n/>", *open) - *open);
            fault +=
                "; " + element + "> of line " + std::to_string(lineOf(*open)) + " is still open";
        }
    }
    failAt(offset, fault);
}

// Counts the line breaks before the offset, so a break at the offset itself still belongs to the
// line it ends. An offset past the end is taken as the end.
std::size_t DocumentText::lineOf(std::size_t offset) const {
    const auto end = text_.begin() + static_cast<std::ptrdiff_t>(std::min(offset, text_.size()));
    return 1 + static_cast<std::size_t>(std::count(text_.begin(), end, '\n'));
}

void DocumentText::failAt(std::size_t offset, const std::string& fault) const {
    throw LayoutError(fileName_ + ':' + std::to_string(lineOf(offset)) + ": " + fault);
}

}  // namespace morvo
