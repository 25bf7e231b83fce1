#pragma once

#include <filesystem>
#include <string>
#include <string_view>

#include "morvo/resources/file_reader.h"

namespace morvo {

/// Whether a path, counted from the resource root, stays below it. Documents name pictures and
/// fonts by such paths; no other is ever opened.
bool isResourcePath(std::string_view path);

/// Whether such a path leads to a regular file. Links are followed: whoever made them meant it.
bool isResource(const std::filesystem::path& root, std::string_view path);

/// Reads the files of a folder. Throws ResourceError for one that isn't there or can't be read.
FileReader readerOf(std::filesystem::path root);

/// The bytes of a file. Throws ResourceError where there is none.
std::string readResource(const FileReader& readFile, const std::string& path);

}  // namespace morvo
