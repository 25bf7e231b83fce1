/*
 * Stores texts and keeps the sizes of labels and digit strips in step with them. Characters are
 * counted by their first bytes, since one may take several bytes in UTF-8.
 */
#include "morvo/scene/text_nodes.h"

#include <algorithm>
#include <utility>

namespace morvo {
namespace {

// Bytes of the form 10xxxxxx continue a character.
bool beginsCharacter(char byte) { return (static_cast<unsigned char>(byte) & 0xC0) != 0x80; }

int countCharacters(std::string_view text) {
    return static_cast<int>(std::count_if(text.begin(), text.end(), beginsCharacter));
}

/// The longest beginning of a text that holds at most `count` characters, the last one whole.
std::string_view firstCharacters(std::string_view text, int count) {
    std::size_t end = 0;
    while (end < text.size()) {
        // Tested only where a character begins, so its other bytes come along: for "é1" and a
        // count of 1, the loop stops at the "1" with `end` at 2.
        if (beginsCharacter(text[end]) && count-- <= 0) break;
        ++end;
    }
    return text.substr(0, end);
}

}  // namespace

void LabelNode::setText(std::string text) {
    text_ = std::move(text);
    fitText();
}

void LabelNode::setFont(std::string font) {
    font_ = std::move(font);
    fitText();
}

void LabelNode::setFontSize(int fontSize) {
    fontSize_ = fontSize;
    fitText();
}

void LabelNode::setAutoSize(bool autoSize) {
    autoSize_ = autoSize;
    fitText();
}

void LabelNode::fitText() {
    // Without a measurer the given size stays.
    if (!autoSize_ || !measurer_) return;
    resize(text_.empty() ? Size{} : measurer_->measure(*this));
}

void DigitStripLabel::setText(std::string text) {
    text_ = std::move(text);
    resize(
        {static_cast<double>(countCharacters(text_)) * cellWidth, static_cast<double>(cellHeight)});
}

void InputField::type(std::string_view typed) {
    // Once the text has reached the limit, the count is 0 or less and the first character typed is
    // already refused.
    if (maxLengthOn) typed = firstCharacters(typed, maxLength - countCharacters(text));
    text += typed;
}

}  // namespace morvo
