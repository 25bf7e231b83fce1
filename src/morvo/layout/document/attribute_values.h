#pragma once

// How a document writes a value of each type.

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

/// What a text must be instead; none where it was read.
using Complaint = std::optional<std::string>;

Complaint readValue(std::string_view text, bool& value);
Complaint readValue(std::string_view text, std::uint8_t& value);
Complaint readValue(std::string_view text, double& value);
Complaint readValue(std::string_view text, char& value);
Complaint readValue(std::string_view text, std::string& value);
Complaint readValue(std::string_view text, Vec2& value);
Complaint readValue(std::string_view text, Size& value);
Complaint readValue(std::string_view text, Color& value);
Complaint readValue(std::string_view text, SliceInsets& value);
Complaint readValue(std::string_view text, ImageRef& value);
Complaint readValue(std::string_view text, Outline& value);
Complaint readValue(std::string_view text, Shadow& value);
Complaint readValue(std::string_view text, Axes& value);
Complaint readValue(std::string_view text, Sides& value);
Complaint readValue(std::string_view text, Margins& value);
Complaint readValue(std::string_view text, HorizontalPin& value);
Complaint readValue(std::string_view text, VerticalPin& value);
Complaint readValue(std::string_view text, ListDirection& value);
Complaint readValue(std::string_view text, ItemGravity& value);
Complaint readValue(std::string_view text, FillFrom& value);
Complaint readValue(std::string_view text, HorizontalAlign& value);
Complaint readValue(std::string_view text, VerticalAlign& value);
Complaint readValue(std::string_view text, Easing& value);

/// An opacity may be left to the engine, which "unset" says.
Complaint readValue(std::string_view text, std::optional<std::uint8_t>& value);

template <class Value>
Complaint readValue(std::string_view text, std::optional<Value>& value) {
    return readValue(text, value.emplace());
}

}  // namespace morvo
