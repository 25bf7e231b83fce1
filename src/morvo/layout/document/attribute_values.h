#pragma once

// How a document writes a value of each type. `readValue` returns what the value should look like
// where a text is none, and an empty text where it read the value.

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "morvo/scene/container_nodes.h"
#include "morvo/scene/picture_nodes.h"
#include "morvo/scene/text_nodes.h"
#include "morvo/scene/timeline.h"

namespace morvo {

/// Whether a text consists of ASCII letters, digits and underscores, as all names in layouts do.
bool isWord(std::string_view text);

using Expected = std::string_view;

Expected readValue(std::string_view text, bool& value);
Expected readValue(std::string_view text, std::uint8_t& value);
Expected readValue(std::string_view text, double& value);
Expected readValue(std::string_view text, char& value);
Expected readValue(std::string_view text, std::string& value);
Expected readValue(std::string_view text, Vec2& value);
Expected readValue(std::string_view text, Size& value);
Expected readValue(std::string_view text, Color& value);
Expected readValue(std::string_view text, SliceInsets& value);
Expected readValue(std::string_view text, ImageRef& value);
Expected readValue(std::string_view text, Outline& value);
Expected readValue(std::string_view text, Shadow& value);
Expected readValue(std::string_view text, Axes& value);
Expected readValue(std::string_view text, Sides& value);
Expected readValue(std::string_view text, Margins& value);
Expected readValue(std::string_view text, HorizontalPin& value);
Expected readValue(std::string_view text, VerticalPin& value);
Expected readValue(std::string_view text, ListDirection& value);
Expected readValue(std::string_view text, ItemGravity& value);
Expected readValue(std::string_view text, FillFrom& value);
Expected readValue(std::string_view text, HorizontalAlign& value);
Expected readValue(std::string_view text, VerticalAlign& value);
Expected readValue(std::string_view text, Easing& value);

/// An opacity may be left to the platform, which "unset" says.
Expected readValue(std::string_view text, std::optional<std::uint8_t>& value);

template <class Value>
Expected readValue(std::string_view text, std::optional<Value>& value) {
    return readValue(text, value.emplace());
}

}  // namespace morvo
