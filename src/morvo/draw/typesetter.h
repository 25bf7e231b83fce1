#pragma once

#include <pangomm/context.h>
#include <pangomm/fontdescription.h>
#include <pangomm/layout.h>

#include <filesystem>
#include <string>
#include <unordered_map>

#include "morvo/draw/art_report.h"
#include "morvo/scene/text_nodes.h"

namespace morvo {

/// Lays out texts in the fonts of the resource root. A font that is missing there is replaced by an
/// installed one that has Chinese characters.
class Typesetter final : public TextMeasurer {
  public:
    using Text = Glib::RefPtr<Pango::Layout>;

    Typesetter(std::filesystem::path resourceRoot, ArtReport& report);

    Text set(const std::string& text, const std::string& font, double fontSize);
    Text set(const LabelNode& label);
    Text set(const InputField& field);

    Size measure(const LabelNode& label) override { return sizeOf(set(label)); }
    static Size sizeOf(const Text& text);

  private:
    const Pango::FontDescription& find(const std::string& font);

    std::filesystem::path resourceRoot_;
    ArtReport& report_;
    Glib::RefPtr<Pango::Context> context_;
    std::unordered_map<std::string, Pango::FontDescription> fonts_;
};

}  // namespace morvo
