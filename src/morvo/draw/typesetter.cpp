#include "morvo/draw/typesetter.h"

#include <cairomm/context.h>
#include <cairomm/fontoptions.h>
#include <cairomm/surface.h>
#include <fontconfig/fcfreetype.h>
#include <fontconfig/fontconfig.h>
#include <pangomm/fontdescription.h>
#include <pangomm/init.h>

#include <utility>

namespace morvo {
namespace {

const std::string fallbackFamily = "WenQuanYi Micro Hei";

/// Makes a font file usable and returns the name of its family, or the fallback's.
std::string loadFamily(const std::filesystem::path& file) {
    const auto* path = reinterpret_cast<const FcChar8*>(file.c_str());
    int count = 0;
    FcPattern* pattern = FcFreeTypeQuery(path, 0, nullptr, &count);
    if (!pattern) return fallbackFamily;
    std::string family = fallbackFamily;
    FcChar8* name = nullptr;
    if (FcPatternGetString(pattern, FC_FAMILY, 0, &name) == FcResultMatch &&
        FcConfigAppFontAddFile(nullptr, path)) {
        family = reinterpret_cast<const char*>(name);
    }
    FcPatternDestroy(pattern);
    return family;
}

}  // namespace

Typesetter::Typesetter(std::filesystem::path resourceRoot)
    : resourceRoot_(std::move(resourceRoot)) {
    Pango::init();
    const auto surface = Cairo::ImageSurface::create(Cairo::Surface::Format::A8, 1, 1);
    context_ = Pango::Layout::create(Cairo::Context::create(surface))->get_context();
    // Lines keep their breaks at every scale.
    Cairo::FontOptions options;
    options.set_hint_metrics(Cairo::FontOptions::HintMetrics::OFF);
    options.set_hint_style(Cairo::FontOptions::HintStyle::NONE);
    context_->set_cairo_font_options(options);
}

Typesetter::Text Typesetter::set(const std::string& text, const std::string& font,
                                 double fontSize) {
    Pango::FontDescription description;
    description.set_family(familyOf(font));
    description.set_absolute_size(fontSize * Pango::SCALE);
    Text layout = Pango::Layout::create(context_);
    layout->set_font_description(description);
    layout->set_text(text);
    return layout;
}

Typesetter::Text Typesetter::set(const LabelNode& label) {
    Text layout = set(label.text, label.font, label.fontSize);
    if (label.horizontalAlign == HorizontalAlign::centre) {
        layout->set_alignment(Pango::Alignment::CENTER);
    } else if (label.horizontalAlign == HorizontalAlign::right) {
        layout->set_alignment(Pango::Alignment::RIGHT);
    }
    if (!label.autoSize) {
        layout->set_width(static_cast<int>(label.size().width * Pango::SCALE));
        layout->set_wrap(Pango::WrapMode::WORD_CHAR);
    }
    return layout;
}

Typesetter::Text Typesetter::set(const InputField& field) {
    Text layout =
        set(field.text.empty() ? field.placeholder : field.text, field.font, field.fontSize);
    layout->set_width(static_cast<int>(field.size().width * Pango::SCALE));
    layout->set_wrap(Pango::WrapMode::CHAR);
    return layout;
}

Size Typesetter::measure(const Text& text) {
    int width = 0;
    int height = 0;
    text->get_size(width, height);
    return {static_cast<double>(width) / Pango::SCALE, static_cast<double>(height) / Pango::SCALE};
}

const std::string& Typesetter::familyOf(const std::string& font) {
    const auto [family, isNew] = families_.try_emplace(font, fallbackFamily);
    if (isNew && !font.empty()) family->second = loadFamily(resourceRoot_ / font);
    return family->second;
}

}  // namespace morvo
