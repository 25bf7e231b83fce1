#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace morvo {

struct XmlAttribute {
    std::string name;
    std::string value;
};

struct XmlElement {
    std::string name;
    std::size_t offset = 0;  // of its start tag in the file
    std::vector<XmlAttribute> attributes;
    std::vector<XmlElement> children;
    std::string text;  // between its tags; empty where only blanks stand there
    std::size_t textOffset = 0;

    /// Null where the element has no attribute of that name.
    const XmlAttribute* find(std::string_view attribute) const;
};

/// An XML file as a tree of elements, for as long as it is read. Says on which line a fault stands.
class XmlDocument {
  public:
    /// Throws ResourceError where the text is no XML in UTF-8.
    XmlDocument(std::string text, std::string fileName);

    const XmlElement& top() const { return top_; }

    /// A fault with its file and line.
    std::string describe(std::size_t offset, const std::string& fault) const;
    [[noreturn]] void fail(std::size_t offset, const std::string& fault) const;
    [[noreturn]] void fail(const XmlElement& element, const XmlAttribute& attribute,
                           const std::string& fault) const;

  private:
    std::string text_;
    std::string fileName_;
    XmlElement top_;
};

}  // namespace morvo
