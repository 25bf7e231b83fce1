/*
 * Turns the text of an attribute into a typed value, with one overload of `readValue` for each
 * type. Numbers go through `readMembers`, which fills members in the order they are written, and
 * fixed choices go through `readWord`, which searches a small table. An overload returns no
 * complaint on success. Otherwise it returns words that complete the sentence "... but must be
 * ...", which `Attributes` puts together and throws.
 */
#include "morvo/layout/document/attribute_values.h"

#include <algorithm>
#include <stdexcept>

#include "morvo/resources/files/numbers.h"
#include "morvo/resources/files/quotes.h"
#include "morvo/resources/files/resource_file.h"

namespace morvo {
namespace {

/// Reads a value that is written as its members, one after the other.
template <class... Numbers>
Complaint readMembers(std::string_view text, std::string_view expected, Numbers&... members) {
    return readNumbers(text, members...) ? Complaint() : Complaint(expected);
}

// One accepted spelling and what it stands for. The tables are written in place at the call, and
// `readWord` deduces their length.
template <class Value>
struct Word {
    std::string_view text;
    Value value;
};

template <class Value, std::size_t count>
Complaint readWord(std::string_view text, Value& value, const Word<Value> (&words)[count]) {
    // Words must match exactly, including case and blanks. Where none does, the value stays as it
    // was.
    for (const Word<Value>& word : words) {
        if (word.text != text) continue;
        value = word.value;
        return {};
    }
    // The complaint is built from the same table, so a new word appears in it by itself. The last
    // word is preceded by "or", the others after the first by a comma: left, centre or right, each
    // in quotes.
    std::string choices;
    for (const Word<Value>& word : words) {
        if (&word != words) choices += &word == &words[count - 1] ? " or " : ", ";
        choices += inQuotes(word.text);
    }
    return choices;
}

}  // namespace

// The ranges are spelled out so that the answer does not depend on the locale, and bytes of
// non-ASCII characters are refused. An empty text is no word.
bool isWord(std::string_view text) {
    return !text.empty() && std::all_of(text.begin(), text.end(), [](char c) {
        return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') ||
               c == '_';
    });
}

Complaint readValue(std::string_view text, bool& value) {
    return readWord(text, value, {{"true", true}, {"false", false}});
}

Complaint readValue(std::string_view text, std::uint8_t& value) {
    return readMembers(text, "a whole number from 0 to 255", value);
}

// As it is no template, this overload is preferred to the general one for optionals, so only here
// does "unset" count as a value. Clearing first makes "unset" remove an earlier opacity. For other
// texts `emplace` creates the number to read into, so after a complaint the optional is no longer
// empty.
Complaint readValue(std::string_view text, std::optional<std::uint8_t>& value) {
    value.reset();
    if (text == "unset") return {};
    return readMembers(text, "a whole number from 0 to 255, or 'unset'", value.emplace());
}

Complaint readValue(std::string_view text, double& value) {
    return readMembers(text, "a number up to 1000000", value);
}

// The size counts bytes, so an empty text is refused, and so is a single character that takes
// several bytes in UTF-8.
Complaint readValue(std::string_view text, char& value) {
    if (text.size() != 1) return "one digit or letter";
    value = text[0];
    return {};
}

// Any text will do, even an empty one, so this never complains.
Complaint readValue(std::string_view text, std::string& value) {
    value = text;
    return {};
}

Complaint readValue(std::string_view text, Vec2& value) {
    return readMembers(text, "two numbers with a blank between them: x y, up to 1000000 each",
                       value.x, value.y);
}

Complaint readValue(std::string_view text, Size& value) {
    constexpr double least = 0.0001;  // what is smaller can't be divided by
    // Both sides must reach `least`, or the size must equal the default one as a whole. "5 0" is
    // thus refused for its height although "0 0" passes. The second test may look at a half-read
    // value, which does no harm because `isRead` is then false.
    const bool isRead = readNumbers(text, value.width, value.height);
    const bool isUsable = value == Size{} || (value.width >= least && value.height >= least);
    if (isRead && isUsable) return {};
    return "two numbers above 0 with a blank between them, or '0 0': width height, up to 1000000 "
           "each";
}

Complaint readValue(std::string_view text, Color& value) {
    return readMembers(text,
                       "three whole numbers from 0 to 255 with blanks between them: red green blue",
                       value.red, value.green, value.blue);
}

Complaint readValue(std::string_view text, SliceInsets& value) {
    return readMembers(text, "four whole numbers with blanks between them: x y width height",
                       value.x, value.y, value.width, value.height);
}

// The mark decides the kind: "file:a/b.png" becomes a plain file with the path "a/b.png", and a
// text without it is taken as a sheet frame.
Complaint readValue(std::string_view text, ImageRef& value) {
    constexpr std::string_view fileMark = "file:";
    const bool isFile = text.starts_with(fileMark);
    const std::string path(isFile ? text.substr(fileMark.size()) : text);
    // A bad path shows in two ways, as false from `isResourcePath` or as an exception from making
    // the reference. Both end in the complaint below, and the value is not assigned in either
    // case.
    try {
        if (isResourcePath(path)) {
            value = isFile ? ImageRef::plainFile(path) : ImageRef::sheetFrame(path);
            return {};
        }
    } catch (const std::invalid_argument&) {  // it lies in no art folder
    }
    return "a sheet frame below 'morvo_res/ui/<art folder>/' or 'morvo_res/icon/<kind>/', or "
           "'file:' and the path of a picture file from the resource root";
}

// Alpha follows the colour and comes before the width, so "255 0 0 128 2" is a half transparent
// red, 2 wide.
Complaint readValue(std::string_view text, Outline& value) {
    return readMembers(
        text,
        "five whole numbers from 0 to 255 with blanks between them: red green blue alpha width",
        value.color.red, value.color.green, value.color.blue, value.alpha, value.width);
}

Complaint readValue(std::string_view text, Shadow& value) {
    constexpr std::string_view expected =
        "seven numbers with blanks between them: red green blue alpha from 0 to 255, x y, blur "
        "from 0";
    const Complaint complaint =
        readMembers(text, expected, value.color.red, value.color.green, value.color.blue,
                    value.alpha, value.offset.x, value.offset.y, value.blur);
    // The blur has a lower limit that the offset lacks, so it is tested separately. If reading
    // failed, either branch gives the same complaint, whatever the blur holds.
    return value.blur < 0 ? Complaint(expected) : complaint;
}

// Both axes are one entry with a blank in it, not a list: "y x" or two blanks are refused. No word
// stands for neither axis.
Complaint readValue(std::string_view text, Axes& value) {
    return readWord(text, value,
                    {{"x", {true, false}}, {"y", {false, true}}, {"x y", {true, true}}});
}

// The flags are width first, then height, and as with axes the pair has one fixed order.
Complaint readValue(std::string_view text, Sides& value) {
    return readWord(
        text, value,
        {{"width", {true, false}}, {"height", {false, true}}, {"width height", {true, true}}});
}

// The order is left, right, top, bottom, unlike the clockwise order of CSS.
Complaint readValue(std::string_view text, Margins& value) {
    return readMembers(text, "four numbers with blanks between them: left right top bottom",
                       value.left, value.right, value.top, value.bottom);
}

Complaint readValue(std::string_view text, HorizontalPin& value) {
    return readWord(text, value, {{"left", HorizontalPin::left}, {"right", HorizontalPin::right}});
}

Complaint readValue(std::string_view text, VerticalPin& value) {
    return readWord(text, value, {{"bottom", VerticalPin::bottom}, {"top", VerticalPin::top}});
}

Complaint readValue(std::string_view text, ListDirection& value) {
    return readWord(
        text, value,
        {{"vertical", ListDirection::vertical}, {"horizontal", ListDirection::horizontal}});
}

Complaint readValue(std::string_view text, ItemGravity& value) {
    return readWord(text, value, {{"start", ItemGravity::start}, {"centre", ItemGravity::centre}});
}

Complaint readValue(std::string_view text, FillFrom& value) {
    return readWord(text, value, {{"left", FillFrom::left}, {"right", FillFrom::right}});
}

// Only the spelling "centre" is accepted, here and in the other tables that have it.
Complaint readValue(std::string_view text, HorizontalAlign& value) {
    return readWord(text, value,
                    {{"left", HorizontalAlign::left},
                     {"centre", HorizontalAlign::centre},
                     {"right", HorizontalAlign::right}});
}

Complaint readValue(std::string_view text, VerticalAlign& value) {
    return readWord(text, value, {{"top", VerticalAlign::top}, {"centre", VerticalAlign::centre}});
}

// A new easing needs an entry here before a layout can name it.
Complaint readValue(std::string_view text, Easing& value) {
    return readWord(text, value,
                    {{"linear", Easing::linear}, {"quinticInOut", Easing::quinticInOut}});
}

}  // namespace morvo
