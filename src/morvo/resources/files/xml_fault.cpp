/*
 * Explains in plain words why Expat refused a text. `explainRefusal` runs a `FaultFinder`, which
 * reads the text again from the start and chooses a `pass` method by what the next part begins
 * with; these move `next_` forward and return the first mistake they recognise. The scan ends
 * there, at the end of the text, or once it is past the refused offset, where Expat's own error
 * code must do. Open elements are kept on a stack, and the columns of their tags help to tell a
 * missing closing tag from a surplus one.
 */
#include "morvo/resources/files/xml_fault.h"

#include <algorithm>
#include <map>
#include <memory>
#include <optional>
#include <utility>
#include <vector>

#include "morvo/resources/files/quotes.h"

namespace morvo {
namespace {

constexpr std::string_view blanks = " \t\r\n";
constexpr std::size_t none = std::string_view::npos;

bool isXml(const std::string& text) {
    const std::unique_ptr<XML_ParserStruct, decltype(&XML_ParserFree)> parser(
        XML_ParserCreate("UTF-8"), XML_ParserFree);
    return XML_Parse(parser.get(), text.data(), static_cast<int>(text.size()), /*isFinal=*/true);
}

/// Goes through a text from its start, one comment, tag or text between tags at a time, since Expat
/// often stumbles only long after the mistake.
class FaultFinder {
  public:
    FaultFinder(std::string_view text, std::size_t refused, XML_Error error)
        : text_(text), refused_(refused), error_(error) {
        constexpr std::string_view byteOrderMark = "\xEF\xBB\xBF";
        // Otherwise the mark would count as text outside the top element.
        if (text.starts_with(byteOrderMark)) next_ = byteOrderMark.size();
    }

    XmlFault findFault() {
        while (next_ < text_.size()) {
            if (auto fault = pass()) return *std::move(fault);
            // A part may reach beyond the refused place, so this is asked only after the part has
            // had its chance to name the mistake.
            if (next_ > refused_) return explainCharacter();
        }
        if (open_.empty()) return {0, "there is no element"};
        // At the end of the text the innermost open element need not be the guilty one: where the
        // columns have shown a better candidate, `unclosed_` holds it.
        return unclosed_.value_or(quoting(open_.back().start, "this element has no closing tag"));
    }

  private:
    using Fault = std::optional<XmlFault>;

    struct Element {
        std::size_t start;
        std::string_view name;
        bool isEmpty = false;  // its tag ends with '/>'
    };

    Fault pass() {
        const std::string_view rest = text_.substr(next_);
        // The longer openings are tested first, since a comment also begins with '<!' and a
        // closing tag with '<'.
        if (rest.starts_with("<!--")) return passComment();
        if (rest.starts_with("<!") || rest.starts_with("<?")) return passDeclaration();
        if (rest.starts_with("</")) return passClosingTag();
        return rest.starts_with('<') ? passTag() : passText();
    }

    Fault passComment() {
        const std::size_t start = std::exchange(next_, next_ + 4);
        const std::size_t dashes = text_.find("--", next_);
        if (text_.find("-->", next_) == none) {
            return quoting(start, "the comment that begins here has no '-->'");
        }
        // The test above proved that a '-->' follows, so there are dashes and a character after
        // them. In '<!-- a -- b -->' the dashes stand at 7 and a blank at 9, so this is a fault.
        next_ = dashes + 3;
        if (text_[dashes + 2] == '>') return {};
        return quoting(dashes, "the comment that begins in line " + lineOf(start) +
                                   " can't hold '--' or another comment");
    }

    Fault passDeclaration() {
        const std::size_t start = next_;
        next_ = std::min(text_.find('>', start), text_.size() - 1) + 1;
        if (refused_ >= next_) return {};
        if (error_ == XML_ERROR_MISPLACED_XML_PI) {
            return quoting(start, "nothing can stand before this, not even a blank");
        }
        if (error_ == XML_ERROR_INVALID_TOKEN) {
            return quoting(start, "this begins no element; a comment begins with '<!--'");
        }
        // Any other error is left to `explainCharacter`, since `next_` is now past the refused
        // place.
        return {};
    }

    Fault passText() {
        const std::size_t start = std::min(text_.find_first_not_of(blanks, next_), text_.size());
        const std::size_t end = std::min(text_.find('<', next_), text_.size());
        next_ = end;
        if (start >= end) return {};
        if (open_.empty()) return quoting(start, oneTopElement);
        // XML allows a '>' here and Expat goes on past it, but in a refused text it is reported as
        // the likely rest of a broken tag.
        if (text_.find('>', start) < end) {
            return XmlFault{start, quoteLine(text_, start) + std::string(strayText)};
        }
        return checkCharacters(start, end);
    }

    Fault passTag() {
        const std::size_t start = next_;
        next_ = std::min(text_.find_first_of(" \t\r\n/<>", start + 1), text_.size());
        const std::string_view name = text_.substr(start + 1, next_ - start - 1);
        // Expat refuses the character right after a '<' when no name can begin with it, as the
        // blank in 'a < b'.
        if (refused_ == start + 1) {
            return quoting(
                start,
                "a '<' begins a tag or, as '<!--', a comment; in a text it is written '&lt;'");
        }
        // A tag that closed the top element too early makes later ones look like second top
        // elements, so a noted surplus tag explains more.
        if (open_.empty() && hasTop_) return surplus_.value_or(quoting(start, oneTopElement));
        if (refused_ > start && refused_ < next_) return quoting(start, attributeRule);
        hasTop_ = true;
        return passAttributes({start, name});
    }

    /// Goes on to the end of a tag.
    Fault passAttributes(Element element) {
        while (true) {
            next_ = std::min(text_.find_first_not_of(blanks, next_), text_.size());
            const std::string_view rest = text_.substr(next_);
            if (rest.starts_with("<!--")) {
                return quoting(next_, "a comment can't stand inside a tag, which ends with '>'");
            }
            if (rest.starts_with("/>") || rest.starts_with('>')) {
                next_ = text_.find('>', next_) + 1;
                element.isEmpty = rest.starts_with('/');
                if (!element.isEmpty) open_.push_back(element);
                // Empty elements never join `open_`, but are noted here too, for
                // `explainMismatch`.
                if (const auto column = columnOf(element.start)) latest_[*column] = element;
                return {};
            }
            if (rest.starts_with('/')) return quoting(next_, "a tag ends with '>' or '/>'");
            if (rest.empty() || rest.starts_with('<')) {
                return quoting(element.start, "the '>' of this tag is missing");
            }
            // Without a fault, `next_` now stands behind a closing quote, so the loop moves
            // forward.
            if (Fault fault = passAttribute()) return fault;
        }
    }

    Fault passAttribute() {
        const std::size_t start = next_;
        const std::size_t nameEnd = text_.find_first_of(" \t\r\n=\"'/<>", start);
        const std::size_t equals = text_.find_first_not_of(blanks, nameEnd);
        const std::size_t open =
            equals == none ? none : text_.find_first_not_of(blanks, equals + 1);
        const bool isRefused =
            error_ == XML_ERROR_INVALID_TOKEN && refused_ >= start && refused_ < nameEnd;
        // The order matters: without an equals sign `open` is none too, which keeps the last two
        // tests from reading outside the text.
        if (nameEnd == start || isRefused || open == none || text_[equals] != '=' ||
            (text_[open] != '"' && text_[open] != '\'')) {
            return quoting(start, attributeRule);
        }

        // In `a="1 b="2"` the search stops at the quote before the 2. The value is then '1 b=',
        // which ends with '=' and has no blank behind its quote, so the closing quote is reported
        // as missing.
        const std::size_t close = text_.find(text_[open], open + 1);
        const std::string_view value = text_.substr(open + 1, close - open - 1);
        const bool isSeparate = text_.find_first_of(" \t\r\n/<>", close) == close + 1;
        // Without its closing quote, a value reaches to the opening one of the next.
        const bool isNext = value.ends_with('=') && (!isSeparate || value.find('<') != none);
        if (close == none || isNext) return quoting(start, "the closing quote is missing");
        if (!isSeparate) return quoting(start, attributeRule);
        next_ = close + 1;
        return checkCharacters(open + 1, close);
    }

    Fault passClosingTag() {
        const std::size_t start = next_;
        const std::size_t end = text_.find_first_of("<>", start + 1);
        if (end == none || text_[end] == '<') {
            return quoting(start, "the '>' of this tag is missing");
        }
        next_ = end + 1;
        if (open_.empty()) return surplus_.value_or(quoting(start, "no element is open here"));

        const std::size_t nameEnd = text_.find_first_of(" \t\r\n/>", start + 2);
        const std::string_view name = text_.substr(start + 2, nameEnd - start - 2);
        if (text_.find_first_not_of(blanks, nameEnd) != end) {
            return quoting(start, "a closing tag holds only a name, as in '</Layer>'");
        }
        const Element& innermost = open_.back();
        const std::optional<std::size_t> column = columnOf(start);
        const std::optional<std::size_t> openColumn = columnOf(innermost.start);
        if (name == innermost.name) {
            if (column && openColumn) compareColumns(start, *column, *openColumn);
            open_.pop_back();
            return {};
        }
        const bool isOpen = std::any_of(open_.begin(), open_.end(),
                                        [&](const Element& other) { return other.name == name; });
        // With <b> in column 2, a </a> in column 0 or 2 means that <b> lacks its closing tag,
        // provided an <a> is open. In column 4 it stands deeper than <b>, so it is itself taken
        // for the surplus one.
        const bool isDeeper = column && openColumn && *column > *openColumn;
        const bool lacksClosingTag = isOpen && !isDeeper;
        const XmlFault fault = explainMismatch(start, lacksClosingTag);
        // Right below the tag that it would close, it is the only fault.
        if (!isOpen && column && latest_[*column].start == innermost.start) return fault;
        // An earlier tag that stood out of line is a likelier cause than this one, where the
        // mismatch only came to light.
        return (lacksClosingTag ? unclosed_ : surplus_).value_or(fault);
    }

    /// Looks whether a closing tag that has the innermost element's name was meant for another one.
    void compareColumns(std::size_t closingTag, std::size_t column, std::size_t openColumn) {
        // Names alone can't show the mistake when elements of one name are nested. Take a <b> in
        // column 0, a <b> in column 2 inside it and one </b> in column 0: the tag closes the inner
        // element by name, but its column is that of the outer one. The inner element is noted in
        // `unclosed_`, and the end of the text then names it.
        const Element& innermost = open_.back();
        const auto isMeant = [&](const Element& other) {
            return other.name == innermost.name && columnOf(other.start) == column;
        };
        if (column == openColumn) {  // so what was out of line inside this element did no harm
            if (unclosed_ && innermost.start < unclosed_->offset) unclosed_.reset();
            if (surplus_ && innermost.start < surplus_->offset) surplus_.reset();
        } else if (column > openColumn) {
            // Only the first tag out of line is kept, since later ones often follow from it.
            if (!surplus_) surplus_ = explainMismatch(closingTag, false);
        } else if (!unclosed_ && std::any_of(open_.begin(), open_.end(), isMeant)) {
            unclosed_ = explainMismatch(closingTag, true);
        }
    }

    /// Either the innermost element lacks its closing tag, or this one closes nothing.
    XmlFault explainMismatch(std::size_t closingTag, bool lacksClosingTag) {
        const Element& innermost = open_.back();
        const std::string wanted = "'</" + std::string(innermost.name) + ">'";
        if (lacksClosingTag) {
            const std::size_t end = text_.find('>', closingTag) + 1;
            return quoting(innermost.start,
                           "this element is still open at the '" +
                               std::string(text_.substr(closingTag, end - closingTag)) +
                               "' of line " + lineOf(closingTag) + "; it ends with '/>' or " +
                               wanted);
        }
        const std::optional<std::size_t> column = columnOf(closingTag);
        // A column not seen before gives a new entry whose `isEmpty` is false, so the next test
        // fails.
        const Element& above = column ? latest_[*column] : innermost;
        if (above.isEmpty && above.start > innermost.start &&
            text_.substr(closingTag + 2).starts_with(above.name)) {
            return quoting(
                above.start,
                "this element ends with '/>', but has a closing tag in line " + lineOf(closingTag));
        }
        return quoting(closingTag,
                       "this would close the <" + std::string(innermost.name) + "> of line " +
                           lineOf(innermost.start) + ", which needs its own " + wanted +
                           "; one of the two has the wrong name, or this one is too many");
    }

    /// What a text can't hold, in a value or between the tags.
    Fault checkCharacters(std::size_t start, std::size_t end) const {
        // A '<' is refused at once. A reference is tried in a tiny document: '&lt;' parses and the
        // search goes on, while '&nbsp;', which nothing declares, and a bare '&' do not.
        for (; (start = text_.find_first_of("<&", start)) < end; ++start) {
            const std::size_t semicolon = text_.find_first_of("; \t\r\n\"'", start);
            const std::string reference(text_.substr(start, semicolon + 1 - start));
            if (text_[start] == '&' && isXml("<a>" + reference + "</a>")) continue;
            return quoting(start,
                           "in a text, '&#10;' is a line break, '&lt;' a '<', '&amp;' a '&' and "
                           "'&quot;' a '\"'; all else stands as it is");
        }
        return {};
    }

    XmlFault explainCharacter() const {
        if (error_ != XML_ERROR_INVALID_TOKEN && error_ != XML_ERROR_PARTIAL_CHAR) {
            return quoting(refused_, XML_ErrorString(error_));
        }
        // Bytes of 0x80 and above are negative where char is signed, and the test for more than 0
        // keeps them out; they belong to the message about UTF-8.
        if (text_[refused_] > 0 && text_[refused_] < ' ') {
            return {refused_, "a text can't hold the invisible character that stands here"};
        }
        return {refused_, "this character can't be read; the file must be saved as UTF-8"};
    }

    /// None where something else stands before it in its line.
    std::optional<std::size_t> columnOf(std::size_t offset) const {
        // With a line break at 10 and a tag at 15, the column is 15 - 11 = 4. If only blanks stand
        // before a tag in the first line, nothing is found, and none + 1 wraps to 0. A tab counts
        // as one column.
        const std::size_t before = text_.substr(0, offset).find_last_not_of(" \t");
        if (before != none && text_[before] != '\n') return std::nullopt;
        return offset - (before + 1);
    }

    std::string lineOf(std::size_t offset) const { return morvo::lineOf(text_, offset); }
    XmlFault quoting(std::size_t offset, const std::string& words) const {
        return {offset, quoteLine(text_, offset) + ": " + words};
    }

    static constexpr const char* oneTopElement =
        "a document has one top element; outside of it, only comments and plain blanks can stand";
    static constexpr const char* attributeRule =
        "an attribute is written as in size=\"9 9\", with straight quotes and a blank before it; a "
        "quote inside a text is written '&quot;'; a tag ends with '>' or '/>'";

    // The names in `open_` and `latest_` are views into this text as well, so it must outlive the
    // finder.
    std::string_view text_;
    std::size_t refused_;
    XML_Error error_;
    std::size_t next_ = 0;  // where the next part begins
    bool hasTop_ = false;
    std::vector<Element> open_;
    std::map<std::size_t, Element> latest_;  // of those that begin in each column
    Fault unclosed_;  // no fault in itself, but it would explain that a closing tag is missing
    Fault surplus_;   // the same for one that is too many
};

}  // namespace

XmlFault explainRefusal(std::string_view text, std::size_t offset, XML_Error error) {
    return FaultFinder(text, offset, error).findFault();
}

std::string lineOf(std::string_view text, std::size_t offset) {
    // The offset may equal the size of the text, but beyond that `substr` throws.
    const std::string_view before = text.substr(0, offset);
    return std::to_string(1 + std::count(before.begin(), before.end(), '\n'));
}

}  // namespace morvo
