#include "morvo/layout/layout_loader.h"

#include <algorithm>
#include <fstream>
#include <utility>

#include "morvo/layout/document_reader.h"
#include "morvo/layout/layout_error.h"
#include "morvo/layout/word.h"

namespace morvo {
namespace {

/// A feature folder and a layout name below the layout root. No other path is ever opened.
bool isLayoutPath(std::string_view path) {
    if (!path.starts_with(layoutFolder)) return false;
    path.remove_prefix(layoutFolder.size());
    const std::size_t slash = path.find('/');
    return slash != std::string_view::npos && isWord(path.substr(0, slash)) &&
           isWord(path.substr(slash + 1));
}

bool readFile(const std::filesystem::path& path, std::string& text) {
    std::ifstream file(path, std::ios::binary | std::ios::ate);
    if (!file || !std::filesystem::is_regular_file(path)) return false;
    text.resize(static_cast<std::size_t>(file.tellg()));
    file.seekg(0);
    return static_cast<bool>(file.read(text.data(), static_cast<std::streamsize>(text.size())));
}

}  // namespace

std::vector<std::string> findLayouts(const std::filesystem::path& root) {
    std::vector<std::string> paths;
    for (const auto& file : std::filesystem::recursive_directory_iterator(root / layoutFolder)) {
        if (file.path().extension() != ".xml") continue;
        paths.push_back(file.path().lexically_relative(root).replace_extension().string());
    }
    std::sort(paths.begin(), paths.end());
    return paths;
}

LayoutLoader::LayoutLoader(std::filesystem::path root, GameServices services)
    : root_(std::move(root)), services_(std::move(services)) {}

const LayoutModule& LayoutLoader::load(const std::string& path) {
    const auto known = modules_.find(path);
    if (known != modules_.end()) return known->second;

    if (!isLayoutPath(path)) {
        throw LayoutError("'" + path + "' names no layout, as " + std::string(layoutFolder) +
                          "<feature>/<name> does in letters, digits and '_'");
    }
    const std::string fileName = path + ".xml";
    std::string text;
    if (!readFile(root_ / fileName, text)) {
        throw LayoutError("there is no layout '" + path + "' in '" + root_.string() + "'");
    }
    return modules_.try_emplace(path, readDocument(text, fileName), services_).first->second;
}

}  // namespace morvo
