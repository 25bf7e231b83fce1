#include "morvo/layout/document/xml_text.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cstdint>
#include <vector>

namespace morvo {
namespace {

bool isCharacter(std::uint32_t code) {
    const bool isSurrogate = code >= 0xD800 && code <= 0xDFFF;
    return code != 0 && code <= 0x10FFFF && !isSurrogate;
}

/// How many bytes the text's first character takes in UTF-8; 0 where it begins with none.
std::size_t measureCharacter(std::string_view text) {
    const auto byteAt = [text](std::size_t place) {
        return static_cast<std::uint8_t>(text[place]);
    };
    const std::uint8_t first = byteAt(0);
    if (first < 0x80) return first == 0 ? 0 : 1;
    if (first < 0xC0 || first > 0xF4) return 0;
    const std::size_t length = first < 0xE0 ? 2 : first < 0xF0 ? 3 : 4;
    if (text.size() < length) return 0;
    std::uint32_t code = first & (0x7Fu >> length);
    for (std::size_t place = 1; place < length; ++place) {
        if ((byteAt(place) & 0xC0) != 0x80) return 0;
        code = code << 6 | (byteAt(place) & 0x3F);
    }
    // A character must not take more bytes than it needs.
    constexpr std::array<std::uint32_t, 5> least{0, 0, 0x80, 0x800, 0x10000};
    return code >= least[length] && isCharacter(code) ? length : 0;
}

/// Whether a text begins with a reference to a character, such as `&amp;` or `&#x4E2D;`.
bool beginsReference(std::string_view text) {
    const std::size_t end = text.find_first_of(";\"'<", 1);
    if (end == std::string_view::npos || text[end] != ';') return false;
    const std::string_view name = text.substr(1, end - 1);
    if (!name.starts_with('#')) {
        constexpr std::array<std::string_view, 5> known{"amp", "lt", "gt", "quot", "apos"};
        return std::find(known.begin(), known.end(), name) != known.end();
    }
    const bool isHexadecimal = name.starts_with("#x");
    const char* const digits = name.data() + (isHexadecimal ? 2 : 1);
    std::uint32_t code = 0;
    const auto [stop, fault] =
        std::from_chars(digits, name.data() + name.size(), code, isHexadecimal ? 16 : 10);
    return fault == std::errc() && stop == name.data() + name.size() && isCharacter(code);
}

}  // namespace

std::optional<XmlFault> findWrongCharacter(std::string_view text) {
    bool isInComment = false;
    for (std::size_t place = 0; place < text.size();) {
        const std::string_view rest = text.substr(place);
        const std::size_t length = measureCharacter(rest);
        if (length == 0) return XmlFault{place, "this is no text in UTF-8"};
        if (rest[0] == '<' && rest.starts_with("<!--")) isInComment = true;
        if (rest[0] == '>' && text.substr(0, place).ends_with("--")) isInComment = false;
        if (rest[0] == '&' && !isInComment && !beginsReference(rest)) {
            return XmlFault{place,
                            "this '&' stands for no character; itself it is written '&amp;'"};
        }
        place += length;
    }
    return std::nullopt;
}

std::optional<std::size_t> findOpenElement(std::string_view text) {
    std::vector<std::size_t> open;
    for (std::size_t place = 0; (place = text.find('<', place)) != std::string_view::npos;) {
        const std::size_t start = place;
        const std::string_view rest = text.substr(place);
        if (rest.starts_with("<!--")) {
            place = text.find("-->", place);
            continue;
        }
        for (char quote = 0; place < text.size() && (quote || text[place] != '>'); ++place) {
            if (text[place] == quote) {
                quote = 0;
            } else if (!quote && (text[place] == '"' || text[place] == '\'')) {
                quote = text[place];
            }
        }
        if (place >= text.size()) break;  // the text ends inside a tag
        if (rest.starts_with("</")) {
            if (!open.empty()) open.pop_back();
        } else if (text[place - 1] != '/' && !rest.starts_with("<?") && !rest.starts_with("<!")) {
            open.push_back(start);
        }
    }
    if (open.empty()) return std::nullopt;
    return open.back();
}

}  // namespace morvo
