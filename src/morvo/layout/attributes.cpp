/*
 * Parses a layout's XML and hands out each element's attributes, turning every fault into a
 * `LayoutError` with file name and line. `DocumentText` parses one buffer in place and counts
 * lines in the text itself. `Attributes` is restarted for each element: `start` lists what is
 * written, `search` marks what is taken, and `finish` complains about the rest.
 */
#include "morvo/layout/attributes.h"

#include <algorithm>

#include "morvo/layout/layout_error.h"

namespace morvo {
// The parser writes into `parsed_` but moves nothing to another buffer, so an offset there is also
// one in `text_`, where the line breaks are still intact.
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
    // A fragment may be empty or hold only text without a parse error, so this needs its own test.
    if (!top()) failAt(0, "this is no XML: there is no element");
    for (const pugi::xml_node other : document_) {
        if (other != top()) fail(other, "a layout has one top node, which holds all others");
    }
}

void DocumentText::fail(pugi::xml_node place, const std::string& fault) const {
    failAt(static_cast<std::size_t>(place.offset_debug()), fault);
}

// Names lie inside the parsed buffer, so the distance from its start is the offset.
void DocumentText::fail(pugi::xml_attribute place, const std::string& fault) const {
    failAt(static_cast<std::size_t>(place.name() - parsed_.data()), fault);
}

void DocumentText::failAt(std::size_t offset, const std::string& fault) const {
    const auto end = text_.begin() + static_cast<std::ptrdiff_t>(std::min(offset, text_.size()));
    const auto line = 1 + std::count(text_.begin(), end, '\n');
    throw LayoutError(fileName_ + ':' + std::to_string(line) + ": " + fault);
}

void Attributes::start(pugi::xml_node element) {
    element_ = element;
    written_.clear();
    known_.clear();
    bits_ = 0;
    for (auto attribute = element.first_attribute(); attribute;
         attribute = attribute.next_attribute()) {
        written_.push_back({attribute.name(), attribute});
        bits_ |= bitOf(written_.back().name);
    }
}

// Takes the first match that is still free. A repeated attribute thus stays untaken, for `finish`
// to find.
const char* Attributes::search(std::string_view name) {
    for (Written& written : written_) {
        if (written.taken || written.name != name) continue;
        written.taken = true;
        return written.attribute.value();
    }
    return nullptr;
}

// Attributes are checked before the content, so with both faults the attribute is the one
// reported.
void Attributes::finishLeaf() const {
    finish();
    const pugi::xml_node child = element_.first_child();
    if (child) document_.fail(child, describeElement() + " can't hold anything");
}

void Attributes::finish() const {
    const auto left = std::find_if(written_.begin(), written_.end(),
                                   [](const Written& written) { return !written.taken; });
    if (left == written_.end()) return;
    const std::string fault = describeElement() + " can't have '" + std::string(left->name) + "'";
    // A name that was asked for had its first copy taken, so the one left is a repetition. With
    // width="1" width="2", the second is reported as "twice".
    if (std::find(known_.begin(), known_.end(), left->name) != known_.end()) {
        document_.fail(left->attribute, fault + " twice");
    }
    std::string names = known_.empty() ? "" : ", only:";
    for (const std::string_view name : known_) (names += ' ') += name;
    document_.fail(left->attribute, fault + names);
}

void Attributes::fail(std::string_view name, const std::string& expected) const {
    const pugi::xml_attribute attribute = element_.attribute(std::string(name).c_str());
    document_.fail(attribute, describeElement() + ": " + attribute.name() + " is '" +
                                  attribute.value() + "', but must be " + expected);
}

void Attributes::failElement(const std::string& fault) const { document_.fail(element_, fault); }

void Attributes::failMissing(std::string_view name) const {
    document_.fail(element_, describeElement() + " has no '" + std::string(name) + "'");
}

// A missing attribute reads as an empty string in pugixml, so an element without a name is
// described by its kind alone.
std::string Attributes::describeElement() const {
    const std::string name = element_.attribute("name").value();
    return name.empty() ? element_.name() : element_.name() + (" '" + name + "'");
}

}  // namespace morvo
