#pragma once

#include <filesystem>
#include <string>

namespace morvo {

/// The text of a document below the root. Throws LayoutError where there is none, or where it can't
/// be read.
std::string readDocumentFile(const std::filesystem::path& root, const std::string& fileName);

}  // namespace morvo
