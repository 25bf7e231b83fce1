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

/// What stands at an offset, in quotes, up to the end of its line.
std::string quoteLine(std::string_view text, std::size_t offset);

/// Writes blanks that look like others, or like nothing, as "[U+3000]".
std::string nameOddBlanks(std::string words);

}  // namespace morvo
