#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "morvo/layout/document/attribute_values.h"
#include "morvo/resources/files/numbers.h"
#include "morvo/resources/files/xml_document.h"

namespace morvo {

/// Hands out the attributes of an element. Each must be asked for by its name, exactly once;
/// `finish` fails where one was not.
class Attributes {
  public:
    /// Keeps both by reference.
    Attributes(const XmlDocument& document, const XmlElement& element)
        : document_(document), element_(element) {
        known_.reserve(32);  // as many as a node has
    }

    void finish() const;
    /// The same for an element that holds no others.
    void finishLeaf() const;

    /// Leaves the value as it is, and returns false, where the attribute is not written.
    template <class Value>
    bool read(std::string_view name, Value& value) {
        const XmlAttribute* const attribute = take(name);
        if (!attribute) return false;
        const Complaint complaint = readValue(attribute->value, value);
        if (complaint) fail(name, *complaint);
        return true;
    }
    bool read(std::string_view name, int& value, int least = 0, int most = largestNumber);

    template <class Value, class... Limits>
    void require(std::string_view name, Value& value, Limits... limits) {
        if (!read(name, value, limits...)) failMissing(name);
    }

    const std::string& elementName() const { return element_.name; }

    /// Says that an attribute that was read must be something else.
    [[noreturn]] void fail(std::string_view name, const std::string& expected) const;
    [[noreturn]] void failElement(const std::string& fault) const;

  private:
    /// Null where the attribute is not written.
    const XmlAttribute* take(std::string_view name);
    [[noreturn]] void failMissing(std::string_view name) const;
    /// Such as "ImageNode 'image_bg'".
    std::string describeElement() const;

    const XmlDocument& document_;
    const XmlElement& element_;
    std::vector<std::string_view> known_;  // every name that was asked for
    std::size_t takenCount_ = 0;
};

}  // namespace morvo
