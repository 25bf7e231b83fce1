#pragma once

#include <pugixml.hpp>
#include <string>
#include <string_view>
#include <vector>

#include "morvo/layout/attribute_values.h"
#include "morvo/layout/document_text.h"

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

    /// Most names that are asked for are not written, and this tells so without a search.
    static constexpr std::uint64_t bitOf(std::string_view name) {
        const std::size_t sum = name.size() * 8 + static_cast<std::size_t>(name.front()) * 12 +
                                static_cast<std::size_t>(name[name.size() / 2]) +
                                static_cast<std::size_t>(name.back());
        return std::uint64_t{1} << (sum % 64);
    }

    /// The attribute's value, null where it is not written.
    const char* take(std::string_view name) {
        known_.push_back(name);
        if ((bits_ & bitOf(name)) == 0) return nullptr;
        return search(name);
    }
    const char* search(std::string_view name);
    [[noreturn]] void failMissing(std::string_view name) const;
    /// Such as "ImageNode 'image_bg'".
    std::string describeElement() const;

    const DocumentText& document_;
    pugi::xml_node element_;
    std::vector<Written> written_;
    std::uint64_t bits_ = 0;               // of every written name
    std::vector<std::string_view> known_;  // every name that was asked for
};

}  // namespace morvo
