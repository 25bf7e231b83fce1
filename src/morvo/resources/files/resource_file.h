#pragma once

#include <filesystem>
#include <string>
#include <string_view>

namespace morvo {

/// Whether a path, counted from the resource root, stays below it. Documents name pictures and
/// fonts by such paths; no other is ever opened.
bool isResourcePath(std::string_view path);

/// Whether such a path leads to a regular file. Links are followed: whoever made them meant it.
bool isResource(const std::filesystem::path& root, std::string_view path);

/// The bytes of a file. Throws ResourceError where there is none, or where it can't be read.
std::string readResource(const std::filesystem::path& root, const std::string& path);

}  // namespace morvo
