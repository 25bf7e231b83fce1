/*
 * Turns the command line into an `Options`. The options are read first, with numbers held to their
 * ranges, then the one argument left over is cut down to a screen's name. Whatever doesn't fit
 * throws, and nothing is checked here against the files on disk.
 */
#include "options.h"

#include <getopt.h>

#include <stdexcept>

#include "morvo/layout/layout_loader.h"
#include "morvo/resources/files/numbers.h"

const std::string_view helpPage = R"(Shows a screen of the game.

  ./show                    lists the screens
  ./show bag/bag_win        draws the screen into bag_win.png

Options:
  -o, --output FILE         where the picture goes, as a PNG file. It shows all that the screen
                            draws, also beyond its edges
  -s, --scale NUMBER        the size of the picture, as a factor from 0.1 to 10
  -f, --frame NUMBER        shows the screen as its timeline leaves it at that frame
  -r, --resources FOLDER    the folder that holds the game's art (morvo_res, async_ui, Default,
                            font0.ttf); plates stand in for what is missing there
  -t, --tree                tells the screen's tree in words instead
  -h, --help                shows this page
)";

namespace {

double readNumber(std::string_view text, const std::string& name, double least, double most) {
    double number = 0;
    // Both ends of the range are allowed. Text that is no number and a number out of range end in
    // the same message.
    if (!morvo::readNumbers(text, number) || number < least || number > most) {
        throw std::runtime_error("the " + name + " '" + std::string(text) +
                                 "' is no number that ./show --help allows");
    }
    return number;
}

/// A screen may also be named by its document's path, absolute or as messages about it write it.
std::string nameOfScreen(std::string_view path) {
    constexpr std::string_view ending = ".xml";
    // The order counts: in an absolute path the layout folder comes to the front only once the
    // root is gone. A name with neither prefix passes through as it is.
    for (const std::string_view folder : {std::string_view(MORVO_ROOT "/"), morvo::layoutFolder}) {
        if (path.starts_with(folder)) path.remove_prefix(folder.size());
    }
    if (path.ends_with(ending)) path.remove_suffix(ending.size());
    return std::string(path);
}

}  // namespace

Options readOptions(int count, char** arguments) {
    // With a null flag, getopt_long returns the letter in the last column, so `--scale` and `-s`
    // reach the same case. The empty entry ends the table.
    static constexpr option known[] = {{"output", required_argument, nullptr, 'o'},
                                       {"scale", required_argument, nullptr, 's'},
                                       {"frame", required_argument, nullptr, 'f'},
                                       {"resources", required_argument, nullptr, 'r'},
                                       {"tree", no_argument, nullptr, 't'},
                                       {"help", no_argument, nullptr, 'h'},
                                       {}};
    Options options;
    // A colon marks an option that needs a value, so `optarg` is set in the cases that read it.
    for (int found; (found = getopt_long(count, arguments, "o:s:f:r:th", known, nullptr)) != -1;) {
        switch (found) {
            case 'o':
                options.output = optarg;
                break;
            case 's':
                options.scale = readNumber(optarg, "scale", 0.1, 10);
                break;
            case 'f':
                options.frame = readNumber(optarg, "frame", 0, 1e6);
                break;
            case 'r':
                options.resources = optarg;
                break;
            case 't':
                options.tree = true;
                break;
            case 'h':
                options.help = true;
                break;
            default:  // getopt_long has said what is wrong
                throw std::runtime_error("./show --help lists the options");
        }
    }
    // `optind` now stands at the first argument that is no option. For `./show -t bag/bag_win` it
    // goes from 2 to 3, the count, and the next test passes; a second name would leave it below.
    if (optind < count) options.screen = nameOfScreen(arguments[optind++]);
    if (optind < count) throw std::runtime_error("one screen at a time, please");
    return options;
}
