#pragma once

#include <filesystem>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>

/// What the command line asks for.
struct Options {
    std::string screen;  // such as "bag/bag_win"; empty: a list of all screens
    std::filesystem::path output;
    double scale = 1;
    std::optional<double> frame;
    std::filesystem::path resources = MORVO_ROOT;
    bool tree = false;
    bool help = false;
};

/// A mistake that the user can put right; the text says how.
struct UsageError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

extern const std::string_view helpPage;

Options readOptions(int count, char** arguments);
