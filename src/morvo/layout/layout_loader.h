#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "morvo/layout/layout_module.h"
#include "morvo/resources/file_reader.h"

namespace morvo {

/// Below the resource root; every layout lies in a feature folder of it.
inline constexpr std::string_view layoutFolder = "morvo_res/lyt/";

/// The paths of all layouts, in order. `root` is the folder that holds `morvo_res`. Throws
/// ResourceError where the layouts can't be listed.
std::vector<std::string> findLayouts(const std::filesystem::path& root);

/// Finds the layouts by their paths, such as "morvo_res/lyt/bag/bag_win". Each is read once, when
/// it is first asked for. One thread at a time may use a loader.
class LayoutLoader {
  public:
    /// `root` is the folder that holds `morvo_res`.
    LayoutLoader(const std::filesystem::path& root, GameServices services);
    LayoutLoader(FileReader readFile, GameServices services);

    /// The module lives as long as the loader. Throws ResourceError where there is no such layout
    /// or its document has a fault.
    const LayoutModule& load(const std::string& path);

  private:
    FileReader readFile_;
    GameServices services_;
    std::unordered_map<std::string, LayoutModule> modules_;
};

}  // namespace morvo
