#pragma once

#include <stdexcept>

namespace morvo {

/// Why a layout could not be loaded: names the file, the line and what is wrong there.
class LayoutError : public std::runtime_error {
  public:
    using std::runtime_error::runtime_error;
};

}  // namespace morvo
