#pragma once

#include <algorithm>
#include <string_view>

namespace morvo {

/// Whether a text consists of ASCII letters, digits and underscores, as all names in layouts do.
inline bool isWord(std::string_view text) {
    return !text.empty() && std::all_of(text.begin(), text.end(), [](char c) {
        return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') ||
               c == '_';
    });
}

}  // namespace morvo
