#pragma once

#include <pugixml.hpp>
#include <string>
#include <string_view>
#include <vector>

#include "morvo/layout/document/attribute_values.h"
#include "morvo/layout/document/document_text.h"

namespace morvo {

/// Hands out the attributes of one element at a time. Each must be asked for by its name, exactly
/// once; `finish` fails where one was not.
class Attributes {
  public:
    explicit Attributes(const DocumentText& document) : document_(document) {}

    void start(pugi::xml_node element);
    void finish() const;
    /// The same for an element that holds no others.
    void finishLeaf() const;

    /// Leaves the value as it is, and returns false, where the attribute is not written.
    template <class Value>
    bool read(std::string_view name, Value& value) {
        const char* const text = take(name);
        if (!text) return false;
        const Expected expected = readValue(text, value);
        if (!expected.empty()) fail(name, std::string(expected));
        return true;
    }
    template <class Value>
    void require(std::string_view name, Value& value) {
        if (!read(name, value)) failMissing(name);
    }

    std::string_view elementName() const { return element_.name(); }

    /// Says that an attribute that was read must be something else.
    [[noreturn]] void fail(std::string_view name, const std::string& expected) const;
    [[noreturn]] void failElement(const std::string& fault) const;

  private:
    struct Written {
        std::string_view name;
        pugi::xml_attribute attribute;
        bool taken = false;
    };

    /// The attribute's value, null where it is not written.
    const char* take(std::string_view name);
    [[noreturn]] void failMissing(std::string_view name) const;
    /// Such as "ImageNode 'image_bg'".
    std::string describeElement() const;

    const DocumentText& document_;
    pugi::xml_node element_;
    std::vector<Written> written_;
    std::vector<std::string_view> known_;  // every name that was asked for
};

}  // namespace morvo
