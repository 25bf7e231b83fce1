/*
 * Takes each layout found under MORVO_ROOT through loading, building, drawing, resizing, a touch
 * lookup and one animation step. Two things are checked per layout: no label or button shows a
 * missing-text marker, and the painter reports no faults.
 */
#include <gtest/gtest.h>

#include "morvo/draw/painter.h"
#include "morvo/layout/layout_loader.h"
#include "morvo/layout/string_table.h"
#include "morvo/scene/touch.h"
#include "support.h"

namespace morvo {
namespace {

/// The texts that a table lacks read like "VekString2[191]".
void expectNoMissingText(const Node& node) {
    // Stays empty for nodes of other kinds, which then pass the check.
    std::string text;
    if (node.kind() == NodeKind::label) text = static_cast<const LabelNode&>(node).text();
    if (node.kind() == NodeKind::button) text = static_cast<const ButtonNode&>(node).titleText;
    EXPECT_FALSE(text.starts_with("VekString")) << node.name << " lacks the text " << text;
    for (const auto& child : node.children()) expectNoMissingText(*child);
}

TEST(Screens, CanAllBeBuiltDrawnResizedTouchedAndPlayed) {
    const std::filesystem::path root = MORVO_ROOT;
    TestGame game;
    game.vekString1 = loadStringTable(root, "VekString1");
    game.vekString2 = loadStringTable(root, "VekString2");
    SpriteSheets sheets(root);
    Painter painter(sheets);
    // Has to come before services(), which passes on the pointer as it stands and would otherwise
    // hand over null.
    game.textMeasurer = &painter.textMeasurer();
    LayoutLoader loader(root, game.services());
    const std::vector<std::string> layouts = findLayouts(root);
    // Without this, an empty list would skip the loop and the test would pass.
    ASSERT_FALSE(layouts.empty());
    for (const std::string& path : layouts) {
        SCOPED_TRACE(path);
        const LayoutResult result = loader.load(path).create();
        Node& screen = result.root();
        expectNoMissingText(screen);
        const auto picture = Cairo::ImageSurface::create(Cairo::Surface::Format::ARGB32, 1136, 640);
        painter.draw(screen, Cairo::Context::create(picture));
        screen.resize({1400, 700});
        // Half of 1400 by 700, the middle of the resized screen.
        findTouched(screen, {700, 350});
        Playback(result.animation(), Repeat::forever).advance(1);
        EXPECT_EQ(painter.report().faults, std::set<std::string>());
    }
}

}  // namespace
}  // namespace morvo
