#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

/// What the command line asks for.
struct Options {
    std::string screen;  // such as "bag/bag_win"; empty: a list of all screens
    std::filesystem::path output;
    double scale = 1;
    std::optional<double> frame;
    std::optional<std::filesystem::path> resources;
    bool tree = false;
    bool help = false;
};

extern const std::string_view helpPage;

/// Throws std::runtime_error, with a text that says what would be right.
Options readOptions(int count, char** arguments);
