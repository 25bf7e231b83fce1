#include "morvo/draw/pictures.h"

#include <turbojpeg.h>

#include <fstream>
#include <iterator>
#include <memory>
#include <stdexcept>
#include <utility>

#include "morvo/resources/resource_file.h"

namespace morvo {
namespace {

Cairo::RefPtr<Cairo::ImageSurface> decodeJpeg(const std::vector<unsigned char>& bytes) {
    const std::unique_ptr<void, int (*)(tjhandle)> decoder(tjInitDecompress(), tjDestroy);
    const auto check = [&](int result) {
        if (result == 0 || tjGetErrorCode(decoder.get()) == TJERR_WARNING) return;
        throw std::runtime_error(tjGetErrorStr2(decoder.get()));
    };
    int width = 0;
    int height = 0;
    int sampling = 0;
    int colorspace = 0;
    check(tjDecompressHeader3(decoder.get(), bytes.data(), bytes.size(), &width, &height, &sampling,
                              &colorspace));
    auto surface = Cairo::ImageSurface::create(Cairo::Surface::Format::RGB24, width, height);
    check(tjDecompress2(decoder.get(), bytes.data(), bytes.size(), surface->get_data(), width,
                        surface->get_stride(), height, TJPF_BGRX, 0));
    surface->mark_dirty();
    return surface;
}

Picture load(const std::filesystem::path& path) {
    std::ifstream file(path, std::ios::binary);
    const std::vector<unsigned char> bytes{std::istreambuf_iterator<char>(file), {}};
    const bool isJpeg = bytes.size() > 1 && bytes[0] == 0xFF && bytes[1] == 0xD8;
    const auto surface =
        isJpeg ? decodeJpeg(bytes) : Cairo::ImageSurface::create_from_png(path.string());
    return {surface, static_cast<double>(surface->get_width()),
            static_cast<double>(surface->get_height())};
}

}  // namespace

Picture Pictures::find(const ImageRef& reference) {
    if (reference.pictureSource() == PictureSource::sheetFrame) return findFrame(reference);
    return findFile(reference.picturePath());
}

Picture Pictures::findFile(const std::string& path) {
    const auto [place, isNew] = files_.try_emplace(path);
    if (!isNew || !isResource(sheets_.resourceRoot(), path)) return place->second;
    try {
        place->second = load(sheets_.resourceRoot() / path);
    } catch (const std::exception& reason) {
        faults_.insert(path + " is no picture: " + reason.what());
    }
    return place->second;
}

Picture Pictures::findFrame(const ImageRef& reference) {
    // A picture that was set after the screen was built may be the first of its sheet.
    sheets_.registerSheet(reference.sheetPath());
    const SheetFrame* frame = sheets_.find(reference.picturePath());
    if (!frame) return {};
    const Picture sheet = findFile(frame->sheetPicture);
    if (!sheet) return {};
    const double width = frame->width;
    const double height = frame->height;
    if (frame->x + width > sheet.width || frame->y + height > sheet.height) {
        faults_.insert(reference.picturePath() + " lies outside of " + frame->sheetPicture);
        return {};
    }
    return {Cairo::Surface::create(sheet.surface, frame->x, frame->y, width, height), width,
            height};
}

}  // namespace morvo
