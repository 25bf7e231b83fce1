#include "morvo/resources/files/xml_document.h"

#include <expat.h>

#include <algorithm>
#include <memory>
#include <optional>
#include <utility>

#include "morvo/resources/resource_error.h"

namespace morvo {
namespace {

constexpr std::string_view blanks = " \t\r\n";

struct Fault {
    std::size_t offset;
    std::string words;
};

std::string lineOf(std::string_view text, std::size_t offset) {
    const std::string_view before = text.substr(0, offset);
    return std::to_string(1 + std::count(before.begin(), before.end(), '\n'));
}

/// A fault that quotes what stands at an offset, up to the end of the line.
Fault quoting(const std::string& text, std::size_t offset, const std::string& words) {
    constexpr std::size_t longest = 60;
    std::size_t end = std::min({text.find_first_of("\r\n", offset), offset + longest, text.size()});
    const auto isInCharacter = [&] { return end < text.size() && (text[end] & 0xC0) == 0x80; };
    while (end > offset && isInCharacter()) --end;
    return {offset, '\'' + text.substr(offset, end - offset) + "': " + words};
}

/// What is wrong with a character in a value, in a comment or between the tags.
Fault explainCharacter(const std::string& text, std::size_t offset) {
    if (text[offset] == '<' || text[offset - 1] == '<') {
        return quoting(
            text, text.rfind('<', offset),
            "a '<' begins a tag or, as '<!--', a comment; in a text it is written '&lt;'");
    }
    const std::size_t before = text.find_last_of("&;<>'\" \t\r\n", offset - 1);
    if (text[before] == '&') return quoting(text, before, "a '&' in a text is written '&amp;'");
    if (text[offset] > 0 && text[offset] < ' ') {
        return {offset, "a text can't hold the invisible character that stands here"};
    }
    return {offset, "this character can't be read; the file must be saved as UTF-8"};
}

/// An attribute as it stands in a tag: its first character and the quotes around its value.
struct AttributeText {
    std::size_t start;
    std::size_t open;
    std::size_t close;
};

/// The last attribute with a quote before an offset. Without one, the `<` of the tag stands for it.
AttributeText findLastAttribute(const std::string& text, std::size_t tag, std::size_t offset) {
    AttributeText last{tag, tag, tag + 1};
    for (std::size_t next = tag; (next = text.find_first_of("'\"", next)) < offset;
         next = last.close + 1) {
        last = {text.find_last_of(blanks, next) + 1, next,
                std::min(text.find(text[next], next + 1), text.size())};
    }
    return last;
}

Fault explainTag(const std::string& text, std::size_t tag, std::size_t offset) {
    if (text[tag + 1] == '?' || text[tag + 1] == '!') {
        return quoting(text, tag, "this begins no element");
    }
    const auto [start, open, close] = findLastAttribute(text, tag, offset);
    const bool isBehindTag = text.find('>', close) < offset;
    // Without its closing quote, a value reaches to the opening one of the next.
    if (!isBehindTag && (close == text.size() || text[close - 1] == '=')) {
        return quoting(text, start, "the closing quote is missing");
    }
    if (isBehindTag || offset <= close) return explainCharacter(text, offset);
    if (offset == text.size() || text[offset] == '<') {
        return quoting(text, tag, "the '>' of this tag is missing");
    }
    const std::size_t end = open == tag ? text.find_first_of(blanks, tag) : close + 1;
    const std::size_t next = text.find_first_not_of(blanks, end);
    const bool isInNext = next > end && next <= offset;
    return quoting(text, isInNext ? next : start,
                   "an attribute is written as in size=\"9 9\", with straight quotes and a blank "
                   "before it; a quote inside a text is written '&quot;'; a tag ends with '>' or "
                   "'/>'");
}

Fault explainClosingTag(const std::string& text, std::size_t tag,
                        const std::vector<XmlElement*>& open) {
    if (open.empty()) return quoting(text, tag, "no element is open here");
    const XmlElement& innermost = *open.back();
    if (!innermost.text.empty() && !innermost.children.empty()) {
        return quoting(text, innermost.textOffset,
                       "this stands between the tags; is a '<' missing?");
    }
    const std::string closing = text.substr(tag, text.find('>', tag) + 1 - tag);
    const auto isClosed = [&](const XmlElement* element) {
        return closing == "</" + std::string(element->name) + '>';
    };
    if (std::any_of(open.begin(), open.end(), isClosed)) {
        return quoting(text, innermost.offset,
                       "this element is still open at the '" + closing + "' of line " +
                           lineOf(text, tag) + "; it ends with '/>' or a closing tag");
    }
    return quoting(text, tag,
                   "open here is the <" + std::string(innermost.name) + "> of line " +
                       lineOf(text, innermost.offset));
}

/// Tells the author of a document what to mend where Expat stopped.
Fault explain(const std::string& text, std::size_t offset, XML_Error error,
              const std::vector<XmlElement*>& open) {
    const std::size_t lastComment = text.rfind("-->", offset);
    const std::size_t comment = text.find("<!--", lastComment == text.npos ? 0 : lastComment);
    const bool isInComment = comment < offset;
    // No other '<' can stand between the start of a tag and a fault in it.
    const std::size_t tag = offset == 0 ? text.npos : text.rfind('<', offset - 1);
    switch (error) {
        case XML_ERROR_UNCLOSED_TOKEN:
            if (comment == offset) return {offset, "the comment that begins here has no '-->'"};
            return explainTag(text, offset, text.size());
        case XML_ERROR_INVALID_TOKEN:
            if (tag == text.npos) return {offset, "a document begins with a '<'"};
            if (isInComment && text.compare(offset - 2, 2, "--") == 0) {
                return {offset, "the comment that begins in line " + lineOf(text, comment) +
                                    " can't hold a '--' but that of its '-->'"};
            }
            if (isInComment) return explainCharacter(text, offset);
            if (text[tag + 1] != '/') return explainTag(text, tag, offset);
            return explainClosingTag(text, tag, open);
        case XML_ERROR_TAG_MISMATCH:
            return explainClosingTag(text, tag, open);
        case XML_ERROR_NO_ELEMENTS:
            if (open.empty()) return {0, "there is no element"};
            return quoting(text, open.back()->offset, "this element has no closing tag");
        case XML_ERROR_BAD_CHAR_REF:
        case XML_ERROR_UNDEFINED_ENTITY:  // somewhere in the tag
            return quoting(text, offset, "a '&' in a text is written '&amp;'");
        case XML_ERROR_SYNTAX:
        case XML_ERROR_JUNK_AFTER_DOC_ELEMENT:
            return {offset, "a document has one top element, which holds everything else"};
        default:
            return quoting(text, offset, XML_ErrorString(error));
    }
}

/// Fills the tree of a document while Expat goes through its text.
class TreeBuilder {
  public:
    TreeBuilder(const std::string& text, std::vector<char>& characters, XmlElement& top)
        : text_(text), characters_(characters), top_(top) {
        // None of the names and values is longer than what stands for it in the text, so that they
        // all fit in here and never move.
        characters_.reserve(text.size());
    }

    /// Returns what is wrong with the text, if anything is.
    std::optional<Fault> build() {
        if (text_.find('\0') != text_.npos) return Fault{0, "the file must be saved as UTF-8"};
        XML_SetUserData(parser(), this);
        XML_SetElementHandler(parser(), call<&TreeBuilder::begin>, call<&TreeBuilder::end>);
        XML_SetCharacterDataHandler(parser(), call<&TreeBuilder::addText>);
        XML_SetStartDoctypeDeclHandler(parser(), call<&TreeBuilder::checkDoctype>);
        const auto size = static_cast<int>(text_.size());
        if (XML_Parse(parser(), text_.data(), size, /*isFinal=*/true)) return {};
        if (refusal_) return Fault{offset(), refusal_};
        return explain(text_, offset(), XML_GetErrorCode(parser()), open_);
    }

  private:
    /// Hands on what Expat reports. No exception may leave through Expat, which is written in C.
    template <auto handler, class... Arguments>
    static void call(void* self, Arguments... arguments) noexcept {
        (static_cast<TreeBuilder*>(self)->*handler)(arguments...);
    }

    void begin(const char* name, const char** attributes) {
        constexpr std::size_t greatestDepth = 100;
        if (open_.size() == greatestDepth) return refuse("more than 100 elements are nested here");
        XmlElement& element = open_.empty() ? top_ : open_.back()->children.emplace_back();
        open_.push_back(&element);
        element.name = keep(name);
        element.offset = offset();
        const int count = XML_GetSpecifiedAttributeCount(parser());  // names and values
        element.attributes.reserve(static_cast<std::size_t>(count / 2));
        for (int index = 0; index < count; index += 2) {
            element.attributes.push_back({keep(attributes[index]), keep(attributes[index + 1])});
        }
    }

    void end(const char*) { open_.pop_back(); }

    void addText(const char* characters, int length) {
        const std::string_view text(characters, static_cast<std::size_t>(length));
        XmlElement& element = *open_.back();
        if (element.text.empty()) {
            if (text.find_first_not_of(blanks) == text.npos) return;
            element.textOffset = offset();
        }
        element.text += text;
    }

    /// Lets the usual one of a property list pass.
    void checkDoctype(const char* name, const char*, const char*, int hasDeclarations) {
        if (hasDeclarations || std::string_view(name) != "plist") {
            refuse("a document can't declare anything of its own");
        }
    }

    void refuse(const char* reason) {
        refusal_ = reason;
        XML_StopParser(parser(), /*resumable=*/false);
    }

    std::string_view keep(std::string_view characters) {
        characters_.insert(characters_.end(), characters.begin(), characters.end());
        return {characters_.data() + characters_.size() - characters.size(), characters.size()};
    }

    XML_Parser parser() const { return parser_.get(); }
    std::size_t offset() const {
        return static_cast<std::size_t>(XML_GetCurrentByteIndex(parser()));
    }

    const std::string& text_;
    std::vector<char>& characters_;
    XmlElement& top_;
    std::unique_ptr<XML_ParserStruct, decltype(&XML_ParserFree)> parser_{XML_ParserCreate("UTF-8"),
                                                                         XML_ParserFree};
    std::vector<XmlElement*> open_;
    const char* refusal_ = nullptr;
};

}  // namespace

const XmlAttribute* XmlElement::find(std::string_view attribute) const {
    for (const XmlAttribute& written : attributes) {
        if (written.name == attribute) return &written;
    }
    return nullptr;
}

XmlDocument::XmlDocument(std::string text, std::string fileName)
    : text_(std::move(text)), fileName_(std::move(fileName)) {
    const std::optional<Fault> fault = TreeBuilder(text_, characters_, top_).build();
    if (fault) fail(fault->offset, fault->words);
}

void XmlDocument::fail(std::size_t offset, const std::string& fault) const {
    throw ResourceError(fileName_ + ':' + lineOf(text_, offset) + ": " + fault);
}

void XmlDocument::fail(const XmlElement& element, const XmlAttribute& attribute,
                       const std::string& fault) const {
    // The attributes before it have two quotes each.
    std::size_t offset = element.offset + 1 + element.name.size();
    for (const XmlAttribute* before = element.attributes.data(); before != &attribute; ++before) {
        const std::size_t openingQuote = text_.find_first_of("'\"", offset);
        offset = text_.find(text_[openingQuote], openingQuote + 1) + 1;
    }
    fail(text_.find_first_not_of(blanks, offset), fault);
}

}  // namespace morvo
