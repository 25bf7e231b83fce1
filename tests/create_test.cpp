/*
 * Checks what `create()` makes of a loaded layout: nodes, fields, texts, registered sheets and
 * tracks. Each test loads a small document through its own `TestGame`, creates one or more results
 * from it and looks at their nodes and fields. Loading and creating are separate steps where the
 * test is about which of the two does the work.
 */
#include <gtest/gtest.h>

#include "morvo/scene/container_nodes.h"
#include "morvo/scene/picture_nodes.h"
#include "morvo/scene/text_nodes.h"
#include "support.h"

namespace morvo {
namespace {

TEST(Create, BuildsEveryScreenAnew) {
    TestGame game;
    const LayoutModule module = game.load(R"(
        <Layer size="100 50"><PanelNode name="panel" tag="7" size="10 10">
          <LabelNode name="label" tag="8" text="before"/></PanelNode></Layer>)");
    const LayoutResult first = module.create();
    const LayoutResult second = module.create([](auto&&...) { return EventHandler(); });

    // Only the first result is changed, so a node or text shared between the two would show up in
    // the second.
    auto* changed = first.root().find<LabelNode>("label");
    changed->setText("after");
    changed->parent()->add(std::make_unique<PanelNode>());

    EXPECT_EQ(second.root().find<LabelNode>("label")->text(), "before");
    EXPECT_EQ(second.root().find("panel")->children().size(), 1u);
    EXPECT_EQ(second.root().find(8), second.root().find("label"));
    // A name that fits with a class that doesn't gives null from `find`, while `at` throws and
    // names the real class.
    EXPECT_EQ(second.root().find<ImageNode>("label"), nullptr);
    try {
        second.root().at<ImageNode>("label");
        ADD_FAILURE() << "there is no such image";
    } catch (const std::out_of_range& fault) {
        EXPECT_STREQ(fault.what(), "'label' below 'Layer' is another kind of node: LabelNode");
    }
    EXPECT_EQ(&second.extension(), game.resultExtension.get());
    EXPECT_EQ(second.fieldNames(), (LayoutResult::FieldNames{"animation", "root"}));
    EXPECT_EQ(second.field<ScreenTimeline>("animation"), &second.animation());
    EXPECT_EQ(second.field<Node>("root"), &second.root());
    // The panel exists, but the layout isn't marked as exposed, so it is no field.
    EXPECT_EQ(second.field<Node>("panel"), nullptr);
}

TEST(Create, RegistersTheSheetOfEveryFrameBeforeItsUse) {
    TestGame game;
    const LayoutModule module = game.load(R"(
        <Node duration="5">
          <ButtonNode name="a" tag="1" size="9 9" disabledPicture="morvo_res/ui/common_/tips/c.png"
                      normalPicture="morvo_res/ui/bag/a.png" pressedPicture="file:morvo_res/ui/bag/a.png"/>
          <SpriteNode name="b" tag="2" size="9 9" picture="morvo_res/icon/vip/vip0.png">
            <pictureTrack>
              <keyframe frameIndex="0" picture="morvo_res/ui/firsttopup/effect/10000.png"/>
              <keyframe frameIndex="5" picture="morvo_res/ui/firsttopup/effect/10001.png"/>
            </pictureTrack>
          </SpriteNode>
          <ImageNode name="c" tag="3" size="9 9" picture="morvo_res/ui/common_/a.png"/>
        </Node>)");
    // Loading alone registers nothing; the sheets are due when `create()` runs.
    EXPECT_TRUE(game.frameCache.registered.empty());
    module.create();
    // The button's normal picture comes before its disabled one, though written after it, and its
    // `file:` picture adds nothing. The keyframes' sheets follow after the last node's. A sheet is
    // listed again for a further use, and the subfolder `tips` doesn't count: `common_/tips/c.png`
    // leads to `common_/0.plist`.
    EXPECT_EQ(game.frameCache.registered,
              (std::vector<std::string>{
                  "morvo_res/ui/bag/0.plist", "morvo_res/ui/common_/0.plist",
                  "morvo_res/icon/vip/0.plist", "morvo_res/ui/common_/0.plist",
                  "morvo_res/ui/firsttopup/0.plist", "morvo_res/ui/firsttopup/0.plist"}));
}

TEST(Create, ReadsTheStringTablesWhileItBuilds) {
    TestGame game;
    const LayoutModule module = game.load(R"(
        <Node><ButtonNode name="button" tag="1" size="9 9" titleEntry="12"/>
              <LabelNode name="label" tag="2" textEntry="12"/></Node>)");
    // Both nodes ask for entry 12, the button in one table and the label in the other, so a mix-up
    // would show. The tables are filled only after loading.
    game.vekString1.set(12, "title");
    const LayoutResult early = module.create();
    game.vekString2.set(12, "text");
    const LayoutResult late = module.create();

    EXPECT_EQ(early.root().find<ButtonNode>("button")->titleText, "title");
    EXPECT_EQ(early.root().find<LabelNode>("label")->text(), "VekString2[12]");
    EXPECT_EQ(late.root().find<LabelNode>("label")->text(), "text");
}

TEST(Create, ExposesEveryNodeUnderItsName) {
    TestGame game;
    const LayoutResult result = game.load(R"(
        <Layer size="100 50" exposed="true" speed="0.5">
          <PanelNode name="panel" tag="1" size="9 9"><LabelNode name="twice" tag="2" text="a"/></PanelNode>
          <ImageNode name="twice" tag="3" size="9 9" picture="file:a.png"/>
          <PanelNode name="root" tag="4" size="9 9"/>
          <clip name="animation0" startIndex="0" endIndex="95"/>
        </Layer>)")
                                    .create();

    EXPECT_EQ(result.fieldNames(), (LayoutResult::FieldNames{"Layer", "panel", "twice", "root",
                                                             "animation", "animation0"}));
    EXPECT_EQ(result.field<Node>("Layer"), &result.root());
    // The screen's root keeps this name, although a panel with tag 4 claims it too.
    EXPECT_EQ(result.field<Node>("root"), &result.root());
    // Of two nodes with one name the later one wins: the image with tag 3, not the label with tag
    // 2.
    EXPECT_EQ(result.field<ImageNode>("twice")->tag, 3);
    EXPECT_EQ(result.field<LabelNode>("twice"), nullptr);
    EXPECT_EQ(result.field<Clip>("animation0"), result.animation().findClip("animation0"));
    EXPECT_EQ(result.field<Clip>("animation0")->endIndex, 95);
    EXPECT_EQ(result.animation().speed, 0.5);

    // A field doesn't keep its node alive; it turns null when the node is gone.
    result.root().removeChildren();
    EXPECT_EQ(result.field<Node>("panel"), nullptr);
}

TEST(Create, BindsEveryTrackToTheNodeInWhichItStands) {
    TestGame game;
    // All three images share name and tag, so a track bound by either could land on the wrong one.
    const std::string arrow =
        "<ImageNode name='arrow' tag='1' size='9 9' position='1 2' picture='file:a.png'>";
    const auto track = [](const std::string& value) {
        return "<positionTrack><keyframe frameIndex='0' value='" + value + "'/></positionTrack>";
    };
    const LayoutResult result =
        game.load("<Node>" + arrow + "</ImageNode>" + arrow + track("3 4") + "</ImageNode>" +
                  arrow + track("5 6") + "</ImageNode></Node>")
            .create();
    result.animation().show(0);
    const auto arrows = result.root().children();
    // Has no track and keeps the position from its own attribute.
    EXPECT_EQ(arrows[0]->position, (Vec2{1, 2}));
    EXPECT_EQ(arrows[1]->position, (Vec2{3, 4}));
    EXPECT_EQ(arrows[2]->position, (Vec2{5, 6}));
}

}  // namespace
}  // namespace morvo
