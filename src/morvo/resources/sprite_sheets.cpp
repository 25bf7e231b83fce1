/*
 * Reads sprite sheets on demand and gathers their frames in one map, by picture path. Registering
 * filters out repeats and paths that lead to no resource before a sheet is parsed; finding a frame
 * only looks into what has been gathered so far. A fault in a sheet is kept as a text, and a fault
 * in one frame costs only that frame.
 */
#include "morvo/resources/sprite_sheets.h"

#include <map>
#include <string_view>
#include <utility>

#include "morvo/resources/files/numbers.h"
#include "morvo/resources/files/quotes.h"
#include "morvo/resources/files/resource_file.h"
#include "morvo/resources/files/xml_document.h"
#include "morvo/resources/resource_error.h"

namespace morvo {
namespace {

/// The values of a property list's dictionary by their keys, which stand before them.
std::map<std::string_view, const XmlElement*> entriesOf(const XmlElement& dictionary) {
    // The entries point into the dictionary, so they must not outlive its document. Of two equal
    // keys the first counts.
    std::map<std::string_view, const XmlElement*> entries;
    for (std::size_t index = 1; index < dictionary.children.size(); ++index) {
        const XmlElement& key = dictionary.children[index - 1];
        if (key.name == "key") entries.emplace(key.text, &dictionary.children[index]);
    }
    return entries;
}

}  // namespace

SpriteSheets::SpriteSheets(std::filesystem::path resourceRoot)
    : resourceRoot_(std::move(resourceRoot)) {}

void SpriteSheets::registerSheet(const std::string& sheetPath) {
    if (sheetPath == latest_) return;
    latest_ = sheetPath;
    // The path is noted before the file is looked for, so a missing or faulty sheet is not tried
    // again either. A missing one leaves no fault.
    if (!known_.insert(sheetPath).second || !isResource(resourceRoot_, sheetPath)) return;
    try {
        readSheet(sheetPath);
    } catch (const ResourceError& fault) {
        faults_.push_back(fault.what());
    }
}

const SheetFrame* SpriteSheets::find(const std::string& picturePath) const {
    const auto frame = frames_.find(picturePath);
    return frame == frames_.end() ? nullptr : &frame->second;
}

void SpriteSheets::readSheet(const std::string& sheetPath) {
    const XmlDocument document(readResource(readerOf(resourceRoot_), sheetPath), sheetPath);
    const XmlElement& list = document.top();
    // The dictionary is the first child of the top element. An empty top element yields no entries
    // and ends in the failure below.
    const auto sheet = entriesOf(list.children.empty() ? list : list.children.front());
    const auto picture = sheet.find("picture");
    const auto frames = sheet.find("frames");
    if (picture == sheet.end() || frames == sheet.end() ||
        picture->second->text.find('/') != std::string::npos) {
        document.fail(
            list.offset,
            "a sheet needs its 'frames' and its 'picture', a file beside it such as '0.png'");
    }
    // Keeps the slash: 'morvo_res/ui/shop/0.plist' and '0.png' make 'morvo_res/ui/shop/0.png'.
    const std::string folder = sheetPath.substr(0, sheetPath.rfind('/') + 1);
    for (const auto& [path, rectangle] : entriesOf(*frames->second)) {
        SheetFrame frame{folder + picture->second->text};
        if (!readNumbers(rectangle->text, frame.x, frame.y, frame.width, frame.height) ||
            frame.x < 0 || frame.y < 0 || frame.width <= 0 || frame.height <= 0) {
            faults_.push_back(document.describe(
                rectangle->offset,
                "the frame " + inQuotes(path) + " needs a rectangle, such as '0 0 90 46'"));
            continue;
        }
        // Where two sheets name the same frame, the one registered later wins.
        frames_.insert_or_assign(std::string(path), std::move(frame));
    }
}

}  // namespace morvo
