/*
 * Prepares pieces of a file for messages: `quoteLine` cuts out one line, and `inQuotes` puts it in
 * quotes and names the blanks that can't be told apart by eye.
 */
#include "morvo/resources/files/quotes.h"

#include <algorithm>
#include <utility>

namespace morvo {

std::string inQuotes(std::string_view text) {
    std::string quote = '\'' + std::string(text) + '\'';
    const std::pair<std::string_view, std::string_view> names[] = {
        {"\xC2\xA0", "[no-break blank]"},
        {"\xE2\x80\x8B", "[zero-width blank]"},
        {"\xE3\x80\x80", "[full-width blank]"},
        {"\xEF\xBB\xBF", "[byte order mark]"}};
    for (const auto& [blank, name] : names) {
        for (std::size_t at = 0; (at = quote.find(blank, at)) != quote.npos;) {
            quote.replace(at, blank.size(), name);
        }
    }
    return quote;
}

std::string quoteLine(std::string_view text, std::size_t offset) {
    constexpr std::size_t longest = 60;
    std::size_t end = std::min({text.find_first_of("\r\n", offset), offset + longest, text.size()});
    // A byte of the form 10xxxxxx continues a UTF-8 character. If a three-byte character begins 59
    // bytes after the offset, the cut at 60 falls inside it and moves back to 59.
    const auto isInCharacter = [&] { return end < text.size() && (text[end] & 0xC0) == 0x80; };
    while (end > offset && isInCharacter()) --end;
    return inQuotes(text.substr(offset, end - offset));
}

}  // namespace morvo
