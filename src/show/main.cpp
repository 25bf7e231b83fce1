// Shows the game's screens: draws one into a PNG file, tells its tree in words, or lists them all.

#include <cairomm/surface.h>

#include <algorithm>
#include <cerrno>
#include <cmath>
#include <exception>
#include <iomanip>
#include <iostream>
#include <locale>
#include <memory>
#include <sstream>
#include <string>
#include <system_error>

#include "morvo/draw/painter.h"
#include "morvo/layout/layout_loader.h"
#include "morvo/layout/string_table.h"
#include "morvo/resources/resource_error.h"
#include "morvo/scene/transform.h"
#include "options.h"

namespace {

using namespace morvo;

std::string inWords(double first, std::string_view between, double second) {
    std::ostringstream words;
    words.imbue(std::locale::classic());  // the drawing library sets the user's own
    words << std::setprecision(9) << first << between << second;
    return words.str();
}

// The casts rely on `kind()` to tell the node's real class. Any other kind gives an empty text,
// which `tellTree` leaves out.
std::string textOf(const Node& node) {
    switch (node.kind()) {
        case NodeKind::label:
            return static_cast<const LabelNode&>(node).text();
        case NodeKind::button:
            return static_cast<const ButtonNode&>(node).titleText;
        case NodeKind::digitStrip:
            return static_cast<const DigitStripLabel&>(node).text();
        case NodeKind::inputField:
            return static_cast<const InputField&>(node).placeholder;
        default:
            return {};
    }
}

/// A text in quotes, its line breaks written as "\n".
std::string quoted(const std::string& text) {
    std::string words = "\"";
    for (const char c : text) words += c == '\n' ? std::string("\\n") : std::string(1, c);
    return words + '"';
}

void tellTree(const Node& node, int depth = 0) {
    std::cout << std::string(2 * static_cast<std::size_t>(depth), ' ') << node.name << "  "
              << nameOf(node.kind());
    if (node.parent()) std::cout << "  #" << node.tag;
    std::cout << "  at " << inWords(node.position.x, " ", node.position.y);
    const Size size = node.size();
    if (size != Size{}) std::cout << "  " << inWords(size.width, " x ", size.height);
    const std::string text = textOf(node);
    if (!text.empty()) std::cout << "  " << quoted(text);
    if (!node.visible) std::cout << "  hidden";
    std::cout << '\n';
    for (const auto& child : node.children()) tellTree(*child, depth + 1);
}

/// The box of all that is drawn of a tree, on a canvas as large as its root.
Rectangle inkOf(Painter& painter, const Node& root) {
    // Without extents of its own the surface is unbounded, so it also records what lies left of
    // the canvas or above it, at negative coordinates.
    const auto trial = Cairo::RecordingSurface::create();
    painter.draw(root, Cairo::Context::create(trial));
    return trial->ink_extents();
}

/// Whether a node's box or what it draws, such as a long text, reaches further than that beyond the
/// root's area.
bool reaches(Painter& painter, const Node& node, const Node& root, double distance) {
    if (inkOf(painter, *node.copy()).width == 0) return false;  // nor does anything below it show
    const Size area = root.size();
    const Size box = node.size();
    const Rectangle ink = inkOf(painter, *node.copyAlone());
    // Cairo counts y downwards from the top edge: in a box 20 high, ink that begins at y = -3 has
    // its top at 23.
    const double top = box.height - ink.y;  // in the parent's area, upwards
    const Transform place = toParent(node);
    // Two opposite corners of the box, then two of the ink. Only the box's need `place`, since the
    // ink is already measured in the parent's area.
    for (Vec2 corner : {place.apply({}), place.apply({box.width, box.height}), Vec2{ink.x, top},
                        Vec2{ink.x + ink.width, top - ink.height}}) {
        for (const Node* above = node.parent(); above; above = above->parent()) {
            // A container that clips cuts off the node's overhang. `findFirst` has tried that
            // container before, so its own reach isn't missed.
            if (above->clips()) return false;
            // Adding the content origin leads from the area into the box of `above`, and its
            // transform leads on into the next area, up to the one in which the root stands.
            corner = toParent(*above).apply(corner + above->contentOrigin());
        }
        // Negative or zero inside the area. In one 100 wide, a corner at x = 130 is 30 beyond.
        const double beyond =
            std::max({-corner.x, corner.x - area.width, -corner.y, corner.y - area.height});
        if (beyond > distance) return true;
    }
    return false;
}

/// The first node that matches, each before those below it. Null where there is none outside of
/// hidden nodes.
template <class Matches>
const Node* findFirst(const Node& node, const Matches& matches) {
    // The test comes before the look at `visible`, so a hidden node can itself be found, which
    // `drawScreen` relies on, but nothing below it.
    if (matches(node)) return &node;
    if (!node.visible) return nullptr;
    for (const auto& child : node.shownChildren()) {
        if (const Node* found = findFirst(*child, matches)) return found;
    }
    return nullptr;
}

/// Draws the design area and all that shows beyond it.
Cairo::RefPtr<Cairo::ImageSurface> drawWhole(Painter& painter, const Node& root,
                                             const Rectangle& ink, double scale) {
    // Taking in 0 and the root's size keeps the whole design area in the picture. A root 100 wide
    // with ink from -2.5 to 47.5 gives -3 and 100, so 103 points.
    const double left = std::floor(std::min(0.0, ink.x));
    const double top = std::floor(std::min(0.0, ink.y));
    const double right = std::ceil(std::max(root.size().width, ink.x + ink.width));
    const double bottom = std::ceil(std::max(root.size().height, ink.y + ink.height));

    constexpr double rest = 1e-6;  // or 100 points at a scale of 1.1 would take 111 pixels
    const double width = std::max(1.0, std::ceil((right - left) * scale - rest));
    const double height = std::max(1.0, std::ceil((bottom - top) * scale - rest));
    constexpr double longest = 13'000;  // enough for the phone's canvas at the largest scale
    if (std::max(width, height) > longest) {
        // The node to name is the first, parents before children, that reaches more than half as
        // far as the worst overhang: beyond 10,000 points if that is 20,000. Where none does, the
        // root is named.
        const double furthest =
            std::max({-left, -top, right - root.size().width, bottom - root.size().height});
        const Node* const stray = findFirst(root, [&](const Node& node) {
            return node.visible && reaches(painter, node, root, furthest / 2);
        });
        throw std::runtime_error("the picture would be too large: " +
                                 inWords(width, " x ", height) + " pixels at this scale, since '" +
                                 (stray ? stray : &root)->name + "' reaches that far");
    }
    const auto picture = Cairo::ImageSurface::create(
        Cairo::Surface::Format::RGB24, static_cast<int>(width), static_cast<int>(height));
    const Canvas canvas = Cairo::Context::create(picture);
    setColor(canvas, {98, 104, 114}, 1);  // light and dark texts can both be read on it
    canvas->paint();
    // Cairo applies the later call first, so the shift is in points and not in pixels: with `left`
    // at -3 and a scale of 2, x = 0 lands on pixel 6.
    canvas->scale(scale, scale);
    canvas->translate(-left, -top);
    painter.draw(root, canvas);
    return picture;
}

/// Without a folder of their own, all pictures are missing, which needs no words.
void tellFaults(const Options& options, const SpriteSheets& sheets, const Painter& painter) {
    for (const std::string& fault : sheets.faults()) std::cerr << fault << '\n';
    for (const std::string& fault : painter.report().faults) std::cerr << fault << '\n';
    if (!options.resources) return;
    for (const std::string& missing : painter.report().missing) {
        std::cerr << *options.resources << " has no " << missing << '\n';
    }
}

void drawScreen(const Options& options, const Node& root, Painter& painter) {
    // `bag/bag_win` becomes `bag_win.png`. Without a slash `rfind` gives npos, which wraps to 0
    // when 1 is added, and the whole name stays.
    const std::string name = options.screen.substr(options.screen.rfind('/') + 1) + ".png";
    const std::string output = options.output.empty() ? name : options.output.string();
    const Rectangle ink = inkOf(painter, root);
    const auto picture = drawWhole(painter, root, ink, options.scale);
    try {
        picture->write_to_png(output);
    } catch (const std::exception&) {
        throw std::runtime_error("can't write " + output + ": " +
                                 std::generic_category().message(errno));
    }
    std::cout << options.screen << " is drawn in " << output << '\n';
    const Node* const hidden = findFirst(root, [](const Node& node) { return !node.visible; });
    // Only an empty picture gets this hint; a hidden node in a screen that draws something goes
    // unmentioned.
    if (ink.width == 0 && hidden) {
        std::cout << "It shows nothing, since '" << hidden->name << "' is hidden\n";
    }
}

std::string sizeInWords(LayoutLoader& loader, const std::string& path) {
    try {
        const LayoutResult result = loader.load(path).create();
        const Size size = result.root().size();
        return size == Size{} ? "no size of its own" : inWords(size.width, " x ", size.height);
    } catch (const ResourceError& fault) {
        // The fault takes the place of the size, so one screen that can't be built doesn't end the
        // list.
        return fault.what();
    }
}

void listScreens(LayoutLoader& loader) {
    std::string latestFeature;
    for (const std::string& path : findLayouts(MORVO_ROOT)) {
        const std::string screen = path.substr(layoutFolder.size());
        const std::string feature = screen.substr(0, screen.find('/'));
        // A heading appears whenever the feature differs from that of the path before, so each
        // feature gets a single one only if `findLayouts` returns its paths side by side.
        if (feature != latestFeature) std::cout << (latestFeature = feature) << '\n';
        std::cout << "  " << std::left << std::setw(42) << screen << ' '
                  << sizeInWords(loader, path) << '\n';
    }
}

void run(const Options& options) {
    if (options.help) {
        std::cout << helpPage;
        return;
    }
    // This option changes only where the art is looked for. Layouts and string tables come from
    // MORVO_ROOT in any case.
    const std::filesystem::path resources = options.resources.value_or(MORVO_ROOT);
    if (!std::filesystem::is_directory(resources)) {
        throw std::runtime_error("there is no folder " + resources.string());
    }
    // The loader receives the sheets, the tables and the painter's measurer, so they are declared
    // before it and destroyed after it.
    SpriteSheets sheets(resources);
    Painter painter(sheets);
    const StringTable vekString1 = loadStringTable(MORVO_ROOT, "VekString1");
    const StringTable vekString2 = loadStringTable(MORVO_ROOT, "VekString2");
    LayoutLoader loader(MORVO_ROOT, {std::make_shared<ResultExtension>(), sheets, vekString1,
                                     vekString2, &painter.textMeasurer()});
    if (options.screen.empty()) return listScreens(loader);

    const std::string path = std::string(layoutFolder) + options.screen;
    if (!std::filesystem::exists(std::filesystem::path(MORVO_ROOT) / (path + ".xml"))) {
        throw std::runtime_error("there is no screen '" + options.screen +
                                 "'; ./show lists them all");
    }
    const LayoutResult result = loader.load(path).create();
    // Has to come before the tree and the picture, as both read the nodes that this sets.
    if (options.frame) result.animation().show(*options.frame);
    if (options.tree) return tellTree(result.root());
    drawScreen(options, result.root(), painter);
    // Faults are told after the picture is written and don't change the exit code, which stays 0.
    tellFaults(options, sheets, painter);
}

}  // namespace

int main(int count, char** arguments) {
    try {
        run(readOptions(count, arguments));
        // A stream that fails to write doesn't throw by itself. The flush brings out what is still
        // buffered, so that a full disk ends in exit code 1.
        if (!std::cout.flush()) throw std::runtime_error("can't write to the standard output");
        return 0;
    } catch (const std::exception& fault) {
        std::cerr << fault.what() << '\n';
        return 1;
    }
}
