#include "morvo/layout/document/attribute_values.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <stdexcept>
#include <tuple>

#include "morvo/resources/files/numbers.h"
#include "morvo/resources/files/resource_file.h"

namespace morvo {
namespace {

constexpr Expected noFault;

/// Reads a value that is written as its members, one after the other.
template <class Number, std::size_t count, class Value>
Expected readMembers(std::string_view text, Value& value, Expected expected) {
    std::array<Number, count> numbers;
    if (!readNumbers(text, numbers)) return expected;
    value = std::apply([](auto... members) { return Value{members...}; }, numbers);
    return noFault;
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

Expected readValue(std::string_view text, std::uint8_t& value) {
    return readMembers<std::uint8_t, 1>(text, value, "a whole number from 0 to 255");
}

Expected readValue(std::string_view text, std::optional<std::uint8_t>& value) {
    value.reset();
    if (text == "unset") return noFault;
    return readMembers<std::uint8_t, 1>(text, value.emplace(),
                                        "a whole number from 0 to 255, or 'unset'");
}

Expected readValue(std::string_view text, double& value) {
    return readMembers<double, 1>(text, value, "a number up to 1000000");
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
    return readMembers<double, 2>(text, value, "two numbers: x y, up to 1000000 each");
}

Expected readValue(std::string_view text, Size& value) {
    constexpr Expected expected = "two numbers above 0, or '0 0': width height, up to 1000000 each";
    constexpr double least = 0.0001;  // what is smaller can't be divided by
    const Expected fault = readMembers<double, 2>(text, value, expected);
    const bool isUsable = value == Size{} || (value.width >= least && value.height >= least);
    return fault.empty() && !isUsable ? expected : fault;
}

Expected readValue(std::string_view text, Color& value) {
    return readMembers<std::uint8_t, 3>(text, value,
                                        "three whole numbers from 0 to 255: red green blue");
}

Expected readValue(std::string_view text, SliceInsets& value) {
    return readMembers<int, 4>(text, value, "four whole numbers: x y width height");
}

Expected readValue(std::string_view text, ImageRef& value) {
    constexpr std::string_view fileMark = "file:";
    const bool isFile = text.starts_with(fileMark);
    const std::string path(isFile ? text.substr(fileMark.size()) : text);
    try {
        if (isResourcePath(path)) {
            value = isFile ? ImageRef::plainFile(path) : ImageRef::sheetFrame(path);
            return noFault;
        }
    } catch (const std::invalid_argument&) {  // it lies in no art folder
    }
    return "a sheet frame below 'morvo_res/ui/<art folder>/' or 'morvo_res/icon/<kind>/', or "
           "'file:' and the path of a picture file from the resource root";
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
    const auto isPart = [](double number) {
        return number >= 0 && number <= 255 && number == std::floor(number);
    };
    if (!std::all_of(numbers.begin(), numbers.begin() + 4, isPart)) return expected;
    const auto part = [&](std::size_t index) { return static_cast<std::uint8_t>(numbers[index]); };
    value = {{part(0), part(1), part(2)}, part(3), {numbers[4], numbers[5]}, numbers[6]};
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
    return readMembers<double, 4>(text, value, "four numbers: left right top bottom");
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
