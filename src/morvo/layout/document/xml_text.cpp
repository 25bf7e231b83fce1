/*
 * Scans the raw text of a document for what the parser doesn't tell. findWrongCharacter goes
 * through it character by character and gives the first fault, while findOpenElement keeps a stack
 * of start tags to find the innermost one still open. Both feed the text to a Markup, a small
 * state machine that tells tags, attribute values and comments apart and has to see the text in
 * order from its beginning.
 */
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
    // Bytes from 0x80 to 0xBF only continue a character, and those above 0xF4 would lead past
    // 0x10FFFF.
    if (first < 0xC0 || first > 0xF4) return 0;
    const std::size_t length = first < 0xE0 ? 2 : first < 0xF0 ? 3 : 4;
    if (text.size() < length) return 0;
    // The mask keeps the value bits of the first byte. For the bytes E4 B8 AD it leaves 4, and
    // with six bits from each further byte the code grows to 0x138 and then to 0x4E2D.
    std::uint32_t code = first & (0x7Fu >> length);
    for (std::size_t place = 1; place < length; ++place) {
        if ((byteAt(place) & 0xC0) != 0x80) return 0;
        code = code << 6 | (byteAt(place) & 0x3F);
    }
    // A character must not take more bytes than it needs.
    constexpr std::array<std::uint32_t, 5> least{0, 0, 0x80, 0x800, 0x10000};
    // The bytes C0 80 spell 0 in two bytes and fail, as two bytes must carry at least 0x80.
    return code >= least[length] && isCharacter(code) ? length : 0;
}

/// Whether a text begins with a reference to a character, such as `&amp;` or `&#x4E2D;`.
bool beginsReference(std::string_view text) {
    // A quote or a '<' before the semicolon ends the search, so that a lone '&' in a value can't
    // borrow a ';' from further on.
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
    // from_chars reports missing digits and overflow as a fault, and the test of `stop` turns down
    // digits with something behind them, such as '12a'.
    return fault == std::errc() && stop == name.data() + name.size() && isCharacter(code);
}

/// Where in a document's markup a character stands.
class Markup {
  public:
    bool isInTag() const { return isInTag_; }
    bool isInValue() const { return quote_ != 0; }
    bool isInComment() const { return isInComment_; }

    /// Passes over the first character of the rest of the document.
    void pass(std::string_view rest) {
        const char character = rest[0];
        if (isInComment_) {
            // The state ends at the first '-' of the closing mark already. The two characters
            // after it change nothing, as they stand outside a tag.
            isInComment_ = !rest.starts_with("-->");
        } else if (quote_) {
            // Tested before the tag state, so that a '>' inside a value doesn't end the tag.
            if (character == quote_) quote_ = 0;
        } else if (isInTag_) {
            if (character == '"' || character == '\'') quote_ = character;
            isInTag_ = character != '>';
        } else if (character == '<') {
            isInComment_ = rest.starts_with("<!--");
            isInTag_ = !isInComment_;
        }
    }

  private:
    bool isInTag_ = false;
    bool isInComment_ = false;
    char quote_ = 0;  // the one that ends the attribute's value
};

}  // namespace

std::optional<XmlFault> findWrongCharacter(std::string_view text) {
    Markup markup;
    for (std::size_t place = 0; place < text.size();) {
        const std::string_view rest = text.substr(place);
        const std::size_t length = measureCharacter(rest);
        if (length == 0) return XmlFault{place, "this is no text in UTF-8"};
        if (rest[0] == '&' && !markup.isInComment() && !beginsReference(rest)) {
            return XmlFault{place,
                            "this '&' stands for no character; itself it is written '&amp;'"};
        }
        if (rest[0] == '<' && markup.isInValue()) {
            return XmlFault{place,
                            "a '<' in a text is written '&lt;', or a quote is missing before it"};
        }
        markup.pass(rest);
        place += length;
    }
    return std::nullopt;
}

std::optional<std::size_t> findOpenElement(std::string_view text) {
    std::vector<std::size_t> open;
    std::size_t start = 0;  // of the latest tag
    Markup markup;
    for (std::size_t place = 0; place < text.size(); ++place) {
        const bool wasInTag = markup.isInTag();
        markup.pass(text.substr(place));
        if (markup.isInTag() == wasInTag) continue;
        if (!wasInTag) {
            start = place;
            continue;
        }
        // Reached at the '>' of a tag. A tag that the end of the text cuts off never gets here, so
        // a closing tag that is only half there leaves its element open.
        const std::string_view tag = text.substr(start, place - start);
        if (tag.starts_with("</")) {
            if (!open.empty()) open.pop_back();
        } else if (!tag.ends_with('/') && !tag.starts_with("<?") && !tag.starts_with("<!")) {
            open.push_back(start);
        }
    }
    if (open.empty()) return std::nullopt;
    return open.back();
}

}  // namespace morvo
