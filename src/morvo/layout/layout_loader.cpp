/*
 * Finds the layouts below a root and loads them by path. A new path has to pass isLayoutPath
 * before its file is read. The document is then worked out into a LayoutPlan, and the module made
 * from it is kept in modules_, where later requests for the same path find it.
 */
#include "morvo/layout/layout_loader.h"

#include <algorithm>
#include <utility>

#include "morvo/layout/document/attribute_values.h"
#include "morvo/layout/document/document_reader.h"
#include "morvo/resources/files/resource_file.h"
#include "morvo/resources/resource_error.h"

namespace morvo {
namespace {

/// A feature folder and a layout name below the layout root. No other path is ever opened.
bool isLayoutPath(std::string_view path) {
    // Behind the prefix, 'shop/main' passes. 'shop/sub/main' doesn't, because what follows the
    // first slash must be one word, which rules out further slashes and dots.
    if (!path.starts_with(layoutFolder)) return false;
    path.remove_prefix(layoutFolder.size());
    const std::size_t slash = path.find('/');
    return slash != std::string_view::npos && isWord(path.substr(0, slash)) &&
           isWord(path.substr(slash + 1));
}

}  // namespace

std::vector<std::string> findLayouts(const std::filesystem::path& root) {
    std::vector<std::string> paths;
    try {
        for (const auto& file :
             std::filesystem::recursive_directory_iterator(root / layoutFolder)) {
            std::filesystem::path path = file.path().lexically_relative(root);
            if (path.extension() != ".xml" || !isResource(root, path.string())) continue;
            // generic_string writes '/' on every platform, which is the separator that
            // isLayoutPath looks for.
            std::string layout = path.replace_extension().generic_string();
            if (isLayoutPath(layout)) paths.push_back(std::move(layout));
        }
    } catch (const std::filesystem::filesystem_error& fault) {
        throw ResourceError("the layouts in '" + (root / layoutFolder).string() +
                            "' can't be listed: " + fault.code().message());
    }
    // A directory is listed in no fixed order, so sorting is what makes the result the same on
    // each run.
    std::sort(paths.begin(), paths.end());
    return paths;
}

LayoutLoader::LayoutLoader(const std::filesystem::path& root, GameServices services)
    : LayoutLoader(readerOf(root), std::move(services)) {}

LayoutLoader::LayoutLoader(FileReader readFile, GameServices services)
    : readFile_(std::move(readFile)), services_(std::move(services)) {}

const LayoutModule& LayoutLoader::load(const std::string& path) {
    const auto known = modules_.find(path);
    if (known != modules_.end()) return known->second;

    if (!isLayoutPath(path)) {
        throw ResourceError("'" + path + "' names no layout, as " + std::string(layoutFolder) +
                            "<feature>/<name> does in letters, digits and '_'");
    }
    const std::string fileName = path + ".xml";
    LayoutPlan plan =
        readDocument(readResource(readFile_, fileName), fileName, services_.textMeasurer);
    // Reached only when the document was read without a fault, so a failed load leaves no entry
    // and the next call tries again. services_ is passed on without a move, because later modules
    // need it too.
    return modules_.try_emplace(path, std::move(plan), services_).first->second;
}

}  // namespace morvo
