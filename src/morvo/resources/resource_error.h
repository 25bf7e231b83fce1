#pragma once

#include <stdexcept>

namespace morvo {

/// Why a layout, a string table or a sprite sheet could not be read: names the file, the line and
/// what is wrong there.
class ResourceError : public std::runtime_error {
  public:
    using std::runtime_error::runtime_error;
};

}  // namespace morvo
