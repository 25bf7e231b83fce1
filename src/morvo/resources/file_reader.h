#pragma once

#include <functional>
#include <optional>
#include <string>

namespace morvo {

/// A game's own way to read the files that come with the screens, for where no file path leads to
/// them, as inside a phone's package. Gives the text of a file from a path such as
/// "morvo_res/lyt/bag/bag_win.xml", or none where there is no such file.
using FileReader = std::function<std::optional<std::string>(const std::string& path)>;

}  // namespace morvo
