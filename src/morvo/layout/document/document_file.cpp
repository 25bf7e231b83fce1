#include "morvo/layout/document/document_file.h"

#include <cerrno>
#include <fstream>
#include <system_error>

#include "morvo/layout/layout_error.h"

namespace morvo {

std::string readDocumentFile(const std::filesystem::path& root, const std::string& fileName) {
    std::error_code fault;
    const std::filesystem::file_status status = std::filesystem::status(root / fileName, fault);
    if (status.type() == std::filesystem::file_type::not_found) {
        throw LayoutError("there is no " + fileName + " in '" + root.string() + "'");
    }
    if (fault) throw LayoutError(fileName + " can't be read: " + fault.message());
    if (!std::filesystem::is_regular_file(status)) {
        throw LayoutError(fileName + " can't be read: it is no regular file");
    }

    std::string text;
    std::ifstream file(root / fileName, std::ios::binary | std::ios::ate);
    if (file) {
        text.resize(static_cast<std::size_t>(file.tellg()));
        file.seekg(0);
        file.read(text.data(), static_cast<std::streamsize>(text.size()));
    }
    if (!file) {
        throw LayoutError(fileName + " can't be read: " + std::generic_category().message(errno));
    }
    return text;
}

}  // namespace morvo
