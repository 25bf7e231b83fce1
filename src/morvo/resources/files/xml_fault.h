#pragma once

// Words for what is wrong in an XML file.

#include <expat.h>

#include <cstddef>
#include <string>
#include <string_view>

namespace morvo {

struct XmlFault {
    std::size_t offset;  // in the text
    std::string words;
};

/// Tells the author of a text that Expat refused, at an offset, what to mend first.
XmlFault explainRefusal(std::string_view text, std::size_t offset, XML_Error error);

std::string lineOf(std::string_view text, std::size_t offset);

/// What to say of a text that stands between the elements of another.
inline constexpr std::string_view strayText =
    ": between the tags, only comments and plain blanks can stand; a tag begins with '<', and a "
    "node's text and other attributes stand before its '>'";

}  // namespace morvo
