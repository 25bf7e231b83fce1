#pragma once

#include <filesystem>
#include <string_view>

namespace morvo {

/// Whether a path leads to a regular file below the resource root. Documents name pictures and
/// fonts by such paths; any other, such as one that leaves the root or names a device, is never
/// opened. Links that lie there are followed: whoever made them meant it.
bool isResource(const std::filesystem::path& root, std::string_view path);

}  // namespace morvo
