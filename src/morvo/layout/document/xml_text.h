#pragma once

// What the XML library doesn't tell of a document's text.

#include <cstddef>
#include <optional>
#include <string_view>

namespace morvo {

struct XmlFault {
    std::size_t offset = 0;
    std::string_view what;
};

/// The first thing that no XML holds and that the library would pass on, cut off or leave as it is
/// written: bytes that are no UTF-8, a reference such as `&#0;` or `&other;`, a `<` inside a value.
std::optional<XmlFault> findWrongCharacter(std::string_view text);

/// Where the innermost element begins that is still open at the end of a text. None where all are
/// closed.
std::optional<std::size_t> findOpenElement(std::string_view text);

}  // namespace morvo
