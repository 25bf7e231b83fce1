#pragma once

#include <fast_float/fast_float.h>

#include <algorithm>
#include <charconv>
#include <string_view>
#include <type_traits>

namespace morvo {

/// No screen comes near it, and calculations stay exact up to it.
inline constexpr int largestNumber = 1'000'000;

/// Takes the next number off the front of a text, with the blanks before it.
template <class Number>
bool takeNumber(std::string_view& text, Number& number) {
    text.remove_prefix(std::min(text.find_first_not_of(' '), text.size()));
    const char* const end = text.data() + text.size();
    const auto [next, fault] = [&] {
        if constexpr (std::is_floating_point_v<Number>) {
            // Not every standard library has this part of std::from_chars.
            return fast_float::from_chars(text.data(), end, number);
        } else {
            return std::from_chars(text.data(), end, number);
        }
    }();
    text.remove_prefix(static_cast<std::size_t>(next - text.data()));
    return fault == std::errc() && (text.empty() || text.front() == ' ') &&
           number >= -largestNumber && number <= largestNumber;
}

/// Reads a text that holds one number for each variable, with blanks between them, in every locale
/// alike.
template <class... Numbers>
bool readNumbers(std::string_view text, Numbers&... numbers) {
    return (takeNumber(text, numbers) && ...) && text.find_first_not_of(' ') == text.npos;
}

}  // namespace morvo
