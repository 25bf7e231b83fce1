/*
 * Makes references to pictures. Each holds a path, its source and, for a sheet's frame, the path
 * of the sheet, which is worked out once, when the reference is made. Copies share that one
 * constant record, and a null record stands for no picture.
 */
#include "morvo/resources/image_ref.h"

#include <algorithm>
#include <cctype>
#include <stdexcept>
#include <string_view>
#include <utility>

namespace morvo {
namespace {

/// A sheet lies at the top of its art folder and serves the folders below it too. Returns an empty
/// text where there is no art folder.
std::string sheetPathOf(std::string_view picturePath) {
    // The search for '/' starts behind the prefix: 'morvo_res/ui/shop/small/a.png' gives
    // 'morvo_res/ui/shop/0.plist', while 'morvo_res/ui/a.png' gives an empty text.
    for (std::string_view artFolders : {"morvo_res/ui/", "morvo_res/icon/"}) {
        if (!picturePath.starts_with(artFolders)) continue;
        const std::size_t end = picturePath.find('/', artFolders.size());
        if (end == std::string_view::npos || end == artFolders.size()) break;
        return std::string(picturePath.substr(0, end)) + "/0.plist";
    }
    return {};
}

}  // namespace

ImageRef::ImageRef(Picture picture)
    : picture_(std::make_shared<const Picture>(std::move(picture))) {}

const ImageRef::Picture& ImageRef::picture() const {
    // Lets the accessors return references to texts even where there is no picture.
    static const Picture none;
    return picture_ ? *picture_ : none;
}

bool ImageRef::isJpeg() const {
    // Without a dot, npos + 1 wraps to 0 and the whole path is compared.
    std::string ending = picturePath().substr(picturePath().rfind('.') + 1);
    std::transform(ending.begin(), ending.end(), ending.begin(),
                   [](unsigned char letter) { return static_cast<char>(std::tolower(letter)); });
    return ending == "jpg" || ending == "jpeg";
}

ImageRef ImageRef::sheetFrame(std::string picturePath) {
    // Worked out before the path is moved away below.
    std::string sheetPath = sheetPathOf(picturePath);
    if (sheetPath.empty()) {
        throw std::invalid_argument("'" + picturePath +
                                    "' lies in no art folder, so no sheet can serve it");
    }
    return ImageRef({std::move(picturePath), PictureSource::sheetFrame, std::move(sheetPath)});
}

ImageRef ImageRef::plainFile(std::string picturePath) {
    return ImageRef({std::move(picturePath), PictureSource::plainFile, {}});
}

}  // namespace morvo
