#pragma once

#include <cairomm/surface.h>

#include <string>
#include <unordered_map>

#include "morvo/draw/art_report.h"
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
    Pictures(SpriteSheets& sheets, ArtReport& report) : sheets_(sheets), report_(report) {}

    Picture find(const ImageRef& reference);
    Picture findFile(const std::string& path);

  private:
    bool isFrame(const std::string& path);
    std::string explainMissing(const ImageRef& frame) const;

    SpriteSheets& sheets_;
    ArtReport& report_;
    std::unordered_map<std::string, Picture> files_;
};

}  // namespace morvo
