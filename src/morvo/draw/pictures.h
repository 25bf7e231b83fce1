#pragma once

#include <cairomm/surface.h>

#include <filesystem>
#include <string>
#include <unordered_map>
#include <vector>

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

/// The pictures of the resource root. Each file is loaded once.
class Pictures {
  public:
    Pictures(std::filesystem::path resourceRoot, SpriteSheets& sheets);

    Picture find(const ImageRef& reference);
    Picture findFile(const std::string& path);

    /// What was wrong with files that exist but hold no picture.
    const std::vector<std::string>& faults() const { return faults_; }

  private:
    Picture findFrame(const ImageRef& reference);

    std::filesystem::path resourceRoot_;
    SpriteSheets& sheets_;
    std::unordered_map<std::string, Picture> files_;
    std::vector<std::string> faults_;
};

}  // namespace morvo
