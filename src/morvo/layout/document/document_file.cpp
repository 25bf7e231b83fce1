/*
 * Reads a whole layout document into a string, and throws a `LayoutError` that names the file when
 * it is absent, is no regular file or can't be opened.
 */
#include "morvo/layout/document/document_file.h"

#include <cerrno>
#include <fstream>
#include <iterator>
#include <system_error>

#include "morvo/layout/layout_error.h"

namespace morvo {

std::string readDocumentFile(const std::filesystem::path& root, const std::string& fileName) {
    std::error_code fault;
    const std::filesystem::file_status status = std::filesystem::status(root / fileName, fault);
    // Tested before `fault`, which may be set for an absent file too and would give the vaguer
    // message.
    if (status.type() == std::filesystem::file_type::not_found) {
        throw LayoutError("there is no " + fileName + " in '" + root.string() + "'");
    }
    if (fault) throw LayoutError(fileName + " can't be read: " + fault.message());
    // A directory can be opened as a stream on some platforms and would then pass for an empty
    // document.
    if (!std::filesystem::is_regular_file(status)) {
        throw LayoutError(fileName + " can't be read: it is no regular file");
    }

    std::ifstream file(root / fileName, std::ios::binary);
    if (!file) {
        throw LayoutError(fileName + " can't be read: " + std::generic_category().message(errno));
    }
    // Binary mode keeps the bytes as they are in the file. An empty file gives an empty string,
    // not an error.
    return {std::istreambuf_iterator<char>(file), {}};
}

}  // namespace morvo
