#pragma once

#include <filesystem>
#include <string>

#include "morvo/resources/string_table.h"

namespace morvo {

/// Reads a table of texts that comes with the screens, "VekString1" or "VekString2", for a game
/// that has none of its own. `root` is the folder that holds `morvo_res`. Throws ResourceError
/// where the table is missing or has a fault.
StringTable loadStringTable(const std::filesystem::path& root, const std::string& name);

}  // namespace morvo
