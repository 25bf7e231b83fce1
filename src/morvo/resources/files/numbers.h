#pragma once

#include <fast_float/fast_float.h>

#include <algorithm>
#include <array>
#include <charconv>
#include <string_view>
#include <type_traits>

namespace morvo {

/// Far beyond any screen, and small enough to reckon with.
inline constexpr int largestNumber = 1'000'000;

/// Reads exactly as many numbers as the array holds, with blanks between them, in every locale
/// alike.
template <class Number, std::size_t count>
bool readNumbers(std::string_view text, std::array<Number, count>& numbers) {
    const char* next = text.data();
    const char* const end = next + text.size();
    const auto skipBlanks = [&] {
        next = std::find_if(next, end, [](char c) { return c != ' '; });
    };
    for (Number& number : numbers) {
        skipBlanks();
        std::errc fault{};
        if constexpr (std::is_floating_point_v<Number>) {
            // Not every standard library has this part of std::from_chars.
            const auto result = fast_float::from_chars(next, end, number);
            next = result.ptr, fault = result.ec;
        } else {
            const auto result = std::from_chars(next, end, number);
            next = result.ptr, fault = result.ec;
        }
        if (fault != std::errc() || (next != end && *next != ' ')) return false;
        if (!(number >= -largestNumber && number <= largestNumber)) return false;
    }
    skipBlanks();
    return next == end;
}

}  // namespace morvo
