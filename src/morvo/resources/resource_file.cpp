/*
 * Refuses by its text an absolute path or one with a '..' part, even 'a/../b', before the file
 * system is asked.
 */
#include "morvo/resources/resource_file.h"

#include <algorithm>
#include <system_error>

namespace morvo {

bool isResource(const std::filesystem::path& root, std::string_view path) {
    const std::filesystem::path below(path);
    if (below.is_absolute() || std::find(below.begin(), below.end(), "..") != below.end()) {
        return false;
    }
    // With it, a failed query gives false and does not throw.
    std::error_code fault;
    return std::filesystem::is_regular_file(root / below, fault);
}

}  // namespace morvo
