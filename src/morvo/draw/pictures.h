#pragma once

#include <cairomm/surface.h>

#include <set>
#include <string>
#include <unordered_map>

#include "morvo/resources/image_ref.h"
#include "morvo/resources/sprite_sheets.h"

namespace morvo {

/// A picture in memory: a whole file or one frame of a sheet. Empty where the picture is missing.
struct Picture {
    Cairo::RefPtr<Cairo::Surface> surface;
    double width = 0;
    double height = 0;

    explicit operator bool() const { return surface != nullptr; }
};

/// The pictures of the resource root in which the sheets lie. Each file is loaded once.
class Pictures {
  public:
    explicit Pictures(SpriteSheets& sheets) : sheets_(sheets) {}

    Picture find(const ImageRef& reference);
    Picture findFile(const std::string& path);

    /// What was wrong with files and frames that exist but hold no picture.
    const std::set<std::string>& faults() const { return faults_; }
    /// The pictures that were not found.
    const std::set<std::string>& missing() const { return missing_; }

  private:
    bool isFrame(const std::string& path);
    std::string explainMissing(const ImageRef& frame) const;

    SpriteSheets& sheets_;
    std::unordered_map<std::string, Picture> files_;
    std::set<std::string> faults_;
    std::set<std::string> missing_;
};

}  // namespace morvo
