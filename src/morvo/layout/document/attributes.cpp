/*
 * Hands out the attributes of one parsed element and reports what is left over or wrong. `take`
 * notes every name asked for and counts those that were found, so `finish` can tell from the count
 * alone whether something was not asked for. The names noted are searched and listed only once
 * there is a fault. `finish` must therefore come after all reads.
 */
#include "morvo/layout/document/attributes.h"

#include <algorithm>

#include "morvo/resources/files/quotes.h"
#include "morvo/resources/files/xml_fault.h"

namespace morvo {

bool Attributes::read(std::string_view name, int& value, int least, int most) {
    const XmlAttribute* const attribute = take(name);
    if (!attribute) return false;
    // Both limits are included. The value is already overwritten when it is out of range, but
    // `fail` throws, so `read` does not return with it.
    if (!readNumbers(attribute->value, value) || value < least || value > most) {
        fail(name, "a whole number from " + std::to_string(least) + " to " + std::to_string(most));
    }
    return true;
}

const XmlAttribute* Attributes::take(std::string_view name) {
    // Noted even if it is not written, because `finish` lists all names that the element could
    // have.
    known_.push_back(name);
    // Once all are taken, no further name can be found. This relies on each name being asked for
    // once: asking twice for one of two attributes would bring the count to 2 and hide the other.
    if (takenCount_ == element_.attributes.size()) return nullptr;
    const XmlAttribute* const attribute = element_.find(name);
    if (attribute) ++takenCount_;
    return attribute;
}

void Attributes::finish() const {
    if (!element_.text.empty()) {
        document_.fail(element_.textOffset, quoteLine(element_.text, 0) + std::string(strayText));
    }
    if (takenCount_ == element_.attributes.size()) return;
    // Fewer were taken than written, so with no name repeated one of them was never asked for, and
    // the result can be used without a test for the end.
    const auto unknown = std::find_if(
        element_.attributes.begin(), element_.attributes.end(), [&](const auto& attribute) {
            return std::find(known_.begin(), known_.end(), attribute.name) == known_.end();
        });
    std::string names = known_.empty() ? "" : ", only:";
    for (const std::string_view name : known_) (names += ' ') += name;
    document_.fail(element_, *unknown,
                   describeElement() + " can't have '" + unknown->name + "'" + names);
}

void Attributes::finishLeaf() const {
    // Comes before `finish`, so that text in a leaf gets this message instead of the one about
    // stray text.
    if (!element_.children.empty() || !element_.text.empty()) {
        failElement(describeElement() + " can't hold anything");
    }
    finish();
}

void Attributes::fail(std::string_view name, const std::string& expected) const {
    // The attribute must be written, as the result of `find` is used without a test for null.
    const XmlAttribute& attribute = *element_.find(name);
    document_.fail(element_, attribute,
                   describeElement() + ": " + std::string(name) + " is " +
                       inQuotes(attribute.value) + ", but must be " + expected);
}

void Attributes::failElement(const std::string& fault) const {
    document_.fail(element_.offset, fault);
}

void Attributes::failMissing(std::string_view name) const {
    // Lists what is written, so that a misspelt name shows next to the one that is missing.
    std::string names = element_.attributes.empty() ? "" : ", only:";
    for (const XmlAttribute& written : element_.attributes) (names += ' ') += written.name;
    failElement(describeElement() + " has no '" + std::string(name) + '\'' + names);
}

std::string Attributes::describeElement() const {
    const std::string& kind = element_.name;
    const XmlAttribute* const name = element_.find("name");
    return name ? kind + ' ' + inQuotes(name->value) : kind;
}

}  // namespace morvo
