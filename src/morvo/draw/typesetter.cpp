/*
 * Turns strings and text nodes into Pango layouts and measures them. The overloads for labels and
 * input fields build on the one that takes a plain string, which gets its font from `find` and
 * then sets the size, so a font is cached once for all sizes. All layouts share the context that
 * the constructor prepares without a window. Lengths are multiplied by `Pango::SCALE` on the way
 * into Pango, and `sizeOf` divides them by it again.
 */
#include "morvo/draw/typesetter.h"

#include <cairomm/context.h>
#include <cairomm/fontoptions.h>
#include <cairomm/surface.h>
#include <fontconfig/fcfreetype.h>
#include <fontconfig/fontconfig.h>
#include <pango/pangocairo.h>
#include <pango/pangofc-fontmap.h>
#include <pangomm/init.h>

#include <memory>
#include <optional>
#include <utility>

#include "morvo/resources/files/quotes.h"
#include "morvo/resources/files/resource_file.h"

namespace morvo {
namespace {

/// Makes a font file usable and returns how to ask for it; nothing where it holds no font.
std::optional<Pango::FontDescription> loadFont(const std::filesystem::path& file) {
    const auto* path = reinterpret_cast<const FcChar8*>(file.c_str());
    int count = 0;
    // The query comes first, so a file without a readable font is never added to fontconfig. The
    // pattern belongs to the caller, hence the deleter.
    const std::unique_ptr<FcPattern, decltype(&FcPatternDestroy)> font(
        FcFreeTypeQuery(path, 0, nullptr, &count), FcPatternDestroy);
    if (!font || !FcConfigAppFontAddFile(nullptr, path)) return std::nullopt;
    // Pango keeps the fonts that it found for its first text.
    pango_fc_font_map_config_changed(PANGO_FC_FONT_MAP(pango_cairo_font_map_get_default()));
    // The description is newly allocated for us. The wrapper takes it over, while a copy would
    // leak the original.
    constexpr bool copy = false;
    return Pango::FontDescription(
        pango_fc_font_description_from_pattern(font.get(), /*include_size=*/false), copy);
}

}  // namespace

Typesetter::Typesetter(std::filesystem::path resourceRoot, ArtReport& report)
    : resourceRoot_(std::move(resourceRoot)), report_(report) {
    Pango::init();
    // Nothing is drawn on this one pixel. It only serves to get a Pango context from Cairo.
    const auto surface = Cairo::ImageSurface::create(Cairo::Surface::Format::A8, 1, 1);
    context_ = Pango::Layout::create(Cairo::Context::create(surface))->get_context();
    // Lines keep their breaks at every scale.
    Cairo::FontOptions options;
    // Hinted metrics round advances to whole pixels, so widths would not grow evenly with the
    // scale.
    options.set_hint_metrics(Cairo::FontOptions::HintMetrics::OFF);
    options.set_hint_style(Cairo::FontOptions::HintStyle::NONE);
    context_->set_cairo_font_options(options);
}

Typesetter::Text Typesetter::set(const std::string& text, const std::string& font,
                                 double fontSize) {
    // A copy, because the cached description must stay free of any text's size.
    Pango::FontDescription description = find(font);
    // An absolute size counts device units instead of points: 20 becomes 20480 Pango units.
    description.set_absolute_size(fontSize * Pango::SCALE);
    Text layout = Pango::Layout::create(context_);
    layout->set_font_description(description);
    layout->set_text(text);
    Pango::AttrList attributes;
    // Pango would otherwise show a hyphen where it breaks a line inside a word.
    Pango::Attribute noHyphens = Pango::Attribute::create_attr_insert_hyphens(false);
    attributes.insert(noHyphens);
    layout->set_attributes(attributes);
    return layout;
}

Typesetter::Text Typesetter::set(const LabelNode& label) {
    Text layout = set(label.text(), label.font(), label.fontSize());
    if (label.horizontalAlign == HorizontalAlign::centre) {
        layout->set_alignment(Pango::Alignment::CENTER);
    } else if (label.horizontalAlign == HorizontalAlign::right) {
        layout->set_alignment(Pango::Alignment::RIGHT);
    }
    // Without a width, lines end only at the line breaks in the text. With one, a word that is
    // wider than the label is broken between characters.
    if (!label.autoSize()) {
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

Size Typesetter::sizeOf(const Text& text) {
    int width = 0;
    int height = 0;
    text->get_size(width, height);
    return {static_cast<double>(width) / Pango::SCALE, static_cast<double>(height) / Pango::SCALE};
}

const Pango::FontDescription& Typesetter::find(const std::string& font) {
    // The fallback goes in before anything is loaded. A font that is missing or faulty therefore
    // keeps it, and later calls return at once without trying or reporting again. An empty name
    // means the fallback and is not reported.
    const auto [known, isNew] = fonts_.try_emplace(font, "WenQuanYi Micro Hei");
    if (!isNew || font.empty()) return known->second;
    if (!isResource(resourceRoot_, font)) {
        report_.missing.insert(inQuotes(font));
    } else if (auto loaded = loadFont(resourceRoot_ / font)) {
        known->second = *loaded;
    } else {
        report_.faults.insert(inQuotes(font) + " is no font");
    }
    return known->second;
}

}  // namespace morvo
