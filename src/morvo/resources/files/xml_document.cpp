/*
 * Turns XML text into a tree of elements by way of Expat and finds the line for a fault. The
 * constructor first blanks out a plain property list DOCTYPE, then lets `TreeBuilder` fill the
 * tree through Expat's callbacks, and throws if either Expat or a callback refused the text.
 * Offsets in the tree count bytes of the text that the document keeps, so that text must keep its
 * length and line breaks, and `fail` can search it again.
 */
#include "morvo/resources/files/xml_document.h"

#include <expat.h>

#include <algorithm>
#include <memory>
#include <optional>
#include <utility>

#include "morvo/resources/files/xml_fault.h"
#include "morvo/resources/resource_error.h"

namespace morvo {
namespace {

constexpr std::string_view blanks = " \t\r\n";

/// Blanks out the usual DOCTYPE of a property list. It declares nothing here, but with it Expat
/// would leave out unknown entities without a word.
void dropDoctype(std::string& text) {
    const std::size_t start = text.find("<!DOCTYPE plist");
    const std::size_t end = text.find_first_of("[>", start);
    // Without such a DOCTYPE, `start` is npos and so is `end`. A '[' opens declarations of the
    // document's own; that form is left for `refuseDoctype`.
    if (end == text.npos || text[end] == '[') return;
    const auto first = text.begin() + static_cast<std::ptrdiff_t>(start);
    const auto last = text.begin() + static_cast<std::ptrdiff_t>(end);
    // Blanks instead of a deletion keep all offsets and line numbers as they are in the file.
    std::replace_if(
        first, last + 1, [](char c) { return c != '\n'; }, ' ');
}

/// Fills the tree of a document while Expat goes through its text.
class TreeBuilder {
  public:
    TreeBuilder(const std::string& text, XmlElement& top) : text_(text), top_(top) {}

    /// Returns what is wrong with the text, if anything is.
    std::optional<XmlFault> build() {
        if (text_.find('\0') != text_.npos) return XmlFault{0, "the file must be saved as UTF-8"};
        XML_SetUserData(parser(), this);
        XML_SetElementHandler(parser(), call<&TreeBuilder::begin>, call<&TreeBuilder::end>);
        XML_SetCharacterDataHandler(parser(), call<&TreeBuilder::addText>);
        XML_SetStartDoctypeDeclHandler(parser(), call<&TreeBuilder::refuseDoctype>);
        const auto size = static_cast<int>(text_.size());
        if (XML_Parse(parser(), text_.data(), size, /*isFinal=*/true)) return {};
        // A stop from a callback also makes XML_Parse fail, but its error code would say only that
        // parsing was aborted, so the callback's reason goes first.
        if (refusal_) return XmlFault{offset(), refusal_};
        return explainRefusal(text_, offset(), XML_GetErrorCode(parser()));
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
        // `emplace_back` may move the siblings, but those are closed by now, so no pointer in
        // `open_` goes stale.
        XmlElement& element = open_.empty() ? top_ : open_.back()->children.emplace_back();
        open_.push_back(&element);
        element.name = name;
        element.offset = offset();
        const int count = XML_GetSpecifiedAttributeCount(parser());  // names and values
        element.attributes.reserve(static_cast<std::size_t>(count / 2));
        for (int index = 0; index < count; index += 2) {
            element.attributes.push_back({attributes[index], attributes[index + 1]});
        }
    }

    void end(const char*) { open_.pop_back(); }

    // Expat may hand over one text in several pieces. Leading blanks are dropped until the first
    // other character, whose place becomes `textOffset`: for the piece "  Hi" at offset 40 that is
    // 42. Later pieces are added whole, even those behind a child element.
    void addText(const char* characters, int length) {
        std::string_view text(characters, static_cast<std::size_t>(length));
        XmlElement& element = *open_.back();
        if (element.text.empty()) {
            const std::size_t start = text.find_first_not_of(blanks);
            if (start == text.npos) return;
            text.remove_prefix(start);
            element.textOffset = offset() + start;
        }
        element.text += text;
    }

    void refuseDoctype(const char*, const char*, const char*, int) {
        refuse("a document can't declare anything of its own");
    }

    void refuse(const char* reason) {
        refusal_ = reason;
        XML_StopParser(parser(), /*resumable=*/false);
    }

    XML_Parser parser() const { return parser_.get(); }
    // During a callback this is where the reported tag or text begins, after a failure where Expat
    // stopped.
    std::size_t offset() const {
        return static_cast<std::size_t>(XML_GetCurrentByteIndex(parser()));
    }

    const std::string& text_;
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
    dropDoctype(text_);
    const std::optional<XmlFault> fault = TreeBuilder(text_, top_).build();
    if (fault) fail(fault->offset, fault->words);
}

std::string XmlDocument::describe(std::size_t offset, const std::string& fault) const {
    return fileName_ + ':' + lineOf(text_, offset) + ": " + fault;
}

void XmlDocument::fail(std::size_t offset, const std::string& fault) const {
    throw ResourceError(describe(offset, fault));
}

void XmlDocument::fail(const XmlElement& element, const XmlAttribute& attribute,
                       const std::string& fault) const {
    // The attributes before it have two quotes each.
    std::size_t offset = element.offset + 1 + element.name.size();
    // The attribute must be one of this element's own, not a copy, since the loop ends by address.
    // For y in `<a x="1" y="2">` at offset 0, it begins at 2, finds the quotes at 5 and 7 and goes
    // on to 8; the blank is skipped below, which gives 9.
    for (const XmlAttribute* before = element.attributes.data(); before != &attribute; ++before) {
        const std::size_t openingQuote = text_.find_first_of("'\"", offset);
        offset = text_.find(text_[openingQuote], openingQuote + 1) + 1;
    }
    fail(text_.find_first_not_of(blanks, offset), fault);
}

}  // namespace morvo
