#include "morvo/layout/document/attributes.h"

#include <algorithm>

namespace morvo {

void Attributes::start(pugi::xml_node element) {
    element_ = element;
    written_.clear();
    known_.clear();
    for (auto attribute = element.first_attribute(); attribute;
         attribute = attribute.next_attribute()) {
        written_.push_back({attribute.name(), attribute});
    }
}

const char* Attributes::take(std::string_view name) {
    known_.push_back(name);
    for (Written& written : written_) {
        if (written.taken || written.name != name) continue;
        written.taken = true;
        return written.attribute.value();
    }
    return nullptr;
}

void Attributes::finishLeaf() const {
    finish();
    const pugi::xml_node child = element_.first_child();
    if (child) document_.fail(child, describeElement() + " can't hold anything");
}

void Attributes::finish() const {
    const auto left = std::find_if(written_.begin(), written_.end(),
                                   [](const Written& written) { return !written.taken; });
    if (left == written_.end()) return;
    const std::string fault = describeElement() + " can't have '" + std::string(left->name) + "'";
    if (std::find(known_.begin(), known_.end(), left->name) != known_.end()) {
        document_.fail(left->attribute, fault + " twice");
    }
    std::string names = known_.empty() ? "" : ", only:";
    for (const std::string_view name : known_) (names += ' ') += name;
    document_.fail(left->attribute, fault + names);
}

void Attributes::fail(std::string_view name, const std::string& expected) const {
    const pugi::xml_attribute attribute = element_.attribute(std::string(name).c_str());
    document_.fail(attribute, describeElement() + ": " + attribute.name() + " is '" +
                                  attribute.value() + "', but must be " + expected);
}

void Attributes::failElement(const std::string& fault) const { document_.fail(element_, fault); }

void Attributes::failMissing(std::string_view name) const {
    document_.fail(element_, describeElement() + " has no '" + std::string(name) + "'");
}

std::string Attributes::describeElement() const {
    const std::string name = element_.attribute("name").value();
    return name.empty() ? element_.name() : element_.name() + (" '" + name + "'");
}

}  // namespace morvo
