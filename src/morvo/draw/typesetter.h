#pragma once

#include <pangomm/context.h>
#include <pangomm/fontdescription.h>
#include <pangomm/layout.h>

#include <filesystem>
#include <set>
#include <string>
#include <unordered_map>

#include "morvo/scene/text_nodes.h"

namespace morvo {

/// Lays out texts in the fonts of the resource root. A font that is missing there is replaced by an
/// installed one that has Chinese characters.
class Typesetter final : public TextMeasurer {
  public:
    using Text = Glib::RefPtr<Pango::Layout>;

    explicit Typesetter(std::filesystem::path resourceRoot);

    Text set(const std::string& text, const std::string& font, double fontSize);
    Text set(const LabelNode& label);
    Text set(const InputField& field);

    Size measure(const LabelNode& label) override { return sizeOf(set(label)); }
    static Size sizeOf(const Text& text);

    /// The fonts that were not found, and what was wrong with others.
    const std::set<std::string>& missing() const { return missing_; }
    const std::set<std::string>& faults() const { return faults_; }

  private:
    const Pango::FontDescription& find(const std::string& font);

    std::filesystem::path resourceRoot_;
    Glib::RefPtr<Pango::Context> context_;
    std::unordered_map<std::string, Pango::FontDescription> fonts_;
    std::set<std::string> missing_;
    std::set<std::string> faults_;
};

}  // namespace morvo
