/*
 * Turns the picture references of nodes into Cairo surfaces. Pictures::find sends a plain file
 * straight to findFile; a frame is looked up in the sprite sheets and cut out of its sheet's
 * picture, which comes from findFile as well. findFile keeps what it found for each path, failures
 * included, so a file is decoded and reported once. Art that is missing or broken ends as an empty
 * Picture and a line in the report.
 */
#include "morvo/draw/pictures.h"

#include <turbojpeg.h>

#include <memory>
#include <stdexcept>
#include <string_view>

#include "morvo/resources/files/quotes.h"
#include "morvo/resources/files/resource_file.h"

namespace morvo {
namespace {

Cairo::RefPtr<Cairo::ImageSurface> decodeJpeg(const std::string& file) {
    const auto* const bytes = reinterpret_cast<const unsigned char*>(file.data());
    // The decoder is destroyed on every way out, also when check throws.
    const std::unique_ptr<void, int (*)(tjhandle)> decoder(tjInitDecompress(), tjDestroy);
    const auto check = [&](int result) {
        // After a warning the picture is still usable, as with a file that is cut short, so only
        // real errors count.
        if (result == 0 || tjGetErrorCode(decoder.get()) == TJERR_WARNING) return;
        throw std::runtime_error(tjGetErrorStr2(decoder.get()));
    };
    int width = 0;
    int height = 0;
    int sampling = 0;
    int colorspace = 0;
    check(tjDecompressHeader3(decoder.get(), bytes, file.size(), &width, &height, &sampling,
                              &colorspace));
    if (colorspace == TJCS_CMYK || colorspace == TJCS_YCCK) {
        throw std::runtime_error("its colours are CMYK; it must be saved as RGB");
    }
    auto surface = Cairo::ImageSurface::create(Cairo::Surface::Format::RGB24, width, height);
    // Cairo keeps an RGB24 pixel in a 32-bit word, which on a little-endian machine lies in memory
    // as blue, green, red and an unused byte. The stride is passed because it is Cairo that sets
    // the length of a row.
    check(tjDecompress2(decoder.get(), bytes, file.size(), surface->get_data(), width,
                        surface->get_stride(), height, TJPF_BGRX, 0));
    // Cairo must be told that its pixels were written from outside, or it may go on using what it
    // had cached.
    surface->mark_dirty();
    return surface;
}

Picture load(const std::filesystem::path& root, const std::string& path) {
    const std::string file = readResource(readerOf(root), path);
    Cairo::RefPtr<Cairo::ImageSurface> surface;
    // The first bytes decide, not the file's extension.
    if (file.starts_with("\xFF\xD8")) {
        surface = decodeJpeg(file);
    } else if (file.starts_with("\x89PNG")) {
        // Cairo opens the file itself here; the text read above served for its signature.
        surface = Cairo::ImageSurface::create_from_png((root / path).string());
    } else {
        throw std::runtime_error("it is neither a PNG nor a JPEG file");
    }
    return {surface, static_cast<double>(surface->get_width()),
            static_cast<double>(surface->get_height())};
}

}  // namespace

Picture Pictures::findFile(const std::string& path) {
    // The empty picture is entered before anything can fail. A later call for a missing or broken
    // file gets it back at once, with no second try.
    const auto [file, isNew] = files_.try_emplace(path);
    Picture& picture = file->second;
    if (!isNew) return picture;
    if (!isResource(sheets_.resourceRoot(), path)) {
        report_.missing.insert(isFrame(path)
                                   ? "file " + inQuotes(path) +
                                         ", only a frame, which is written without 'file:'"
                                   : inQuotes(path));
        return picture;
    }
    try {
        picture = load(sheets_.resourceRoot(), path);
    } catch (const std::exception& reason) {
        report_.faults.insert(inQuotes(path) + " is no picture: " + reason.what());
    }
    return picture;
}

bool Pictures::isFrame(const std::string& path) {
    try {
        // Registers the sheet as a side effect, since its frames can't be found before that.
        sheets_.registerSheet(ImageRef::sheetFrame(path).sheetPath());
        return sheets_.find(path);
    } catch (const std::invalid_argument&) {  // it lies in no art folder
        return false;
    }
}

std::string Pictures::explainMissing(const ImageRef& frame) const {
    const std::string path = inQuotes(frame.picturePath());
    const std::string sheet = inQuotes(frame.sheetPath());
    // Asked first, because a file of just this name means that the reference was written the wrong
    // way, whether there is a sheet or not.
    if (isResource(sheets_.resourceRoot(), frame.picturePath())) {
        return "frame " + path + ", only a file, which is written with 'file:' before it";
    }
    const bool hasSheet = isResource(sheets_.resourceRoot(), frame.sheetPath());
    return hasSheet ? path + ", a frame of " + sheet : sheet + ", the sheet of " + path;
}

Picture Pictures::find(const ImageRef& reference) {
    const std::string& path = reference.picturePath();
    if (reference.pictureSource() == PictureSource::plainFile) return findFile(path);
    // A picture that was set after the screen was built may be the first of its sheet.
    sheets_.registerSheet(reference.sheetPath());
    const SheetFrame* frame = sheets_.find(path);
    if (!frame) {
        report_.missing.insert(explainMissing(reference));
        return {};
    }
    const Picture sheet = findFile(frame->sheetPicture);
    // findFile has reported the sheet already.
    if (!sheet) return {};
    const double width = frame->width;
    const double height = frame->height;
    // In a sheet 256 wide, a frame of 64 that begins at 200 would end at 264 and is a fault.
    if (frame->x + width > sheet.width || frame->y + height > sheet.height) {
        report_.faults.insert(inQuotes(path) + " lies outside of " + inQuotes(frame->sheetPicture));
        return {};
    }
    // The frame is a window onto the sheet's surface; no pixels are copied.
    return {Cairo::Surface::create(sheet.surface, frame->x, frame->y, width, height), width,
            height};
}

}  // namespace morvo
