#include <gtest/gtest.h>
#include <turbojpeg.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "morvo/draw/painter.h"
#include "support.h"

namespace morvo {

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
    Drawing() {
        std::filesystem::create_directories(root / "morvo_res/ui/art");
        // A red frame, 10 wide, around a blue centre.
        const auto picture = Cairo::ImageSurface::create(Cairo::Surface::Format::ARGB32, 30, 30);
        const Canvas canvas = Cairo::Context::create(picture);
        setColor(canvas, red, 1);
        canvas->paint();
        setColor(canvas, blue, 1);
        canvas->rectangle(10, 10, 10, 10);
        canvas->fill();
        picture->write_to_png(root / "morvo_res/ui/art/0.png");
        std::ofstream(root / "morvo_res/ui/art/0.plist") << R"(
            <plist version="1.0"><dict>
              <key>picture</key><string>0.png</string>
              <key>frames</key><dict>
                <key>morvo_res/ui/art/frame.png</key><string>0 0 30 30</string>
                <key>morvo_res/ui/art/centre.png</key><string>10 10 10 10</string>
                <key>morvo_res/ui/art/right.png</key><string>15 10 15 10</string>
              </dict>
            </dict></plist>)";
    }
    ~Drawing() override { std::filesystem::remove_all(root); }

    void draw(const Node& node) {
        picture = Cairo::ImageSurface::create(Cairo::Surface::Format::RGB24, 100, 100);
        painter.draw(node, Cairo::Context::create(picture));
        picture->flush();
    }
    LayoutResult draw(const std::string& nodes) {
        LayoutResult result = game.load("<Layer size='100 100'>" + nodes + "</Layer>").create();
        draw(result.root());
        return result;
    }
    /// Counted from the top left corner.
    Color at(int x, int y) const {
        const unsigned char* bytes = picture->get_data() + y * picture->get_stride() + 4 * x;
        return {bytes[2], bytes[1], bytes[0]};
    }
    /// The box of everything that is not black.
    Rectangle drawnBox() const {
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

    const std::filesystem::path root =
        std::filesystem::temp_directory_path() / ("morvo-draw-" + std::to_string(getpid()));
    TestGame game;
    SpriteSheets sheets{root};
    Painter painter{sheets};
    Cairo::RefPtr<Cairo::ImageSurface> picture;
};

TEST_F(Drawing, StretchesAPictureWholeOrInNineSlices) {
    draw(
        "<ImageNode name='a' tag='1' size='90 60' anchor='0 0' "
        "picture='morvo_res/ui/art/frame.png'/>");
    EXPECT_EQ(at(15, 50), red);
    EXPECT_EQ(at(25, 50), red);
    EXPECT_EQ(at(35, 70), blue);

    draw(
        "<ImageNode name='a' tag='1' size='90 60' anchor='0 0' picture='morvo_res/ui/art/frame.png'"
        " sliceInsets='10 10 10 10'/>");
    EXPECT_EQ(at(8, 70), red);
    EXPECT_EQ(at(11, 51), blue);
    EXPECT_EQ(at(78, 88), blue);
    EXPECT_EQ(at(81, 88), red);
    EXPECT_EQ(at(50, 39), black);

    // The corners share a node that is too small for them.
    draw(
        "<ImageNode name='a' tag='1' size='14 50' anchor='0 0' picture='morvo_res/ui/art/frame.png'"
        " sliceInsets='12 10 6 10'/>");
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

TEST_F(Drawing, PlacesNodesByAnchorScaleTurnAndFlip) {
    const std::string node =
        "<SpriteNode name='a' tag='1' size='30 20' position='50 50'"
        " picture='morvo_res/ui/art/right.png'";  // blue, then red
    draw(node + "/>");
    EXPECT_EQ(at(36, 50), blue);
    EXPECT_EQ(at(55, 50), red);
    draw(node + " flip='x'/>");
    EXPECT_EQ(at(45, 50), red);
    EXPECT_EQ(at(64, 50), blue);
    draw(node + " rotationSkew='90 90'/>");  // clockwise
    EXPECT_EQ(at(50, 36), blue);
    EXPECT_EQ(at(50, 55), red);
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
    EXPECT_EQ(at(25, 59), black);
    EXPECT_EQ(at(25, 61), green);
    EXPECT_EQ(at(25, 71), black);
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
    EXPECT_EQ(at(50, 50), (Color{102, 0, 102}));
    result.root().find("a")->cascadeColor = false;
    result.root().find("a")->cascadeOpacity = false;
    draw(result.root());
    EXPECT_EQ(at(50, 50), Color{});
    // A picture takes the colour too.
    draw(
        "<ImageNode name='a' tag='1' size='90 90' anchor='0 0' "
        "picture='morvo_res/ui/art/centre.png'"
        " tint='9 9 100'/>");
    EXPECT_EQ(at(50, 50), (Color{0, 0, 100}));
}

TEST_F(Drawing, ShowsTheStateOfControls) {
    LayoutResult result = draw(
        "<ButtonNode name='button' tag='1' size='40 40' anchor='0 0'"
        " normalPicture='morvo_res/ui/art/centre.png' pressedPicture='morvo_res/ui/art/frame.png'/>"
        "<ToggleNode name='toggle' tag='1' size='40 40' anchor='0 0' position='50 0'"
        " boxPicture='morvo_res/ui/art/centre.png' crossPicture='morvo_res/ui/art/frame.png'/>");
    EXPECT_EQ(at(2, 98), blue);
    EXPECT_EQ(at(52, 98), blue);
    auto* button = result.root().find<ButtonNode>("button");
    button->state = ButtonState::pressed;
    result.root().find<ToggleNode>("toggle")->selected = true;
    draw(result.root());
    EXPECT_EQ(at(2, 98), red);
    EXPECT_EQ(at(52, 98), red);
    button->state = ButtonState::disabled;
    draw(result.root());
    EXPECT_EQ(at(2, 98), (Color{0, 0, 128}));  // the normal picture, faded
}

TEST_F(Drawing, ShowsAMissingPictureAsAPlateOfItsOwnColour) {
    const auto plate = [&](const std::string& path) {
        draw("<ImageNode name='a' tag='1' size='60 60' position='50 50' picture='" + path + "'/>");
        return at(50, 50);
    };
    const Color one = plate("morvo_res/ui/art/none.png");
    EXPECT_NE(one, black);
    EXPECT_EQ(plate("file:morvo_res/ui/art/none.png"), one);
    EXPECT_NE(plate("morvo_res/ui/art/other.png"), one);
    EXPECT_EQ(drawnBox().width, 60);
}

TEST_F(Drawing, OpensOnlyRegularFilesOfTheResourceRoot) {
    std::filesystem::create_directories(root / "inner");
    SpriteSheets inner(root / "inner");
    Pictures open(sheets);
    Pictures closed(inner);
    const std::string picture = "morvo_res/ui/art/0.png";
    EXPECT_TRUE(open.findFile(picture));
    EXPECT_FALSE(closed.findFile("../" + picture));
    EXPECT_FALSE(closed.findFile((root / picture).string()));
    EXPECT_FALSE(closed.findFile("."));
    inner.registerSheet("morvo_res/ui/../../../morvo_res/ui/art/0.plist");
    EXPECT_EQ(inner.find("morvo_res/ui/art/frame.png"), nullptr);
}

TEST_F(Drawing, LeavesOutWhatIsTooLargeOrTooSmallToBeSeen) {
    const std::string text = "<LabelNode name='a' tag='1' position='50 50' text='国' ";
    draw(text + "fontSize='500' scale='200 200'/>");
    draw(text + "/>");
    EXPECT_NEAR(drawnBox().width, 20, 3);
    for (const std::string scale : {"0.0001 0.0001", "1 0.000001", "1e-300 1"}) {
        draw(
            "<ImageNode name='a' tag='1' size='90 90' picture='morvo_res/ui/art/frame.png' "
            "scale='" +
            scale + "'/>" + text + "scale='" + scale + "' shadow='255 0 0 255 0 0 5'/>");
        EXPECT_TRUE(isEmpty());
    }
}

TEST_F(Drawing, LoadsJpegFilesAndReportsWhatIsNoPicture) {
    const std::vector<unsigned char> pixels(3 * 16 * 16, 200);
    unsigned char* bytes = nullptr;
    unsigned long size = 0;
    const tjhandle encoder = tjInitCompress();
    tjCompress2(encoder, pixels.data(), 16, 0, 16, TJPF_RGB, &bytes, &size, TJSAMP_444, 95, 0);
    std::ofstream(root / "grey.jpg").write(reinterpret_cast<char*>(bytes), static_cast<long>(size));
    std::ofstream(root / "broken.jpg").write(reinterpret_cast<char*>(bytes), 20);
    std::ofstream(root / "broken.png") << "text";
    tjFree(bytes);
    tjDestroy(encoder);

    draw(
        "<SpriteNode name='a' tag='1' size='60 60' position='50 50' picture='file:grey.jpg'/>"
        "<ImageNode name='b' tag='1' size='6 6' picture='file:broken.jpg'/>"
        "<ImageNode name='c' tag='1' size='6 6' picture='file:broken.png'/>");
    EXPECT_EQ(at(50, 50), (Color{200, 200, 200}));
    ASSERT_EQ(painter.faults().size(), 2u);
    EXPECT_EQ(painter.faults().begin()->find("broken.jpg is no picture"), 0u);
}

TEST_F(Drawing, GivesALabelTheSizeOfItsText) {
    game.textMeasurer = &painter.textMeasurer();
    const LayoutModule module =
        game.load("<Node><LabelNode name='a' tag='1' size='9 9' text='a'/></Node>");
    const LayoutResult result = module.create();
    auto& label = result.root().at<LabelNode>("a");
    EXPECT_EQ(label.size(), (Size{9, 9}));
    label.setText("仙宗");
    const Size two = label.size();
    label.setText("仙宗仙宗\n");
    EXPECT_NEAR(label.size().width, 2 * two.width, 0.1);
    EXPECT_NEAR(label.size().height, 2 * two.height, 0.1);
    label.setText("");
    EXPECT_EQ(label.size(), Size{});
    // Without a written size, already its first text is measured.
    const LayoutModule bare = game.load("<Node><LabelNode name='a' tag='1' text='仙宗'/></Node>");
    EXPECT_EQ(bare.create().takeRoot()->at("a").size(), two);
}

TEST_F(Drawing, KeepsALabelsAnchorInItsPlace) {
    const std::string label = "<LabelNode name='a' tag='1' size='9 9' position='90 50' text='国国'";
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
    draw(label + " horizontalAlign='centre' verticalAlign='centre'/>");
    EXPECT_NEAR(drawnBox().x + drawnBox().width / 2, 35, 2);
    EXPECT_NEAR(drawnBox().y + drawnBox().height / 2, 50, 3);
    draw(label + " horizontalAlign='right'/>");
    EXPECT_NEAR(drawnBox().x + drawnBox().width, 60, 4);

    // A word that is broken gets no hyphen.
    const std::string word = "<LabelNode name='a' tag='1' autoSize='false' size='50 90' text='";
    draw(word + "iiiiiiiiiiiiiiiiiiiiiiii' position='50 50'/>");
    const Rectangle broken = drawnBox();
    draw(word + "iiiiiiiiiiii&#10;iiiiiiiiiiii' position='50 50'/>");
    EXPECT_NEAR(broken.width, drawnBox().width, 3);
}

TEST_F(Drawing, EdgesAndShadesText) {
    const std::string label =
        "<LabelNode name='a' tag='1' position='50 50' text='国' textColor='0 0 0'";
    draw(label + "/>");
    EXPECT_TRUE(isEmpty());
    draw(label + " outline='255 0 0 255 2'/>");
    const Rectangle outline = drawnBox();
    EXPECT_NEAR(outline.width, 20, 3);
    draw(label + " shadow='255 0 0 255 10 -20 0'/>");
    EXPECT_NEAR(drawnBox().x, outline.x + 12, 2);
    EXPECT_NEAR(drawnBox().y, outline.y + 22, 2);

    // It has bounds also on a canvas that has none.
    const auto unbounded = Cairo::RecordingSurface::create();
    const LayoutResult shaded = draw(label + " shadow='255 0 0 255 10 -20 3'/>");
    painter.draw(shaded.root(), Cairo::Context::create(unbounded));
    EXPECT_LT(unbounded->ink_extents().width, 150);
}

TEST_F(Drawing, DrawsADigitStripCellByCell) {
    // The cells of "0", "1" and "2" are red, half blue and red again.
    draw(
        "<DigitStripLabel name='a' tag='1' size='20 30' anchor='0 0' text='10'"
        " charMap='morvo_res/ui/art/0.png' cellWidth='10' cellHeight='30'/>");
    EXPECT_EQ(at(5, 85), blue);
    EXPECT_EQ(at(15, 85), red);
    EXPECT_EQ(at(25, 85), black);
    // A character without a cell leaves its place empty.
    draw(
        "<DigitStripLabel name='a' tag='1' size='20 30' anchor='0 0' text=',1'"
        " charMap='morvo_res/ui/art/0.png' cellWidth='10' cellHeight='30'/>");
    EXPECT_EQ(at(5, 85), black);
    EXPECT_EQ(at(15, 85), blue);
}

TEST_F(Drawing, ShowsThePlaceholderOfAnEmptyField) {
    LayoutResult result =
        draw("<InputField name='a' tag='1' size='90 30' anchor='0 0' placeholder='国国'/>");
    EXPECT_NEAR(drawnBox().width, 40, 5);
    result.root().find<InputField>("a")->type("国");
    draw(result.root());
    EXPECT_NEAR(drawnBox().width, 20, 5);
}

}  // namespace
}  // namespace morvo
