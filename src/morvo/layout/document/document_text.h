#pragma once

#include <pugixml.hpp>
#include <string>

namespace morvo {

/// A document's text while it is read. Knows the line of every element and attribute.
class DocumentText {
  public:
    /// Throws LayoutError where the text is no XML in UTF-8.
    DocumentText(const std::string& text, const std::string& fileName);

    pugi::xml_node top() const { return document_.document_element(); }

    [[noreturn]] void fail(pugi::xml_node place, const std::string& fault) const;
    [[noreturn]] void fail(pugi::xml_attribute place, const std::string& fault) const;

  private:
    [[noreturn]] void failParsing(const pugi::xml_parse_result& result) const;
    std::size_t lineOf(std::size_t offset) const;
    [[noreturn]] void failAt(std::size_t offset, const std::string& fault) const;

    const std::string& text_;
    const std::string& fileName_;
    std::string parsed_;  // the parser writes into its text, and its names stand there
    pugi::xml_document document_;
};

}  // namespace morvo
