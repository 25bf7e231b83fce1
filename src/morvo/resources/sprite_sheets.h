#pragma once

#include <filesystem>
#include <string>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "morvo/resources/frame_cache.h"

namespace morvo {

/// Where a frame lies: a rectangle of a sheet's picture, from its top left corner.
struct SheetFrame {
    std::string sheetPicture;  // path from the resource root
    int x = 0;
    int y = 0;
    int width = 0;
    int height = 0;
};

/// The frame cache that comes with the screens, for art that lies in a folder. A sheet is a
/// property list, of which docs/documents.md shows one.
class SpriteSheets final : public FrameCache {
  public:
    explicit SpriteSheets(std::filesystem::path resourceRoot);

    /// Reads the sheet's file the first time; after that, costs one lookup.
    void registerSheet(const std::string& sheetPath) override;

    const std::filesystem::path& resourceRoot() const { return resourceRoot_; }

    /// Null where no registered sheet serves a frame of that path.
    const SheetFrame* find(const std::string& picturePath) const;

    /// What was wrong with sheets that exist but could not be read.
    const std::vector<std::string>& faults() const { return faults_; }

  private:
    void readSheet(const std::string& sheetPath);

    std::filesystem::path resourceRoot_;
    std::unordered_set<std::string> known_;
    std::string latest_;  // spares most look-ups, since a screen mostly stays with one sheet
    std::unordered_map<std::string, SheetFrame> frames_;
    std::vector<std::string> faults_;
};

}  // namespace morvo
