/*
 * Reads files below a resource root and decides which paths count as lying below it. `readerOf`
 * binds a folder to `readFrom`, which throws its own, more exact messages; `readResource` works
 * with any reader and turns an empty answer into an error.
 */
#include "morvo/resources/files/resource_file.h"

#include <cerrno>
#include <fstream>
#include <sstream>
#include <system_error>
#include <utility>

#include "morvo/resources/files/quotes.h"
#include "morvo/resources/resource_error.h"

namespace morvo {
namespace {

std::string readFrom(const std::filesystem::path& root, const std::string& path) {
    std::error_code fault;
    const std::filesystem::file_status status = std::filesystem::status(root / path, fault);
    // Comes before the test of `fault`, which may be set for a missing file too.
    if (status.type() == std::filesystem::file_type::not_found) {
        throw ResourceError("there is no " + path + " in " + inQuotes(root.string()));
    }
    if (fault) throw ResourceError(path + " can't be read: " + fault.message());
    if (!std::filesystem::is_regular_file(status)) {
        throw ResourceError(path + " can't be read: it is no regular file");
    }
    std::ifstream file(root / path, std::ios::binary);
    if (!file) {
        throw ResourceError(path + " can't be read: " + std::generic_category().message(errno));
    }
    // An empty file gives an empty text: only the stream's fail bit is set, and nothing here asks
    // for it.
    std::ostringstream text;
    text << file.rdbuf();
    return std::move(text).str();
}

}  // namespace

bool isResourcePath(std::string_view path) {
    const bool isAbsolute = path.starts_with('/');
    const bool isForWindows = path.find_first_of(":\\") != path.npos;
    // The added slashes let one search find '..' at either end: "a/.." becomes "/a/../" and is
    // refused, while "a..b" passes.
    const bool goesUp = ('/' + std::string(path) + '/').find("/../") != std::string::npos;
    return !path.empty() && !isAbsolute && !isForWindows && !goesUp;
}

bool isResource(const std::filesystem::path& root, std::string_view path) {
    std::error_code fault;
    // With `fault` given, a file system error counts as false instead of throwing.
    return isResourcePath(path) && std::filesystem::is_regular_file(root / path, fault);
}

FileReader readerOf(std::filesystem::path root) {
    return [root = std::move(root)](const std::string& path) { return readFrom(root, path); };
}

std::string readResource(const FileReader& readFile, const std::string& path) {
    std::optional<std::string> text = readFile(path);
    if (!text) throw ResourceError("there is no " + path);
    return *std::move(text);
}

}  // namespace morvo
