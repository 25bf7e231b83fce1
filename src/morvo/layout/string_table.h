#pragma once

#include <filesystem>
#include <string>
#include <unordered_map>
#include <utility>

#include "morvo/resources/file_reader.h"

namespace morvo {

/// A numbered table of texts: `VekString1` holds button titles, `VekString2` label texts. The game
/// fills both before it builds the first screen that names one of their entries. Open screens keep
/// their texts: after a change of language they are created anew. Most texts stand in the documents
/// themselves; those of another language need a loader of their own.
class StringTable {
  public:
    explicit StringTable(std::string name) : name_(std::move(name)) {}

    bool contains(int number) const { return entries_.contains(number); }
    void set(int number, std::string text) { entries_[number] = std::move(text); }

    /// A missing entry gives a text that says which one is missing, such as "VekString2[191]".
    std::string text(int number) const {
        const auto entry = entries_.find(number);
        if (entry != entries_.end()) return entry->second;
        return name_ + '[' + std::to_string(number) + ']';
    }

  private:
    std::string name_;
    std::unordered_map<int, std::string> entries_;
};

/// Reads a table of texts that comes with the screens, "VekString1" or "VekString2", for a game
/// that has none of its own. `root` is the folder that holds `morvo_res`. Throws ResourceError
/// where the table is missing or has a fault.
StringTable loadStringTable(const std::filesystem::path& root, const std::string& name);
StringTable loadStringTable(const FileReader& readFile, const std::string& name);

}  // namespace morvo
