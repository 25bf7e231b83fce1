#include "morvo/resources/sprite_sheets.h"

#include <pugixml.hpp>
#include <sstream>
#include <string_view>
#include <utility>

#include "morvo/resources/resource_file.h"

namespace morvo {
namespace {

/// The value that stands behind a key of a property list's dictionary.
pugi::xml_node valueOf(pugi::xml_node dictionary, std::string_view key) {
    for (const pugi::xml_node entry : dictionary.children("key")) {
        if (entry.text().get() == key) return entry.next_sibling();
    }
    return {};
}

bool readRectangle(const char* text, SheetFrame& frame) {
    std::istringstream numbers(text);
    numbers >> frame.x >> frame.y >> frame.width >> frame.height;
    return numbers && (numbers >> std::ws).eof() && frame.x >= 0 && frame.y >= 0 &&
           frame.width > 0 && frame.height > 0;
}

}  // namespace

SpriteSheets::SpriteSheets(std::filesystem::path resourceRoot)
    : resourceRoot_(std::move(resourceRoot)) {}

void SpriteSheets::registerSheet(const std::string& sheetPath) {
    if (sheetPath == latest_) return;
    latest_ = sheetPath;
    if (known_.insert(sheetPath).second) readSheet(sheetPath);
}

const SheetFrame* SpriteSheets::find(const std::string& picturePath) const {
    const auto frame = frames_.find(picturePath);
    return frame == frames_.end() ? nullptr : &frame->second;
}

void SpriteSheets::readSheet(const std::string& sheetPath) {
    if (!isResource(resourceRoot_, sheetPath)) return;
    pugi::xml_document document;
    const pugi::xml_parse_result result = document.load_file((resourceRoot_ / sheetPath).c_str());
    if (!result) {
        faults_.push_back(sheetPath + " is no property list: " + result.description());
        return;
    }
    const pugi::xml_node top = document.child("plist").child("dict");
    const std::string picture = valueOf(top, "picture").text().get();
    if (picture.empty() || picture.find('/') != std::string::npos) {
        faults_.push_back(sheetPath + " names no 'picture' beside it");
        return;
    }
    const std::string folder = sheetPath.substr(0, sheetPath.rfind('/') + 1);
    for (const pugi::xml_node key : valueOf(top, "frames").children("key")) {
        SheetFrame frame{.sheetPicture = folder + picture};
        if (!readRectangle(key.next_sibling().text().get(), frame)) {
            faults_.push_back(sheetPath + ": the frame '" + key.text().get() +
                              "' needs a rectangle, such as '0 0 90 46'");
            continue;
        }
        frames_.insert_or_assign(key.text().get(), std::move(frame));
    }
}

}  // namespace morvo
