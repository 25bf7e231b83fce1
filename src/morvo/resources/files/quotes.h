#pragma once

// How messages quote texts.

#include <cstddef>
#include <string>
#include <string_view>

namespace morvo {

/// Blanks that look like others, or like nothing, are written in words: "[full-width blank]".
std::string inQuotes(std::string_view text);

/// What stands at an offset, in quotes, up to the end of its line.
std::string quoteLine(std::string_view text, std::size_t offset);

}  // namespace morvo
