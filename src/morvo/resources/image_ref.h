#pragma once

// Names a picture. A node that shows the picture holds such a reference; the picture itself is
// loaded by whoever draws the node.

#include <memory>
#include <string>

namespace morvo {

enum class PictureSource { plainFile, sheetFrame };

/// Cheap to copy: all copies share one text. A default-made reference names no picture.
class ImageRef {
  public:
    ImageRef() = default;

    /// A frame of the sheet of its art folder. A game that gives a node such a picture registers
    /// the sheet first, as the layouts do. Throws std::invalid_argument for a path that lies in no
    /// art folder.
    static ImageRef sheetFrame(std::string picturePath);
    /// A picture file, loaded by its path from the resource root.
    static ImageRef plainFile(std::string picturePath);

    explicit operator bool() const { return picture_ != nullptr; }
    /// Empty where the reference names no picture.
    const std::string& picturePath() const { return picture().path; }
    PictureSource pictureSource() const { return picture().source; }
    /// The sheet that serves this frame; empty for a plain file.
    const std::string& sheetPath() const { return picture().sheetPath; }
    /// Whether the picture is a JPEG file.
    bool isJpeg() const;

  private:
    struct Picture {
        std::string path;
        PictureSource source = PictureSource::plainFile;
        std::string sheetPath;
    };

    explicit ImageRef(Picture picture);
    const Picture& picture() const;

    std::shared_ptr<const Picture> picture_;
};

}  // namespace morvo
