#include "morvo/layout/document/attribute_values.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <stdexcept>
#include <utility>

namespace morvo {
namespace {

constexpr Expected noFault;

/// Far beyond any screen, and small enough to reckon with.
constexpr double largestNumber = 1e6;

/// Reads exactly as many numbers as there are places, with blanks between them.
template <class Number, std::size_t count>
bool readNumbers(std::string_view text, std::array<Number, count>& numbers) {
    const char* place = text.data();
    const char* const end = place + text.size();
    for (Number& number : numbers) {
        while (place != end && *place == ' ') ++place;
        const auto [next, fault] = std::from_chars(place, end, number);
        if (fault != std::errc() || (next != end && *next != ' ')) return false;
        place = next;
    }
    while (place != end && *place == ' ') ++place;
    const auto isUsable = [](Number n) { return n >= -largestNumber && n <= largestNumber; };
    return place == end && std::all_of(numbers.begin(), numbers.end(), isUsable);
}

template <class Value>
struct Word {
    std::string_view text;
    Value value;
};

template <class Value, std::size_t count>
Expected readWord(std::string_view text, Value& value, const Word<Value> (&words)[count],
                  Expected expected) {
    for (const Word<Value>& word : words) {
        if (word.text != text) continue;
        value = word.value;
        return noFault;
    }
    return expected;
}

}  // namespace

Expected readValue(std::string_view text, bool& value) {
    return readWord(text, value, {{"true", true}, {"false", false}}, "'true' or 'false'");
}

Expected readValue(std::string_view text, int& value) {
    std::array<int, 1> number;
    if (!readNumbers(text, number) || number[0] < 0) return "a whole number from 0 to 1000000";
    value = number[0];
    return noFault;
}

Expected readValue(std::string_view text, std::uint8_t& value) {
    std::array<std::uint8_t, 1> number;
    if (!readNumbers(text, number)) return "a whole number from 0 to 255";
    value = number[0];
    return noFault;
}

Expected readValue(std::string_view text, std::optional<std::uint8_t>& value) {
    if (text == "unset") {
        value.reset();
        return noFault;
    }
    if (!readValue(text, value.emplace()).empty())
        return "a whole number from 0 to 255, or 'unset'";
    return noFault;
}

Expected readValue(std::string_view text, double& value) {
    std::array<double, 1> number;
    if (!readNumbers(text, number)) return "a number";
    value = number[0];
    return noFault;
}

Expected readValue(std::string_view text, char& value) {
    if (text.size() != 1) return "one digit or letter";
    value = text[0];
    return noFault;
}

Expected readValue(std::string_view text, std::string& value) {
    value = text;
    return noFault;
}

Expected readValue(std::string_view text, Vec2& value) {
    std::array<double, 2> numbers;
    if (!readNumbers(text, numbers)) return "two numbers: x y";
    value = {numbers[0], numbers[1]};
    return noFault;
}

Expected readValue(std::string_view text, Size& value) {
    constexpr double least = 0.0001;  // what is smaller can't be divided by
    std::array<double, 2> numbers;
    const auto isLength = [](double number) { return number >= least; };
    if (!readNumbers(text, numbers) || (numbers != std::array{0.0, 0.0} &&
                                        !std::all_of(numbers.begin(), numbers.end(), isLength))) {
        return "two numbers above 0, or '0 0': width height";
    }
    value = {numbers[0], numbers[1]};
    return noFault;
}

Expected readValue(std::string_view text, Color& value) {
    std::array<std::uint8_t, 3> parts;
    if (!readNumbers(text, parts)) return "three whole numbers from 0 to 255: red green blue";
    value = {parts[0], parts[1], parts[2]};
    return noFault;
}

Expected readValue(std::string_view text, SliceInsets& value) {
    std::array<int, 4> numbers;
    if (!readNumbers(text, numbers)) return "four whole numbers: x y width height";
    value = {numbers[0], numbers[1], numbers[2], numbers[3]};
    return noFault;
}

Expected readValue(std::string_view text, ImageRef& value) {
    constexpr std::string_view fileMark = "file:";
    if (text.starts_with(fileMark) && text.size() > fileMark.size()) {
        value = ImageRef::plainFile(std::string(text.substr(fileMark.size())));
        return noFault;
    }
    try {
        value = ImageRef::sheetFrame(std::string(text));
    } catch (const std::invalid_argument&) {
        return "a sheet frame below 'morvo_res/ui/<art folder>/' or 'morvo_res/icon/<kind>/', or "
               "'file:' and a picture file";
    }
    return noFault;
}

Expected readValue(std::string_view text, Outline& value) {
    std::array<std::uint8_t, 5> numbers;
    if (!readNumbers(text, numbers)) return "five whole numbers: red green blue alpha width";
    value = {{numbers[0], numbers[1], numbers[2]}, numbers[3], numbers[4]};
    return noFault;
}

Expected readValue(std::string_view text, Shadow& value) {
    constexpr Expected expected = "seven numbers: red green blue alpha x y blur";
    std::array<double, 7> numbers;
    if (!readNumbers(text, numbers) || numbers[6] < 0) return expected;
    std::array<std::uint8_t, 4> parts;
    for (std::size_t part = 0; part < parts.size(); ++part) {
        if (numbers[part] < 0 || numbers[part] > 255) return expected;
        parts[part] = static_cast<std::uint8_t>(numbers[part]);
        if (parts[part] != numbers[part]) return expected;
    }
    value = {{parts[0], parts[1], parts[2]}, parts[3], {numbers[4], numbers[5]}, numbers[6]};
    return noFault;
}

Expected readValue(std::string_view text, Axes& value) {
    return readWord(text, value,
                    {{"x", {true, false}}, {"y", {false, true}}, {"x y", {true, true}}},
                    "'x', 'y' or 'x y'");
}

Expected readValue(std::string_view text, Sides& value) {
    return readWord(
        text, value,
        {{"width", {true, false}}, {"height", {false, true}}, {"width height", {true, true}}},
        "'width', 'height' or 'width height'");
}

Expected readValue(std::string_view text, Margins& value) {
    std::array<double, 4> numbers;
    if (!readNumbers(text, numbers)) return "four numbers: left right top bottom";
    value = {numbers[0], numbers[1], numbers[2], numbers[3]};
    return noFault;
}

Expected readValue(std::string_view text, HorizontalPin& value) {
    return readWord(text, value, {{"left", HorizontalPin::left}, {"right", HorizontalPin::right}},
                    "'left' or 'right'");
}

Expected readValue(std::string_view text, VerticalPin& value) {
    return readWord(text, value, {{"bottom", VerticalPin::bottom}, {"top", VerticalPin::top}},
                    "'bottom' or 'top'");
}

Expected readValue(std::string_view text, ListDirection& value) {
    return readWord(
        text, value,
        {{"vertical", ListDirection::vertical}, {"horizontal", ListDirection::horizontal}},
        "'vertical' or 'horizontal'");
}

Expected readValue(std::string_view text, ItemGravity& value) {
    return readWord(text, value, {{"start", ItemGravity::start}, {"centre", ItemGravity::centre}},
                    "'start' or 'centre'");
}

Expected readValue(std::string_view text, FillFrom& value) {
    return readWord(text, value, {{"left", FillFrom::left}, {"right", FillFrom::right}},
                    "'left' or 'right'");
}

Expected readValue(std::string_view text, HorizontalAlign& value) {
    return readWord(text, value,
                    {{"left", HorizontalAlign::left},
                     {"centre", HorizontalAlign::centre},
                     {"right", HorizontalAlign::right}},
                    "'left', 'centre' or 'right'");
}

Expected readValue(std::string_view text, VerticalAlign& value) {
    return readWord(text, value, {{"top", VerticalAlign::top}, {"centre", VerticalAlign::centre}},
                    "'top' or 'centre'");
}

Expected readValue(std::string_view text, Easing& value) {
    return readWord(text, value,
                    {{"linear", Easing::linear}, {"quinticInOut", Easing::quinticInOut}},
                    "'linear' or 'quinticInOut'");
}

}  // namespace morvo
