#pragma once

#include <set>
#include <string>

namespace morvo {

/// What a painter found wrong with the art of a resource root.
struct ArtReport {
    std::set<std::string> missing;  // pictures and fonts that were not found
    std::set<std::string> faults;   // what was wrong with others
};

}  // namespace morvo
