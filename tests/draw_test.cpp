/*
 * Draws small layouts with a Painter onto an image of 100 by 100 pixels and checks single pixels,
 * the box of what was drawn or the painter's report. The fixture writes pictures and sheets into a
 * temporary resource root, turns markup into nodes through TestGame and hands the nodes back, so
 * that a test can change them and draw again. Layouts count upwards from the lower left corner,
 * pixels downwards from the upper left one. Sheets, painter and report last for one test, over all
 * its draws.
 */
#include <gtest/gtest.h>
#include <turbojpeg.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "morvo/draw/painter.h"
#include "morvo/scene/touch.h"
#include "support.h"

namespace morvo {

// Lets a failed comparison show the three parts. It must stand in the namespace of Color, outside
// the unnamed one, or GoogleTest does not find it. int{} prints a part as a number even if its
// type is a character type.
void PrintTo(const Color& color, std::ostream* out) {
    *out << int{color.red} << ' ' << int{color.green} << ' ' << int{color.blue};
}

namespace {

constexpr Color black{0, 0, 0};
constexpr Color red{255, 0, 0};
constexpr Color green{0, 255, 0};
constexpr Color blue{0, 0, 255};

/// Draws small screens on black, with a few pictures in a resource root of its own.
class Drawing : public testing::Test {
  protected:
    // The members are set up before this body runs, so sheets and painter exist before the files
    // are written and have to find them later.
    Drawing() {
        std::filesystem::create_directories(root / "morvo_res/ui/art");
        // A red frame, 10 wide, around a blue centre. Beside it another one whose edges are 2, 4, 6
        // and 8 wide: left, top, right and bottom.
        const auto picture = Cairo::ImageSurface::create(Cairo::Surface::Format::ARGB32, 50, 30);
        const Canvas canvas = Cairo::Context::create(picture);
        setColor(canvas, red, 1);
        canvas->paint();
        setColor(canvas, blue, 1);
        canvas->rectangle(10, 10, 10, 10);
        // The uneven frame starts at x = 30 and is 20 wide and 26 high. Its blue part begins 2 and
        // 4 inside and measures 12 by 14, which leaves 20 - 14 = 6 on the right and 26 - 18 = 8 at
        // the bottom. Tests give the same '2 4 12 14' as insets.
        canvas->rectangle(32, 4, 12, 14);
        canvas->fill();
        picture->write_to_png(root / "morvo_res/ui/art/0.png");
        // Frames are x, y, width and height, and they overlap: right.png takes 5 blue and 10 red
        // columns out of the first frame. The stream is a temporary, so the file is closed and
        // complete after this statement.
        std::ofstream(root / "morvo_res/ui/art/0.plist") << R"(
            <plist version="1.0"><dict>
              <key>picture</key><string>0.png</string>
              <key>frames</key><dict>
                <key>morvo_res/ui/art/frame.png</key><string>0 0 30 30</string>
                <key>morvo_res/ui/art/centre.png</key><string>10 10 10 10</string>
                <key>morvo_res/ui/art/right.png</key><string>15 10 15 10</string>
                <key>morvo_res/ui/art/uneven.png</key><string>30 0 20 26</string>
              </dict>
            </dict></plist>)";
    }
    ~Drawing() override { std::filesystem::remove_all(root); }

    // A new image surface starts out as zeros, thus black. The flush completes pending drawing
    // before at() reads the bytes directly.
    void draw(const Node& node) {
        drawn = Cairo::ImageSurface::create(Cairo::Surface::Format::RGB24, 100, 100);
        painter.draw(node, Cairo::Context::create(drawn));
        drawn->flush();
    }
    // The layer is as large as the image, so one layout unit is one pixel. A test that goes on to
    // use the nodes has to keep the result.
    LayoutResult draw(const std::string& nodes) {
        LayoutResult result = game.load("<Layer size='100 100'>" + nodes + "</Layer>").create();
        draw(result.root());
        return result;
    }
    /// Counted from the top left corner.
    Color at(int x, int y) const {
        const unsigned char* bytes = drawn->get_data() + y * drawn->get_stride() + 4 * x;
        // RGB24 keeps a pixel in a 32-bit word with red in the higher bits; on a little-endian
        // machine the bytes come as blue, green, red and one unused.
        return {bytes[2], bytes[1], bytes[0]};
    }
    /// The box of everything that is not black.
    Rectangle drawnBox() const {
        // Starts inside out, so that the first pixel found sets all four sides. right and bottom
        // are exclusive: columns 30 to 69 give a width of 40. If nothing is drawn, the width is 0
        // - 100 = -100, which isEmpty() relies on.
        int left = 100, top = 100, right = 0, bottom = 0;
        for (int y = 0; y < 100; ++y) {
            for (int x = 0; x < 100; ++x) {
                if (at(x, y) == black) continue;
                left = std::min(left, x);
                right = std::max(right, x + 1);
                top = std::min(top, y);
                bottom = std::max(bottom, y + 1);
            }
        }
        return {double(left), double(top), double(right - left), double(bottom - top)};
    }

    bool isEmpty() const { return drawnBox().width < 0; }
    /// Of each part of the colours, the most that is drawn.
    Color brightest() const {
        Color most = black;
        for (int y = 0; y < 100; ++y) {
            for (int x = 0; x < 100; ++x) {
                const Color color = at(x, y);
                // The three parts may come from different pixels: green letters with a red outline
                // give 255 255 0 though nothing yellow is drawn.
                most = {std::max(most.red, color.red), std::max(most.green, color.green),
                        std::max(most.blue, color.blue)};
            }
        }
        return most;
    }

    // Must stay declared before sheets, which is built from it, as sheets must before painter. The
    // process number keeps test programs that run at the same time apart.
    const std::filesystem::path root =
        std::filesystem::temp_directory_path() / ("morvo-draw-" + std::to_string(getpid()));
    TestGame game;
    SpriteSheets sheets{root};
    Painter painter{sheets};
    Cairo::RefPtr<Cairo::ImageSurface> drawn;
};

TEST_F(Drawing, StretchesAPictureWholeOrInNineSlices) {
    draw(
        "<ImageNode name='a' tag='1' size='90 60' anchor='0 0' "
        "picture='morvo_res/ui/art/frame.png'/>");
    // The node covers columns 0 to 89 and rows 40 to 99. Stretched whole, the frame's edge of 10
    // becomes 30 across and 20 down, so column 25 is still red and blue begins at column 30, row
    // 60.
    EXPECT_EQ(at(15, 50), red);
    EXPECT_EQ(at(25, 50), red);
    EXPECT_EQ(at(35, 70), blue);

    draw(
        "<ImageNode name='a' tag='1' size='90 60' anchor='0 0' picture='morvo_res/ui/art/frame.png'"
        " sliceInsets='10 10 10 10'/>");
    // With slices the edge stays 10 wide, so blue spans columns 10 to 79 and rows 50 to 89.
    EXPECT_EQ(at(8, 70), red);
    EXPECT_EQ(at(11, 51), blue);
    EXPECT_EQ(at(78, 88), blue);
    EXPECT_EQ(at(81, 88), red);
    EXPECT_EQ(at(50, 39), black);

    // The corners share a node that is too small for them.
    draw(
        "<ImageNode name='a' tag='1' size='14 50' anchor='0 0' picture='morvo_res/ui/art/frame.png'"
        " sliceInsets='12 10 6 10'/>");
    // The insets leave corners 12 wide on both sides, too much for a node of 14, so each gets 7.
    // In the left one red ends at 7 * 10 / 12 = 5.8; in the right one it begins at 7 + 7 * 2 / 12
    // = 8.2.
    EXPECT_EQ(at(4, 75), red);
    EXPECT_EQ(at(6, 75), blue);
    EXPECT_EQ(at(10, 75), red);
    EXPECT_EQ(at(15, 75), black);

    // A picture for which the insets were not made stretches whole.
    draw(
        "<ImageNode name='a' tag='1' size='90 90' anchor='0 0' picture='morvo_res/ui/art/frame.png'"
        " sliceInsets='15 11 102 38'/>");
    EXPECT_EQ(at(15, 50), red);
    EXPECT_EQ(at(50, 55), blue);
}

TEST_F(Drawing, KeepsUnequalEdgesInNineSlices) {
    const std::string box = " name='a' tag='1' size='90 60' anchor='0 0' ";
    // Lacks its first letter, as each row puts its own beginning in front: 'p', 'normalP' or
    // 'backgroundP'.
    const std::string picture = "icture='morvo_res/ui/art/uneven.png' ";
    const std::string nodes[] = {
        "<ImageNode" + box + "p" + picture + "sliceInsets='2 4 12 14'/>",
        "<ButtonNode" + box + "normalP" + picture + "sliceInsets='2 4 12 14'/>",
        "<PanelNode" + box + "backgroundP" + picture + "backgroundSliceInsets='2 4 12 14'/>",
        "<ListNode" + box + "backgroundP" + picture + "backgroundSliceInsets='2 4 12 14'/>",
        "<ImageNode" + box + "p" + picture + "sliceInsets='2 4 12 14' flip='x y'/>",
    };
    for (const std::string& node : nodes) {
        SCOPED_TRACE(node);
        draw(node);
        const bool isFlipped = node.find("flip") != node.npos;
        // The node's top left corner is at 0 40.
        const int left = isFlipped ? 6 : 2, top = isFlipped ? 48 : 44;
        // First red column and row after the blue: 90 - 6 = 84 and 100 - 8 = 92. A flip swaps the
        // unequal edges, so 2 and 4 count instead. The checks look at both sides of each border,
        // so an edge that is off by one pixel fails.
        const int right = isFlipped ? 88 : 84, bottom = isFlipped ? 96 : 92;
        EXPECT_EQ(at(left - 1, 70), red);
        EXPECT_EQ(at(left, 70), blue);
        EXPECT_EQ(at(right - 1, 70), blue);
        EXPECT_EQ(at(right, 70), red);
        EXPECT_EQ(at(45, top - 1), red);
        EXPECT_EQ(at(45, top), blue);
        EXPECT_EQ(at(45, bottom - 1), blue);
        EXPECT_EQ(at(45, bottom), red);
    }
}

// 200 * 0.23 = 46, so the node reaches from 10.6 to 56.6 and its outer edges fall within pixels.
// If two slices each covered half of a pixel with soft edges, a quarter of the ground would show
// through. Pixel 10 is covered by 0.4, hence 255 * 0.4 = 102.
TEST_F(Drawing, JoinsNineSlicesInsideOfPixels) {
    draw(
        "<PanelNode name='under' tag='1' size='100 100' backgroundColor='0 255 0'"
        " backgroundOpacity='255'/>"
        "<ImageNode name='a' tag='1' size='200 200' anchor='0 0' position='10.6 10.6'"
        " scale='0.23 0.23' picture='morvo_res/ui/art/uneven.png' sliceInsets='2 4 12 14'/>");
    EXPECT_NEAR(at(10, 65).red, 102, 2);         // its left edge is thinner than half a pixel
    for (int pixel = 11; pixel < 56; ++pixel) {  // nothing under it shows between the slices
        EXPECT_EQ(at(pixel, 65).green, 0) << pixel;
        EXPECT_EQ(at(30, 99 - pixel).green, 0) << pixel;
    }
}

TEST_F(Drawing, KeepsTurnedNineSlicesInTheirBox) {
    const LayoutResult result = draw(
        "<ImageNode name='a' tag='1' size='60 60' position='50 50' rotationSkew='45 45'"
        " picture='morvo_res/ui/art/frame.png' sliceInsets='10 10 10 10'/>");
    // A recording surface without bounds measures all that is painted, also outside the image. A
    // square of 60 turned by 45 degrees is 60 * 1.414 = 85 wide.
    const auto endless = Cairo::RecordingSurface::create();
    painter.draw(result.root(), Cairo::Context::create(endless));
    EXPECT_NEAR(endless->ink_extents().width, 85, 2);
}

TEST_F(Drawing, PlacesNodesByAnchorScaleTurnAndFlip) {
    // Stretched to 30 by 20, this is 10 blue columns and 20 red ones. Centred on 50 50 it covers
    // columns 35 to 64.
    const std::string node =
        "<SpriteNode name='a' tag='1' size='30 20' position='50 50'"
        " picture='morvo_res/ui/art/right.png'";  // blue, then red
    draw(node + "/>");
    EXPECT_EQ(at(36, 50), blue);
    EXPECT_EQ(at(55, 50), red);
    draw(node + " flip='x'/>");
    EXPECT_EQ(at(45, 50), red);
    EXPECT_EQ(at(64, 50), blue);
    draw(node + " scale='1 2.5'/>");  // 30 x 50
    EXPECT_EQ(drawnBox().x, 35);
    EXPECT_EQ(drawnBox().y, 25);
    EXPECT_EQ(drawnBox().width, 30);
    EXPECT_EQ(drawnBox().height, 50);
    draw(node + " rotationSkew='90 90'/>");  // clockwise
    EXPECT_EQ(at(50, 36), blue);
    EXPECT_EQ(at(50, 55), red);
    // Scaling acts along the node's own axes, before the turn: 30 by 50 turned gives 50 by 30. The
    // other order would give 20 by 75.
    draw(node + " rotationSkew='90 90' scale='1 2.5'/>");
    EXPECT_EQ(drawnBox().width, 50);
    EXPECT_EQ(drawnBox().height, 30);
    // The first number tilts the y axis: the width is 30 + 20 * sin 60 = 47 and the height 20 *
    // cos 60 = 10. The second one, used next, tilts the x axis: 30 * cos 60 = 15 and 20 + 30 * sin
    // 60 = 46.
    draw(node + " rotationSkew='60 0'/>");  // only its y axis
    EXPECT_NEAR(drawnBox().width, 47, 1);
    EXPECT_NEAR(drawnBox().height, 10, 1);
    draw(node + " rotationSkew='0 60'/>");
    EXPECT_NEAR(drawnBox().width, 15, 1);
    EXPECT_NEAR(drawnBox().height, 46, 1);
    draw(node + " anchor='0 1' scale='0.5 1'/>");
    EXPECT_EQ(at(51, 51), blue);
    EXPECT_EQ(at(64, 69), red);
    EXPECT_EQ(at(66, 60), black);
    EXPECT_EQ(at(60, 49), black);
    draw(node + " scale='0 1'/>");
    EXPECT_EQ(at(50, 50), black);
}

TEST_F(Drawing, ClipsChildrenAlsoWhenTurned) {
    const std::string child =
        "<PanelNode name='b' tag='1' size='90 90' position='-20 -20'"
        " backgroundColor='0 255 0' backgroundOpacity='255'/></PanelNode>";
    draw(
        "<PanelNode name='a' tag='1' size='40 10' position='50 50' anchor='0.5 0.5' clipping='true'"
        " rotationSkew='90 90'>" +
        child);
    // Turned upright, the clipping panel covers columns 45 to 54 and rows 30 to 69. Without
    // clipping the child also shows left of its parent, at column 40.
    EXPECT_EQ(at(50, 32), green);
    EXPECT_EQ(at(50, 68), green);
    EXPECT_EQ(at(60, 50), black);
    draw("<PanelNode name='a' tag='1' size='40 10' position='50 50'>" + child);
    EXPECT_EQ(at(40, 60), green);
}

TEST_F(Drawing, ShowsAScrollAreaFromItsTop) {
    draw(
        "<ScrollNode name='a' tag='1' size='50 40' innerSize='50 90'>"
        "<PanelNode name='b' tag='1' size='50 10' position='0 80' backgroundColor='0 255 0'"
        " backgroundOpacity='unset'/></ScrollNode>");
    // The inner area is 50 higher than the view and is shown from its top, so the child at height
    // 80 comes to 80 - 50 = 30, which is rows 60 to 69. An opacity of 'unset' gives the full
    // colour here.
    EXPECT_EQ(at(25, 59), black);
    EXPECT_EQ(at(25, 61), green);
    EXPECT_EQ(at(25, 71), black);
}

TEST_F(Drawing, ShowsAPanelWhereATouchFindsIt) {
    // Each panel has a green of its own, by which it is called.
    const auto panel = [](int shade, const std::string& rest) {
        const std::string number = std::to_string(shade);
        return "<PanelNode name='green" + number +
               "' tag='1' touchable='true' backgroundColor='0 " + number +
               " 0' backgroundOpacity='255' " + rest;
    };
    // The panels try nesting, clipping, turning, scrolling and mirroring. Green 50 is invisible
    // and green 70 is on the second page, so the list of seen panels below has neither.
    const LayoutResult result = draw(
        panel(10, "size='60 45'>") + panel(20, "size='30 20' position='10 15' clipping='true'>") +
        panel(30, "size='30 30' position='5 5'>") +
        panel(40, "size='30 30' position='20 -9' rotationSkew='-30 -30'/>") +
        "</PanelNode></PanelNode>" + panel(50, "size='90 90' visible='false'/>") +
        "</PanelNode><PageNode name='a' tag='1' size='30 20' position='65 10'>" +
        panel(60, "size='30 20'/>") + panel(70, "size='30 30'/>") +
        "</PageNode><ScrollNode name='a' tag='1' size='30 40' position='10 50' innerSize='30 60'>" +
        panel(80, "size='20 25' position='5 30'/>") + panel(90, "size='20 25'/>") +
        "</ScrollNode>" + panel(100, "size='40 20' position='35 70' scale='1.2 -1'/>") +
        panel(110, "size='40 20' position='95 40' anchor='1 0.5'/>"));
    std::set<std::string> seen;
    for (int y = 1; y < 99; ++y) {
        for (int x = 1; x < 99; ++x) {
            const Color color = at(x, y);
            // Takes a pixel only if its four neighbours have the same colour, since soft edges mix
            // colours that belong to no panel. That is also why the loops leave out the outermost
            // pixels.
            const bool isInside = color == at(x - 1, y) && color == at(x + 1, y) &&
                                  color == at(x, y - 1) && color == at(x, y + 1);
            if (!isInside || color == black) continue;
            // The centre of the pixel in layout coordinates: row y reaches from height 99 - y to
            // 100 - y.
            const Node* const touched = findTouched(result.root(), {x + 0.5, 99.5 - y});
            const std::string shown = "green" + std::to_string(color.green);
            ASSERT_EQ(touched ? touched->name : "", shown) << x << ' ' << y;
            seen.insert(shown);
        }
    }
    EXPECT_EQ(seen, (std::set<std::string>{"green10", "green20", "green30", "green40", "green60",
                                           "green80", "green90", "green100", "green110"}));
}

TEST_F(Drawing, ShowsEveryKindWithNoMoreThanItNeeds) {
    // At 45 it is larger than the parents of 40, which tells kinds that clip from those that do
    // not. It ends in '</', and a row adds the name of its kind to close the parent.
    const std::string content =
        "<PanelNode name='b' tag='1' size='45 45' backgroundColor='0 255 0'/></";
    struct Case {
        std::string kind;
        std::string rest;
        // In pixels from the top left corner. Under a GroupNode the child spans heights 50 to 95,
        // which is rows 5 to 49; a ListNode clips it to 40, which is rows 10 to 49.
        Rectangle box;
        bool catchesTouches;
        int tolerance = 0;  // of texts
    };
    const Case cases[] = {
        {"GroupNode", " position='50 50'>" + content + "GroupNode>", {50, 5, 45, 45}, false},
        {"PanelNode",
         " size='40 40' position='50 50'>" + content + "PanelNode>",
         {50, 5, 45, 45},
         false},
        {"ListNode",
         " size='40 40' position='50 50'>" + content + "ListNode>",
         {50, 10, 40, 40},
         true},
        {"ScrollNode",
         " size='40 40' innerSize='40 40' position='50 50'>" + content + "ScrollNode>",
         {50, 10, 40, 40},
         true},
        {"PageNode",
         " size='40 40' position='50 50'>" + content + "PageNode>",
         {50, 5, 45, 45},
         true},
        {"ImageNode",
         " size='40 40' position='50 50' picture='morvo_res/ui/art/frame.png'/>",
         {30, 30, 40, 40},
         false},
        {"SpriteNode",
         " size='40 40' position='50 50' picture='morvo_res/ui/art/frame.png'/>",
         {30, 30, 40, 40},
         false},
        {"ButtonNode",
         " size='40 40' position='50 50' normalPicture='morvo_res/ui/art/frame.png'/>",
         {30, 30, 40, 40},
         true},
        {"ToggleNode",
         " size='40 40' position='50 50' boxPicture='morvo_res/ui/art/frame.png' "
         "crossPicture='file:a.png'/>",
         {30, 30, 40, 40},
         true},
        {"ProgressNode",
         " size='40 40' position='50 50' barPicture='morvo_res/ui/art/frame.png'/>",
         {30, 30, 40, 40},
         false},
        {"DigitStripLabel",
         " size='20 30' position='50 50' text='00' charMap='morvo_res/ui/art/0.png' cellWidth='10' "
         "cellHeight='30'/>",
         {40, 35, 20, 30},
         false},
        {"LabelNode", " position='50 50' text='国国'/>", {30, 40, 40, 20}, false, 3},
        {"InputField",
         " size='60 40' position='50 50' placeholder='国国'/>",
         {20, 40, 40, 20},
         true,
         3},
    };
    for (const Case& example : cases) {
        SCOPED_TRACE(example.kind);
        const LayoutResult result = draw("<" + example.kind + " name='a' tag='1'" + example.rest);
        const Rectangle box = drawnBox();
        EXPECT_NEAR(box.x, example.box.x, example.tolerance);
        EXPECT_NEAR(box.y, example.box.y, example.tolerance);
        EXPECT_NEAR(box.width, example.box.width, example.tolerance);
        EXPECT_NEAR(box.height, example.box.height, example.tolerance);
        // This point lies inside every box of the table, so an empty name means that the kind lets
        // touches through.
        const Node* const touched = findTouched(result.root(), {55, 55});
        EXPECT_EQ(touched ? touched->name : "", example.catchesTouches ? "a" : "");
    }
    draw("<PanelNode name='a' tag='1' size='40 40' backgroundColor='0 255 0'/>");
    EXPECT_EQ(at(20, 80), (Color{0, 102, 0}));
}

TEST_F(Drawing, FillsABarFromEitherEnd) {
    const std::string bar =
        "<ProgressNode name='a' tag='1' size='100 10' anchor='0 0' percent='47'"
        " barPicture='morvo_res/ui/art/centre.png'";
    draw(bar + "/>");
    EXPECT_EQ(at(45, 95), blue);
    EXPECT_EQ(at(48, 95), black);
    draw(bar + " fillFrom='right'/>");
    EXPECT_EQ(at(51, 95), black);
    EXPECT_EQ(at(54, 95), blue);
}

TEST_F(Drawing, PassesOpacityAndColourOnToTheChildren) {
    const std::string parent =
        "<ImageNode name='a' tag='1' size='9 9' picture='file:none.png'"
        " opacity='102' tint='255 0 255'>";
    const std::string child =
        "<PanelNode name='b' tag='1' size='50 50' position='30 30'"
        " backgroundColor='255 255 255' backgroundOpacity='255'/></ImageNode>";
    LayoutResult result = draw(parent + child);
    // 102 of 255 is 0.4, and the tint keeps red and blue of the white child: 255 * 0.4 = 102. The
    // point lies far from the parent's own picture, which is only 9 wide.
    EXPECT_EQ(at(50, 50), (Color{102, 0, 102}));
    result.root().find("a")->cascadeColor = false;
    result.root().find("a")->cascadeOpacity = false;
    draw(result.root());
    EXPECT_EQ(at(50, 50), Color{});
    // A picture takes the colour too.
    draw(
        "<ImageNode name='a' tag='1' size='90 90' anchor='0 0' "
        "picture='morvo_res/ui/art/uneven.png'"
        " tint='80 9 100'/>");
    EXPECT_EQ(at(50, 50), (Color{0, 0, 100}));
    EXPECT_EQ(at(50, 97), (Color{80, 0, 0}));
}

TEST_F(Drawing, ShowsTheStateOfControls) {
    LayoutResult result = draw(
        "<ButtonNode name='button' tag='1' size='40 40' anchor='0 0'"
        " normalPicture='morvo_res/ui/art/centre.png' pressedPicture='morvo_res/ui/art/frame.png'/>"
        "<ToggleNode name='toggle' tag='1' size='40 40' anchor='0 0' position='50 0'"
        " boxPicture='morvo_res/ui/art/centre.png' crossPicture='morvo_res/ui/art/frame.png'/>"
        "<ButtonNode name='locked' tag='1' size='40 40' anchor='0 0' position='0 50'"
        " disabledPicture='morvo_res/ui/art/frame.png'/>"
        "<ToggleNode name='ticked' tag='1' size='40 40' anchor='0 0' position='50 50'"
        " boxPicture='morvo_res/ui/art/centre.png' crossPicture='morvo_res/ui/art/frame.png'"
        " selected='true'/>");
    // The points lie near lower left corners, where centre.png is blue and frame.png red, so one
    // pixel tells which picture is on top.
    EXPECT_EQ(at(2, 98), blue);
    EXPECT_EQ(at(52, 98), blue);
    EXPECT_EQ(at(52, 48), red);
    auto* button = result.root().find<ButtonNode>("button");
    button->state = ButtonState::pressed;
    result.root().find<ToggleNode>("toggle")->selected = true;
    draw(result.root());
    EXPECT_EQ(at(2, 98), red);
    EXPECT_EQ(at(52, 98), red);
    button->state = ButtonState::disabled;
    result.root().find<ButtonNode>("locked")->state = ButtonState::disabled;
    draw(result.root());
    EXPECT_EQ(at(2, 98), (Color{0, 0, 128}));  // the normal picture, faded
    EXPECT_EQ(at(2, 48), red);

    draw(
        "<ButtonNode name='a' tag='1' size='80 40' position='50 30' titleText='国国'"
        " titleFontSize='20' titleColor='0 255 0'/>");
    // The button has no picture here, so the box is that of the title alone: two characters of 20,
    // centred on row 70.
    EXPECT_EQ(brightest(), green);
    EXPECT_NEAR(drawnBox().width, 40, 5);
    EXPECT_NEAR(drawnBox().x + drawnBox().width / 2, 50, 2);
    EXPECT_NEAR(drawnBox().y + drawnBox().height / 2, 70, 3);
}

TEST_F(Drawing, ShowsAMissingPictureAsAPlateOfItsOwnColour) {
    // The plate's colour depends on the path without its 'file:', so both spellings give the same
    // one and another path a different one.
    const auto plate = [&](const std::string& path) {
        draw("<ImageNode name='a' tag='1' size='60 40' position='50 50' picture='" + path + "'/>");
        return at(50, 50);
    };
    const Color one = plate("morvo_res/ui/art/none.png");
    EXPECT_NE(one, black);
    EXPECT_EQ(plate("file:morvo_res/ui/art/none.png"), one);
    EXPECT_NE(plate("morvo_res/ui/art/other.png"), one);
    EXPECT_EQ(drawnBox().width, 60);
    EXPECT_EQ(drawnBox().height, 40);
    // Its edge stays inside a box that is thinner than a point.
    draw(
        "<ImageNode name='a' tag='1' size='9 0.2' position='50 50' scale='1 20'"
        " picture='file:none.png'/>");
    EXPECT_EQ(drawnBox().height, 4);
}

TEST_F(Drawing, NamesWhatIsMissing) {
    std::filesystem::create_directories(root / "morvo_res/ui/bare");
    // The first frame has only three numbers. That must not spoil the second one: a.png still
    // leads to its picture, which is then reported as missing.
    std::ofstream(root / "morvo_res/ui/bare/0.plist")
        << "<plist><dict><key>picture</key><string>0.png</string><key>frames</key><dict>"
           "<key>morvo_res/ui/bad.png</key><string>0 0 9</string>"
           "<key>morvo_res/ui/bare/a.png</key><string>0 0 9 9</string></dict></dict></plist>";
    std::ofstream(root / "morvo_res/ui/broken.plist") << "<plist>";
    sheets.registerSheet("morvo_res/ui/broken.plist");  // stops no other sheet
    std::ofstream(root / "font0.ttf") << "text";
    draw(
        "<ImageNode name='a' tag='1' size='9 9' picture='morvo_res/ui/art/frame.png'/>"
        "<ImageNode name='b' tag='1' size='9 9' picture='morvo_res/ui/art/fraem.png'/>"
        "<ImageNode name='c' tag='1' size='9 9' picture='file:none.png'/>"
        "<ImageNode name='d' tag='1' size='9 9' picture='morvo_res/ui/bare/a.png'/>"
        "<ImageNode name='g' tag='1' size='9 9' picture='file:morvo_res/ui/art/frame.png'/>"
        "<ImageNode name='h' tag='1' size='9 9' picture='morvo_res/ui/art/0.png'/>"
        "<LabelNode name='e' tag='1' text='a'/><LabelNode name='f' tag='1' text='a' "
        "font='b.ttf'/>");
    // Both sets are compared whole, so neither the correct picture of 'a' nor the broken sheet may
    // appear in them. Frames and files that are written like each other are told apart.
    EXPECT_EQ(
        painter.report().missing,
        (std::set<std::string>{
            "'b.ttf'", "'morvo_res/ui/art/fraem.png', a frame of 'morvo_res/ui/art/0.plist'",
            "'morvo_res/ui/bare/0.png'", "'none.png'",
            "file 'morvo_res/ui/art/frame.png', only a frame, which is written without 'file:'",
            "frame 'morvo_res/ui/art/0.png', only a file, which is written with 'file:' before "
            "it"}));
    EXPECT_EQ(painter.report().faults, std::set<std::string>{"'font0.ttf' is no font"});
}

TEST_F(Drawing, OpensOnlyRegularFilesOfTheResourceRoot) {
    std::filesystem::create_directories(root / "inner/morvo_res/ui");
    SpriteSheets inner(root / "inner");
    ArtReport report;
    Pictures open(sheets, report);
    Pictures closed(inner, report);
    // Exists under the outer root, as the first check proves. The inner root must refuse it both
    // through '..' and as an absolute path.
    const std::string picture = "morvo_res/ui/art/0.png";
    EXPECT_TRUE(open.findFile(picture));
    EXPECT_FALSE(closed.findFile("../" + picture));
    EXPECT_FALSE(closed.findFile((root / picture).string()));
    EXPECT_FALSE(closed.findFile("."));
    // Two '..' lead back to the inner root and the third one out of it, to the sheet of the outer
    // root. Its frame must stay unknown.
    inner.registerSheet("morvo_res/ui/../../../morvo_res/ui/art/0.plist");
    EXPECT_EQ(inner.find("morvo_res/ui/art/frame.png"), nullptr);
}

TEST_F(Drawing, LeavesOutWhatIsTooLargeOrTooSmallToBeSeen) {
    const std::string text = "<LabelNode name='a' tag='1' position='50 50' text='国' ";
    // Letters of 500 * 200 = 100000 pixels. Nothing is checked here but in the next draw: the
    // painter must still work after it.
    draw(text + "fontSize='500' scale='200 200'/>");
    draw(text + "/>");
    EXPECT_NEAR(drawnBox().width, 20, 3);
    // Each of these makes the node too thin to be seen: 90 * 0.0001 = 0.009 pixels, or 90 * cos
    // 89.99 = 0.016. Picture and shadowed text get the same turn.
    for (const std::string turn :
         {"scale='0.0001 0.0001'", "scale='1 0.000001'", "scale='1e-300 1'", "rotationSkew='0 90'",
          "rotationSkew='45 -45'", "rotationSkew='0 89.99'"}) {
        draw("<ImageNode name='a' tag='1' size='90 90' picture='morvo_res/ui/art/frame.png' " +
             turn + "/>" + text + turn + " shadow='255 0 0 255 0 0 5'/>");
        EXPECT_TRUE(isEmpty()) << turn;
    }
    draw(
        "<PanelNode name='a' tag='1' size='9 9' scale='1000 0.000001' rotationSkew='0 45'>"
        "<ImageNode name='b' tag='1' size='90 90' rotationSkew='89.9999999 180'"
        " picture='file:none.png'/></PanelNode>");
    EXPECT_TRUE(isEmpty());
    // The corners alone are 10 * 90000 = 900000 pixels wide, and the node's centre is at the lower
    // left corner, so the image shows just the blue middle.
    draw(
        "<ImageNode name='a' tag='1' size='900000 900000' picture='morvo_res/ui/art/frame.png'"
        " sliceInsets='10 10 10 10' scale='90000 90000'/>");
    EXPECT_EQ(at(50, 50), blue);
}

TEST_F(Drawing, LoadsJpegFilesAndReportsWhatIsNoPicture) {
    std::vector<unsigned char> pixels;
    for (int pixel = 0; pixel < 16 * 16; ++pixel) pixels.insert(pixels.end(), {200, 100, 40});
    unsigned char* bytes = nullptr;
    unsigned long size = 0;
    const tjhandle encoder = tjInitCompress();
    tjCompress2(encoder, pixels.data(), 16, 0, 16, TJPF_RGB, &bytes, &size, TJSAMP_444, 95, 0);
    std::ofstream(root / "colour.jpg")
        .write(reinterpret_cast<char*>(bytes), static_cast<long>(size));
    std::ofstream(root / "broken.jpg").write(reinterpret_cast<char*>(bytes), 20);
    // The same 768 bytes are now read as CMYK: 16 * 12 pixels of 4 bytes instead of 16 * 16 of 3.
    // The call uses the buffer again, so the files made from the first result must be written
    // before it.
    tjCompress2(encoder, pixels.data(), 16, 0, 12, TJPF_CMYK, &bytes, &size, TJSAMP_444, 95, 0);
    std::ofstream(root / "print.jpg")
        .write(reinterpret_cast<char*>(bytes), static_cast<long>(size));
    std::ofstream(root / "broken.png") << "\x89PNG";
    std::ofstream(root / "a.bmp") << "BM";
    tjFree(bytes);
    tjDestroy(encoder);

    draw(
        "<SpriteNode name='a' tag='1' size='60 60' position='50 50' picture='file:colour.jpg'/>"
        "<ImageNode name='b' tag='1' size='6 6' picture='file:broken.jpg'/>"
        "<ImageNode name='c' tag='1' size='6 6' picture='file:broken.png'/>"
        "<ImageNode name='d' tag='1' size='6 6' picture='file:a.bmp'/>"
        "<ImageNode name='e' tag='1' size='6 6' picture='file:print.jpg'/>");
    EXPECT_NEAR(at(50, 50).red, 200, 3);
    EXPECT_NEAR(at(50, 50).green, 100, 3);
    EXPECT_NEAR(at(50, 50).blue, 40, 3);
    const std::set<std::string> faults = painter.report().faults;
    // Ends the test if the count is wrong, since the lines below step through the set. It is
    // sorted by text, from 'a.bmp' to 'print.jpg'.
    ASSERT_EQ(faults.size(), 4u);
    EXPECT_EQ(faults.begin()->find("'a.bmp' is no picture: it is neither a PNG nor a JPEG"), 0u);
    EXPECT_EQ(std::next(faults.begin())->find("'broken.jpg' is no picture"), 0u);
    EXPECT_EQ(*faults.rbegin(),
              "'print.jpg' is no picture: its colours are CMYK; it must be saved as RGB");
}

TEST_F(Drawing, GivesALabelTheSizeOfItsText) {
    game.textMeasurer = &painter.textMeasurer();
    const LayoutModule module = game.load(
        "<Node><LabelNode name='a' tag='1' size='9 9' text='a'/>"
        "<LabelNode name='fixed' tag='2' size='9 9' autoSize='false'/></Node>");
    const LayoutResult result = module.create();
    auto& label = result.root().at<LabelNode>("a");
    EXPECT_EQ(label.size(), (Size{9, 9}));
    label.setText("仙宗");
    const Size two = label.size();
    // The line break at the end counts as a second, empty line, so the height doubles as well as
    // the width.
    label.setText("仙宗仙宗\n");
    EXPECT_NEAR(label.size().width, 2 * two.width, 0.1);
    EXPECT_NEAR(label.size().height, 2 * two.height, 0.1);
    label.setText("");
    EXPECT_EQ(label.size(), Size{});
    result.root().at<LabelNode>("fixed").setText("仙宗");
    EXPECT_EQ(result.root().at("fixed").size(), (Size{9, 9}));
    // Without a written size, already its first text is measured.
    const LayoutModule bare = game.load("<Node><LabelNode name='a' tag='1' text='仙宗'/></Node>");
    // The tree is taken out of a temporary result and lives until the end of the statement, long
    // enough to read the size.
    EXPECT_EQ(bare.create().takeRoot()->at("a").size(), two);
}

TEST_F(Drawing, SetsTextsInTheGamesOwnFont) {
    // An installed font under a name of its own: the second one of its file, in which all letters
    // are equally wide, takes the place of the first.
    std::ifstream installed("/usr/share/fonts/truetype/wqy/wqy-microhei.ttc");
    std::string font(std::istreambuf_iterator<char>(installed), {});
    // These names take two bytes per letter, so the literals hold zeros and need an explicit
    // length. The new name is as long as the old one, which keeps the offsets in the file right.
    font.replace(font.find(std::string("\0M\0o\0n\0o", 8)), 8, std::string("\0G\0a\0m\0e", 8));
    // A font collection lists the 4-byte offsets of its fonts from byte 12 on; this swaps the
    // first two.
    std::swap_ranges(&font[12], &font[16], &font[16]);
    std::ofstream(root / "font0.ttf") << font;
    draw("<LabelNode name='a' tag='1' text='a' font=''/>");  // loads what is installed
    draw("<LabelNode name='a' tag='1' position='50 50' text='iiii'/>");
    EXPECT_GT(drawnBox().width, 40);  // half of it in other fonts
}

TEST_F(Drawing, FitsTheLabelsThatAGameMakes) {
    ListNode list;
    list.resize({100, 100});
    // The list owns the label, and the reference points into it. The text is set after adding, so
    // the list has to follow a size that changes later.
    const auto add = [&](const std::string& text) -> LabelNode& {
        Node& label = list.add(std::make_unique<LabelNode>(&painter.textMeasurer()));
        static_cast<LabelNode&>(label).setText(text);
        return static_cast<LabelNode&>(label);
    };
    LabelNode& first = add("仙");
    const LabelNode& second = add("宗");
    const double height = first.size().height;
    EXPECT_NEAR(first.position.y - second.position.y, height, 0.1);
    first.setFontSize(40);
    EXPECT_NEAR(first.size().height, 2 * height, 0.1);
    // The second label has moved without any call on the list: its top edge is now 2 * height
    // below the list's top at 100.
    EXPECT_NEAR(second.position.y + second.size().height / 2, 100 - 2 * height, 0.1);
}

TEST_F(Drawing, KeepsALabelsAnchorInItsPlace) {
    const std::string label = "<LabelNode name='a' tag='1' size='9 9' position='90 50' text='国国'";
    // The text is 40 wide, not 9 as written. The anchor's point, here the right edge, has to stay
    // at 90.
    draw(label + " anchor='1 0.5'/>");
    EXPECT_NEAR(drawnBox().x + drawnBox().width, 90, 3);
    EXPECT_NEAR(drawnBox().width, 40, 5);
    EXPECT_NEAR(drawnBox().y + drawnBox().height / 2, 50, 3);
}

TEST_F(Drawing, WrapsAndAlignsTextInAFixedBox) {
    const std::string label =
        "<LabelNode name='a' tag='1' autoSize='false' size='50 90' anchor='0 0'"
        " position='10 5' text='国国国'";  // two fit in a line
    draw(label + "/>");
    const Rectangle plain = drawnBox();
    EXPECT_NEAR(plain.x, 10, 4);
    EXPECT_NEAR(plain.y, 5, 6);
    EXPECT_NEAR(plain.width, 40, 5);
    EXPECT_GT(plain.height, 35);
    // The box spans columns 10 to 59 and rows 5 to 94, so its centre is at 35 50 and its right
    // edge at 60.
    draw(label + " horizontalAlign='centre' verticalAlign='centre'/>");
    EXPECT_NEAR(drawnBox().x + drawnBox().width / 2, 35, 2);
    EXPECT_NEAR(drawnBox().y + drawnBox().height / 2, 50, 3);
    draw(label + " horizontalAlign='right'/>");
    EXPECT_NEAR(drawnBox().x + drawnBox().width, 60, 4);

    // A word that is broken gets no hyphen.
    const std::string word = "<LabelNode name='a' tag='1' autoSize='false' size='50 90' text='";
    // A hyphen at the break would make this text wider than the next one, which has a written line
    // break instead.
    draw(word + "iiiiiiiiiiiiiiiiiiiiiiii' position='50 50'/>");
    const Rectangle broken = drawnBox();
    draw(word + "iiiiiiiiiiii&#10;iiiiiiiiiiii' position='50 50'/>");
    EXPECT_NEAR(broken.width, drawnBox().width, 3);
}

TEST_F(Drawing, EdgesAndShadesText) {
    const std::string label =
        "<LabelNode name='a' tag='1' position='50 50' text='国' textColor='0 0 0'";
    // Black on black is invisible, so the draws that add an outline or a shadow measure that
    // alone.
    draw(label + "/>");
    EXPECT_TRUE(isEmpty());
    draw(label + " outline='255 0 0 255 2'/>");
    const Rectangle outline = drawnBox();
    EXPECT_NEAR(outline.width, 20, 3);
    draw(label + " shadow='255 0 0 255 10 -20 0'/>");
    // The outline begins 2 left of and above the letter, the shadow 10 to the right and 20 below
    // it: 2 + 10 = 12 and 2 + 20 = 22.
    EXPECT_NEAR(drawnBox().x, outline.x + 12, 2);
    EXPECT_NEAR(drawnBox().y, outline.y + 22, 2);

    // The letters cover the outline.
    draw(
        "<LabelNode name='a' tag='1' position='50 50' text='国' fontSize='40' textColor='0 255 0'"
        " outline='255 0 0 255 9'/>");
    EXPECT_EQ(brightest(), (Color{255, 255, 0}));

    // Letters, outline and shadow take on opacity and colour from above.
    for (const std::string look : {"", "textColor='0 0 0' outline='255 255 255 255 2'",
                                   "textColor='0 0 0' shadow='255 255 255 255 9 9 0'"}) {
        draw(
            "<ImageNode name='b' tag='1' size='0 0' position='50 50' picture='file:a.png'"
            " opacity='102' tint='0 0 255'><LabelNode name='a' tag='1' text='国' " +
            look + "/></ImageNode>");
        EXPECT_EQ(brightest(), (Color{0, 0, 102}));
    }
    draw(label + " size='90 90' autoSize='false' horizontalAlign='right'" +
         " shadow='255 0 0 255 -30 0 0'/>");
    EXPECT_NEAR(drawnBox().x, 45, 4);
    // It is no larger than its text, also on a canvas that has no bounds.
    const auto unbounded = Cairo::RecordingSurface::create();
    const LayoutResult shaded = draw(label + " shadow='255 0 0 255 10 -20 3'/>");
    painter.draw(shaded.root(), Cairo::Context::create(unbounded));
    // About 20 for the letter, 10 for the offset and 3 for the blur on the far side.
    EXPECT_NEAR(unbounded->ink_extents().width, 33, 4);
}

TEST_F(Drawing, DrawsADigitStripCellByCell) {
    // The cells of "0", "1" and "2" are red, half blue and red again.
    draw(
        "<DigitStripLabel name='a' tag='1' size='20 30' anchor='0 0' text='10'"
        " charMap='morvo_res/ui/art/0.png' cellWidth='10' cellHeight='30'/>");
    // The '1' comes from columns 10 to 19 of the picture, where the middle third is blue. The node
    // fills rows 70 to 99, so that third is rows 80 to 89.
    EXPECT_EQ(at(5, 85), blue);
    EXPECT_EQ(at(15, 85), red);
    EXPECT_EQ(at(25, 85), black);
    // The strip may be higher than its picture.
    draw(
        "<DigitStripLabel name='a' tag='1' size='20 40' anchor='0 0' text='10'"
        " charMap='morvo_res/ui/art/0.png' cellWidth='10' cellHeight='40'/>");
    EXPECT_EQ(at(5, 75), blue);
    EXPECT_EQ(at(5, 95), black);
    // A character without a cell leaves a gap.
    const LayoutResult result = draw(
        "<DigitStripLabel name='a' tag='1' size='20 30' anchor='0 0' text=',1'"
        " charMap='morvo_res/ui/art/0.png' cellWidth='10' cellHeight='30'/>");
    EXPECT_EQ(at(5, 85), black);
    EXPECT_EQ(at(15, 85), blue);
    // So does one that is cut.
    result.root().at<DigitStripLabel>("a").setText("\xE4\xBB");
    draw(result.root());
    EXPECT_TRUE(isEmpty());
}

TEST_F(Drawing, ShowsThePlaceholderOfAnEmptyField) {
    LayoutResult result = draw(
        "<InputField name='a' tag='1' size='90 30' anchor='0 0' placeholder='国国'"
        " tint='0 255 0'/>");
    // The placeholder has two characters of 20. Once one is typed, that one alone may show, in the
    // green of the tint.
    EXPECT_NEAR(drawnBox().width, 40, 5);
    result.root().find<InputField>("a")->type("国");
    draw(result.root());
    EXPECT_NEAR(drawnBox().width, 20, 5);
    EXPECT_EQ(brightest(), green);
}

}  // namespace
}  // namespace morvo
