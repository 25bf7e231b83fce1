/*
 * Drives a scene as a game does: it builds small trees from layout text or by hand, then resizes,
 * touches, types or lets time pass, and compares places, sizes and the names of touched nodes. Y
 * runs upwards, so a list starts at its top and its offset grows as a finger moves up. A Finger
 * keeps the node it came down on, and its destruction lets go of what it drags. Timelines write
 * into the nodes of the tree, either through show or through a Playback.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <type_traits>
#include <utility>

#include "morvo/scene/container_nodes.h"
#include "morvo/scene/picture_nodes.h"
#include "morvo/scene/text_nodes.h"
#include "morvo/scene/timeline.h"
#include "morvo/scene/touch.h"
#include "support.h"

namespace morvo {
namespace {

// For places that come out of divisions or are written here with three decimals. Values that must
// be exact are compared with EXPECT_EQ.
void expectNear(Vec2 actual, Vec2 expected) {
    EXPECT_NEAR(actual.x, expected.x, 1e-3);
    EXPECT_NEAR(actual.y, expected.y, 1e-3);
}

// The parent grows from 1000 by 500 to 1200 by 600, so a share of the width grows by 1.2, while a
// pinned edge keeps its distance in points. A button's position is its centre; a panel's is its
// lower left corner unless an anchor is given.
TEST(Resize, ReachesEveryLevelThroughTheLayoutRules) {
    TestGame game;
    const LayoutResult result = game.load(R"(
        <Layer size="1000 500">
          <PanelNode name="full" tag="1" size="1000 500" keepPercentPosition="x y"
                     keepPercentSize="width height">
            <PanelNode name="half" tag="1" size="500 100" position="250 400" keepPercentSize="width"/>
            <ButtonNode name="right" tag="1" size="100 50" position="940 400" horizontalPin="right"/>
            <ButtonNode name="left" tag="1" size="100 50" position="940 400" horizontalPin="left"/>
            <PanelNode name="top" tag="1" size="300 110" position="0 440" anchor="0 0.4" verticalPin="top"/>
            <ImageNode name="middle" tag="1" size="10 10" position="500 250" picture="file:a.png"
                       keepPercentPosition="x"/>
            <ImageNode name="low" tag="1" size="30 20" position="700 100" anchor="0.2 0.3"
                       picture="file:a.png" keepPercentPosition="y" keepPercentSize="height"/>
            <ImageNode name="corner" tag="1" size="200 50" position="900 15" anchor="0.75 0.1"
                       picture="file:a.png" horizontalPin="right" verticalPin="bottom"
                       keepPercentSize="width height"/>
          </PanelNode>
          <PanelNode name="still" tag="1" size="100 100" position="800 400"/>
        </Layer>)")
                                    .create();
    Node& root = result.root();
    root.at("full").position.x = 30;  // as a game may, until its place counts again
    root.resize({1200, 600});

    EXPECT_EQ(root.find("full")->size(), (Size{1200, 600}));
    // The share comes from the place in the document, 0 of 1000. Taken from the moved place, 30
    // would have become 36.
    expectNear(root.find("full")->position, {0, 0});
    EXPECT_EQ(root.find("half")->size(), (Size{600, 100}));
    expectNear(root.find("half")->position, {250, 400});
    // The right edge stood at 940 + 50 = 990, 10 from the parent's; now it is at 1190, and the
    // centre 50 before it.
    expectNear(root.find("right")->position, {1140, 400});
    expectNear(root.find("left")->position, {940, 400});
    // The top edge is 0.6 of the height above the position: 440 + 66 = 506, 6 above the parent. It
    // stays 6 above 600, so the position is 606 - 66 = 540.
    expectNear(root.find("top")->position, {0, 540});
    expectNear(root.find("middle")->position, {600, 250});
    // The height is 20 of 500, or 4 percent, which makes 24 of 600. The width has no rule and
    // stays.
    EXPECT_EQ(root.find("low")->size(), (Size{30, 24}));
    expectNear(root.find("low")->position, {700, 120});
    // Its right edge stays 50 points from the parent's, its lower one 10.
    EXPECT_EQ(root.find("corner")->size(), (Size{240, 60}));
    // The size changes first and the pins use the new one: 1200 - 50 - 0.25 * 240 = 1090, and 10 +
    // 0.1 * 60 = 16.
    expectNear(root.find("corner")->position, {1090, 16});
    expectNear(root.find("still")->position, {800, 400});
}

// A share of a width or height of zero has no value, so the rules have to leave place and size as
// they were.
TEST(Resize, LeavesANodeWhoseParentHadNoSizeWhereItIs) {
    TestGame game;
    const LayoutResult result = game.load(R"(
        <Node><PanelNode name="row" tag="1" size="40 20" position="5 6" keepPercentPosition="x y"
                         keepPercentSize="width height"/></Node>)")
                                    .create();
    result.root().resize({300, 200});
    expectNear(result.root().at("row").position, {5, 6});
    EXPECT_EQ(result.root().at("row").size(), (Size{40, 20}));
}

// The section is pinned to the top of the inner area, 80 high, and not to the view. Making the
// view higher therefore moves nothing; making the inner area 200 high does.
TEST(Resize, LeavesTheContentOfAScrollAreaToItsInnerArea) {
    TestGame game;
    const LayoutResult result = game.load(R"(
        <Layer size="100 100"><ScrollNode name="scroll" tag="1" size="100 50" innerSize="100 80">
          <PanelNode name="section" tag="1" size="100 20" position="0 80" anchor="0 1" verticalPin="top"/>
        </ScrollNode></Layer>)")
                                    .create();
    auto* scroll = result.root().find<ScrollNode>("scroll");
    scroll->resize({100, 60});
    expectNear(scroll->find("section")->position, {0, 80});
    scroll->resizeInnerArea({100, 200});
    expectNear(scroll->find("section")->position, {0, 200});
}

TEST(Tree, HandsOverWhatStandsBelow) {
    GroupNode top;
    // The method add returns the node it took in, so the second add puts the child one level
    // deeper. This shows that remove also finds a node that isn't a direct child.
    Node& child = top.add(std::make_unique<GroupNode>()).add(std::make_unique<GroupNode>());
    const std::unique_ptr<Node> removed = top.remove(child);
    EXPECT_EQ(removed.get(), &child);
    EXPECT_TRUE(top.children()[0]->children().empty());
    // The child is still alive in removed, but it stands no longer below top.
    EXPECT_THROW(top.remove(child), std::invalid_argument);
    EXPECT_THROW(top.add(nullptr), std::invalid_argument);
}

TEST(Tree, TakesNoNodeIntoItself) {
    std::unique_ptr<Node> top = std::make_unique<GroupNode>();
    Node& below = top->add(std::make_unique<GroupNode>()).add(std::make_unique<GroupNode>());
    // Taking it would close a ring of owners that nobody outside holds. The refused call must also
    // leave the tree with the caller, because the next lines still go through top.
    EXPECT_THROW(below.add(std::move(top)), std::invalid_argument);
    EXPECT_THROW(top->add(std::move(top)), std::invalid_argument);
    EXPECT_EQ(below.parent()->parent(), top.get());
}

TEST(List, ArrangesItsItems) {
    TestGame game;
    const LayoutModule row = game.load(R"(<Layer size="40 20"/>)");
    // A row without a size of its own is as large as what it holds.
    const LayoutModule bareRow =
        game.load(R"(<Node><PanelNode name="a" tag="1" size="40 20" position="5 -3"/></Node>)");
    // The corners are the lower left ones of the three items that remain, in list order.
    struct Case {
        ListDirection direction;
        ItemGravity gravity;
        std::vector<Vec2> corners;
    };
    // The list is 100 by 100 and a row 40 by 20 with 3 between. Downwards the rows start at 100 -
    // 20 = 80, then 80 - 3 - 20 = 57, then 34. Centred, they begin at (100 - 40) / 2 = 30.
    // Sideways the step is 40 + 3 = 43, and the centred height is (100 - 20) / 2 = 40.
    const Case cases[] = {
        {ListDirection::vertical, ItemGravity::start, {{0, 80}, {0, 57}, {0, 34}}},
        {ListDirection::vertical, ItemGravity::centre, {{30, 80}, {30, 57}, {30, 34}}},
        {ListDirection::horizontal, ItemGravity::start, {{0, 80}, {43, 80}, {86, 80}}},
        {ListDirection::horizontal, ItemGravity::centre, {{0, 40}, {43, 40}, {86, 40}}},
    };
    for (const Case& example : cases) {
        ListNode list;
        list.direction = example.direction;
        list.itemGravity = example.gravity;
        list.itemSpacing = 3;
        list.resize({100, 100});
        Node& removed = list.add(row.create().takeRoot());
        Node& growing = list.add(row.create().takeRoot());
        // Small while the later rows are added and back to full size after the removal, so the
        // places are right only if the list arranges itself after both changes.
        growing.resize({30, 10});
        list.add(bareRow.create().takeRoot());
        list.add(row.create().takeRoot());
        list.remove(removed);
        growing.resize({40, 20});

        expectNear(list.children()[0]->position, example.corners[0]);
        const Vec2 second = list.children()[1]->position;
        // This row has no size, so its position is its origin. The corner of what it holds lies 5
        // to the right and 3 below.
        expectNear({second.x + 5, second.y - 3}, example.corners[1]);
        expectNear(list.children()[2]->position, example.corners[2]);
    }
}

TEST(List, PlacesTheItemsAfterOneThatGrows) {
    ListNode list;
    list.resize({10, 100});
    for (int item = 0; item < 5; ++item) list.add(std::make_unique<PanelNode>()).resize({10, 10});
    const auto items = list.children();
    // The first item's growth moves the others down by 1. This item must come out at 79, its
    // computed place, and not at 85 - 1 = 84, so the list may not just shift what is there.
    items[1]->position.y += 5;  // as a timeline may
    items[0]->resize({10, 11});
    for (std::size_t item = 0; item < items.size(); ++item) {
        expectNear(items[item]->position, {0, 89.0 - 10 * static_cast<double>(item)});
    }
}

// A change in a row has to travel up: the inner list takes a new size from its rows, and the outer
// list then moves what stands after it.
TEST(List, IsFilledWithCopiesOfATemplateRowThatGrow) {
    TestGame game;
    const LayoutResult screen = game.load(R"(
        <Layer size="100 100">
          <ListNode name="list" tag="1" size="100 60" itemGravity="centre" itemSpacing="3"/>
          <PanelNode name="template" tag="2" size="100 20">
            <LabelNode name="name" tag="3" position="50 10" text="?"/></PanelNode>
        </Layer>)")
                                    .create();
    auto& list = screen.root().at<ListNode>("list");
    // The rows stand in a list without a size, which is as large as they are.
    Node& inner = list.add(std::make_unique<ListNode>());
    Node& below = list.add(std::make_unique<PanelNode>());
    for (const std::string name : {"one", "two", "three"}) {
        // A copy of the template each time, and not of the first row.
        Node& row = inner.add(screen.root().at("template").copy());
        EXPECT_EQ(row.at<LabelNode>("name").text(), "?");
        row.at<LabelNode>("name").setText(name);
        EXPECT_EQ(row.at("name").parent()->parent()->parent(), &list);
    }
    // The three rows fill the 60 points of the list, then come 3 of spacing, which gives -3. The
    // panel has no width, so its centred place is x = 50.
    expectNear(below.position, {50, -3});
    inner.children()[1]->resize({100, 30});
    // A list without a size hangs down from its origin: the rows end at -20, -50 and -70.
    expectNear(inner.children()[2]->position, {0, -70});
    expectNear(below.position, {50, -13});
    list.resize({100, 90});
    // From the new top: 90 - 70 - 3 = 17. With the inner list empty, it is 90 - 0 - 3 = 87.
    expectNear(below.position, {50, 17});

    inner.removeChildren();
    EXPECT_TRUE(inner.children().empty());
    expectNear(below.position, {50, 87});
}

TEST(List, ShowsEveryItemAndStandsStillWithoutASize) {
    ListNode list;
    Node& item = list.add(std::make_unique<ButtonNode>());
    item.resize({100, 20});
    // The item lies between y = -20 and 0, outside the empty rectangle of the list, and is touched
    // all the same: without a size the list cuts nothing off.
    EXPECT_EQ(findTouched(list, {50, -10}), &item);
    Finger pull(list, {50, -10});
    EXPECT_EQ(pull.tapped(), &item);
    // Twenty points end the tap, but a list as large as its content has nowhere to scroll.
    pull.moveTo({50, -30});
    EXPECT_EQ(pull.tapped(), nullptr);
    EXPECT_EQ(list.scrollOffset(), Vec2());
}

// A screen with three containers side by side, each 100 by 100: a list, a scroll area and pages. A
// test gets a screen of its own, so offsets don't carry over.
class Scrolling : public testing::Test {
  protected:
    /// Moves the finger by 12 points more, from which on the content follows.
    void drag(Vec2 from, Vec2 to) {
        const Vec2 delta = to - from;
        const double roll = 12 * screen.root().scale.x;
        const bool isSideways = std::fabs(delta.x) > std::fabs(delta.y);
        const Vec2 more{isSideways ? std::copysign(roll, delta.x) : 0,
                        isSideways ? 0 : std::copysign(roll, delta.y)};
        Finger finger(screen.root(), from);
        finger.moveTo(from + more);
        finger.moveTo(to + more);
    }
    // The point has to lie over a node that catches touches, since findTouched gives null
    // elsewhere.
    std::string touched(Vec2 point) { return findTouched(screen.root(), point)->name; }

    TestGame game;
    // The list holds 3 * 60 = 180 points and so scrolls by up to 80, the row in it holds 160 and
    // scrolls by 60, and the scroll area by 150 - 100 = 50. The expected ends in the tests rest on
    // these numbers.
    const LayoutResult screen = game.load(R"(
        <Layer size="300 100">
          <ListNode name="list" tag="1" size="100 100">
            <ButtonNode name="first" tag="1" size="100 60"/>
            <ButtonNode name="second" tag="1" size="100 60"/>
            <ListNode name="row" tag="1" size="100 60" direction="horizontal">
              <ButtonNode name="left" tag="1" size="80 60"/>
              <ButtonNode name="right" tag="1" size="80 60"/>
            </ListNode>
          </ListNode>
          <ScrollNode name="scroll" tag="1" size="100 100" position="100 0" innerSize="100 150"
                      bounce="true">
            <ButtonNode name="lowest" tag="1" size="100 50" anchor="0 0"/>
          </ScrollNode>
          <PageNode name="pages" tag="1" size="100 100" position="200 0">
            <PanelNode name="one" tag="1" size="100 100" touchable="true"/>
            <PanelNode name="two" tag="1" size="100 100" touchable="true"/>
            <PanelNode name="three" tag="1" size="100 100" touchable="true"/>
          </PageNode>
        </Layer>)")
                                    .create();
    // Points into screen and must be declared after it.
    PageNode& pages = screen.root().at<PageNode>("pages");
};

TEST_F(Scrolling, MovesAListToItsEnds) {
    auto& list = screen.root().at<ListNode>("list");
    EXPECT_EQ(touched({50, 70}), "first");
    // Pulling down at the start moves nothing, yet 20 points are too many for a tap.
    Finger pull(screen.root(), {50, 90});  // at the list's start
    pull.moveTo({50, 70});
    EXPECT_FALSE(pull.tapped());
    drag({50, 10}, {50, 50});
    EXPECT_EQ(touched({50, 70}), "second");
    EXPECT_FALSE(list.isAtEnd());
    // Growth changes the end but not the offset: the content is now 200 high, so the end lies at
    // 100.
    list.children()[0]->resize({100, 80});
    EXPECT_EQ(list.scrollOffset(), (Vec2{0, 40}));
    drag({50, 10}, {50, 990});
    EXPECT_EQ(list.scrollOffset(), (Vec2{0, 100}));
    EXPECT_TRUE(list.isAtEnd());
    // Without the first item, 120 points are left and the end is at 20, so the offset of 100 has
    // to come back to it.
    list.remove(*list.children()[0]);
    EXPECT_EQ(list.scrollOffset(), (Vec2{0, 20}));
    drag({50, 10}, {50, -990});
    EXPECT_EQ(list.scrollOffset(), Vec2());
}

TEST_F(Scrolling, FollowsADragThatLeansOrBends) {
    auto& list = screen.root().at<ListNode>("list");
    Finger bending(screen.root(), {10, 10});
    // The list can't follow sideways, but these 50 points use up the roll of a tap. The 20 points
    // upwards that come next count in full.
    bending.moveTo({60, 10});
    EXPECT_FALSE(bending.tapped());
    bending.moveTo({70, 30});
    EXPECT_EQ(list.scrollOffset(), (Vec2{0, 20}));
    Finger(screen.root(), {10, 10}).moveTo({90, 50});
    // The way is (80, 40), 89.443 long. The 12 points of roll are taken along it, which leaves 40
    // * (1 - 12 / 89.443) = 34.633 to add to the 20 from before.
    expectNear(list.scrollOffset(), {0, 54.633});

    auto& inPage = static_cast<ListNode&>(pages.at("one").add(std::make_unique<ListNode>()));
    inPage.resize({100, 100});
    inPage.add(std::make_unique<PanelNode>()).resize({100, 300});
    Finger arc(screen.root(), {250, 10});
    // The start leans sideways, as if to turn the page, and is just longer than 12 points. The 48
    // points upwards that follow must still reach the list in the page.
    arc.moveTo({237, 12});
    arc.moveTo({237, 60});
    EXPECT_EQ(inPage.scrollOffset(), (Vec2{0, 48}));
}

TEST_F(Scrolling, WaitsAtAnEndForTheFingerToTurnBack) {
    Finger finger(screen.root(), {50, 90});
    finger.moveTo({50, 50});
    // The 40 points pulled down at the start aren't stored up, so the list follows the first 10
    // points of the way back.
    finger.moveTo({50, 60});
    EXPECT_EQ(screen.root().at<ListNode>("list").scrollOffset(), (Vec2{0, 10}));
}

TEST_F(Scrolling, LeavesUpAndDownToTheListAroundPages) {
    ListNode list;
    list.resize({100, 100});
    Node& inner = list.add(std::make_unique<PageNode>());
    inner.resize({100, 150});
    for (int page = 0; page < 2; ++page) inner.add(std::make_unique<PanelNode>());
    // Pages move sideways only, so the outer list takes the move: 32 points less the 12 of roll.
    Finger(list, {50, 10}).moveTo({50, 42});
    EXPECT_EQ(list.scrollOffset(), (Vec2{0, 20}));
}

TEST_F(Scrolling, MovesTheInnermostContainerThatCanFollow) {
    auto& list = screen.root().at<ListNode>("list");
    screen.root().scale = {0.5, 0.5};
    // At half scale, 90 on the stage are 180 points, more than the 80 the list has, so it stands
    // at its end.
    drag({25, 5}, {25, 95});  // the row lies under the finger now
    EXPECT_EQ(touched({45, 5}), "right");
    drag({45, 5}, {25, 6});
    // Twenty on the stage are 40 points in the row. The next drag asks for 80 more and stops at
    // the row's end, 60.
    EXPECT_EQ(screen.root().at<ListNode>("row").scrollOffset(), (Vec2{40, 0}));
    EXPECT_EQ(touched({25, 5}), "right");
    drag({45, 5}, {5, 6});
    EXPECT_EQ(screen.root().at<ListNode>("row").scrollOffset(), (Vec2{60, 0}));
    // Mostly downwards, which the row can't follow: the list around it goes back from 80 by 20
    // points.
    drag({25, 5}, {26, -5});
    EXPECT_EQ(list.scrollOffset(), (Vec2{0, 60}));

    // On a large screen a finger that taps rolls by more pixels, but by no more points.
    screen.root().scale = {2, 2};
    // At double scale, a move of 22 is 11 points and still a tap, while 26 is 13 points. The list
    // then moves by the 1 point beyond the roll, from 60 to 61, and by 2 more at the end.
    Finger finger(screen.root(), {100, 20});
    finger.moveTo({100, 42});
    EXPECT_TRUE(finger.tapped());
    finger.moveTo({100, 46});
    EXPECT_FALSE(finger.tapped());
    EXPECT_EQ(list.scrollOffset(), (Vec2{0, 61}));
    finger.moveTo({100, 50});
    EXPECT_EQ(list.scrollOffset(), (Vec2{0, 63}));
}

TEST_F(Scrolling, SpringsBackWhereItMayBeDraggedPastAnEnd) {
    auto& scroll = screen.root().at<ScrollNode>("scroll");
    {
        Finger finger(screen.root(), {150, 18});
        finger.moveTo({150, 30});
        finger.moveTo({150, 100});
        // The end is at 50, so the content is held 20 points past it.
        EXPECT_EQ(scroll.scrollOffset(), (Vec2{0, 70}));
        // No finger holds the copy, so it stands at the end itself.
        EXPECT_EQ(static_cast<ScrollNode&>(*scroll.copy()).scrollOffset(), (Vec2{0, 50}));
        scroll.scrollTo({0, 999});  // holds it no further past the end
        EXPECT_EQ(scroll.scrollOffset(), (Vec2{0, 70}));
        scroll.resizeInnerArea({100, 100});
        finger.moveTo({150, 90});
        // The end is at 0 now. The 20 points past it remain under the finger, and 10 of them are
        // taken back.
        EXPECT_EQ(scroll.scrollOffset(), (Vec2{0, 10}));
        scroll.resizeInnerArea({100, 150});
        scroll.scrollTo({0, 999});
    }
    // The finger left with the end of the block, and the content went back to its end at 50.
    EXPECT_EQ(scroll.scrollOffset(), (Vec2{0, 50}));
    EXPECT_EQ(touched({150, 49}), "lowest");

    scroll.scrollTo({0, 999});
    drag({150, 80}, {150, 60});
    EXPECT_EQ(scroll.scrollOffset(), (Vec2{0, 30}));
}

TEST_F(Scrolling, StopsAtTheEndsWhereItMayNotBounce) {
    ScrollNode scroll;
    scroll.resize({100, 80});
    scroll.resizeInnerArea({130, 150});
    Finger finger(scroll, {62, 10});
    finger.moveTo({50, 10});
    // The first move used up the roll without scrolling. The area moves both ways, up to 130 - 100
    // = 30 across and 150 - 80 = 70 upwards. Each pair is a point and the offset there: what is
    // pulled beyond an end is dropped, so from (50, 200) to (50, 190) the offset falls from 70 to
    // 60 at once.
    const std::pair<Vec2, Vec2> steps[] = {
        {{50, 30}, {0, 20}},  {{50, 200}, {0, 70}},  {{50, 190}, {0, 60}},  {{30, 190}, {20, 60}},
        {{0, 190}, {30, 60}}, {{10, 190}, {20, 60}}, {{10, 187}, {20, 57}}, {{90, 10}, {0, 0}},
    };
    for (const auto& [point, offset] : steps) {
        finger.moveTo(point);
        EXPECT_EQ(scroll.scrollOffset(), offset);
    }
}

TEST_F(Scrolling, LeavesToTheOuterContainerWhatTheInnerOneCantFollow) {
    ListNode outer;
    outer.resize({100, 100});
    auto& inner = static_cast<ListNode&>(outer.add(std::make_unique<ListNode>()));
    for (ListNode* list : {&inner, &outer}) {
        list->add(std::make_unique<PanelNode>()).resize({100, 150});
    }
    // Comes after filling: with a size smaller than its content, the inner list can scroll by 50.
    inner.resize({100, 100});
    Finger(outer, {50, 10}).moveTo({50, 200});
    // The drag goes on far beyond the inner list's end, but stays with that list. The outer one
    // still stands at 0, as the sum further down shows.
    EXPECT_EQ(inner.scrollOffset(), (Vec2{0, 50}));
    {
        Finger finger(outer, {50, 10});
        finger.moveTo({65, 13});  // begins aslant
        finger.moveTo({65, 30});
        finger.moveTo({65, 90});
    }
    EXPECT_EQ(inner.scrollOffset(), (Vec2{0, 50}));
    // The inner list is at its end, so the outer one follows. The first move, (15, 3), is 15.297
    // long and leaves 3 * (1 - 12 / 15.297) = 0.647 after the roll; then come 17 and 60.
    expectNear(outer.scrollOffset(), {0, 77.647});

    // The place outlasts the content, also under a finger.
    Finger finger(outer, {50, 18});
    finger.moveTo({50, 30});
    finger.moveTo({50, 40});
    outer.removeChildren();
    // With no content there is nothing to follow, so these 10 points don't count: 77.647 + 10 =
    // 87.647 is what the new content finds.
    finger.moveTo({50, 50});
    outer.add(std::make_unique<PanelNode>()).resize({100, 300});
    expectNear(outer.scrollOffset(), {0, 87.647});
}

TEST_F(Scrolling, EndsWithWhatIsDragged) {
    Finger finger(screen.root(), {50, 18});
    finger.moveTo({50, 30});
    finger.moveTo({50, 40});
    // The list leaves the tree but lives on in this variable, and the drag goes on with it: 10
    // points before and 10 after. Being declared after the finger, it is destroyed first, so the
    // finger also has to bear the end of what it dragged.
    const std::unique_ptr<Node> list = screen.root().remove(screen.root().at("list"));
    finger.moveTo({50, 50});
    EXPECT_EQ(static_cast<ListNode&>(*list).scrollOffset(), (Vec2{0, 20}));
    screen.root().removeChildren();
    // Nothing to compare: the move just has to get through with the tree emptied.
    finger.moveTo({50, 60});
}

TEST_F(Scrolling, TurnsOnePageAtATime) {
    EXPECT_EQ(touched({250, 50}), "one");
    Finger upwards(screen.root(), {250, 50});
    upwards.moveTo({250, 70});
    EXPECT_FALSE(upwards.tapped());
    // Ten points across are too few to turn a page; the 60 further down are enough.
    drag({250, 50}, {240, 50});
    EXPECT_EQ(touched({250, 50}), "one");
    drag({280, 10}, {220, 90});  // mostly upwards, as a list in the page is dragged
    EXPECT_EQ(touched({250, 50}), "one");
    drag({280, 50}, {220, 50});
    EXPECT_EQ(touched({250, 50}), "two");
    {
        Finger finger(screen.root(), {290, 50});
        // Many small steps in one touch still turn a single page.
        for (double x = 280; x >= 210; x -= 10) finger.moveTo({x, 50});
        // A copy has no part in the drag.
        const std::unique_ptr<Node> copy = pages.copy();
        Finger(*copy, {290, 50}).moveTo({270, 50});
        // The copy's own drag is 20 points less the roll, too little to turn. Had it taken over
        // the 80 points of the original's drag, it would have turned.
        EXPECT_EQ(static_cast<PageNode&>(*copy).shownPage(), 1);
    }
    EXPECT_EQ(touched({250, 50}), "three");
    // On the last page there is nothing to turn to.
    drag({280, 50}, {220, 50});
    EXPECT_EQ(touched({250, 50}), "three");
    drag({220, 50}, {280, 50});
    EXPECT_EQ(touched({250, 50}), "two");
}

TEST_F(Scrolling, StaysWithThePageThatShows) {
    pages.turnTo(1);
    // The number of the shown page falls from 1 to 0 here; the page itself has to stay.
    pages.remove(pages.at("one"));
    EXPECT_EQ(touched({250, 50}), "two");
    pages.remove(pages.at("three"));
    EXPECT_EQ(touched({250, 50}), "two");
    pages.add(std::make_unique<PanelNode>());
    EXPECT_EQ(touched({250, 50}), "two");

    pages.removeChildren();
    // Without pages, the container itself catches the touch.
    EXPECT_EQ(touched({250, 50}), "pages");
    // Asked for while there are no pages, the number is kept until they come, so "five" shows.
    pages.turnTo(1);
    for (const std::string name : {"four", "five", "six"}) {
        Node& page = pages.add(std::make_unique<PanelNode>());
        page.name = name;
        page.touchable = true;
        page.resize({100, 100});
    }
    EXPECT_EQ(touched({250, 50}), "five");

    // A number beyond the end means the last page. It isn't kept as 99: after the removal "five"
    // shows, and a page added later doesn't take over.
    pages.turnTo(99);
    EXPECT_EQ(touched({250, 50}), "six");
    const std::unique_ptr<Node> last = pages.remove(pages.at("six"));
    EXPECT_EQ(touched({250, 50}), "five");
    pages.add(last->copy());
    EXPECT_EQ(touched({250, 50}), "five");
    pages.removeChildren();
    pages.add(last->copy());
    EXPECT_EQ(touched({250, 50}), "six");
}

// The limit counts characters and not bytes, since one of these signs takes three bytes in UTF-8.
// It cuts what is typed and leaves the text that is there.
TEST(InputField, RefusesWhatGoesBeyondAnEnforcedLimit) {
    TestGame game;
    const LayoutResult form = game.load(R"(
        <Node><InputField name="short" tag="1" size="9 9" maxLength="4"/>
              <InputField name="usual" tag="2" size="9 9" maxLengthOn="true"/></Node>)")
                                  .create();
    auto& field = form.root().at<InputField>("short");
    field.type("一二三四五");
    // The length of 4 is given but not switched on, so five characters stay.
    EXPECT_EQ(field.text, "一二三四五");

    field.text.clear();
    field.maxLengthOn = true;
    field.type("一二a");
    // Three of four places are taken, so one of these two characters fits; the next call adds
    // nothing.
    field.type("四五");
    field.type("六");
    EXPECT_EQ(field.text, "一二a四");

    auto& usual = form.root().at<InputField>("usual");
    usual.type("一二三四五六七八九十一");
    // Without a length in the document, the limit is 10, so the eleventh character is dropped.
    EXPECT_EQ(usual.text, "一二三四五六七八九十");
}

TEST(Button, MayLackAPicture) {
    const ButtonNode button;
    EXPECT_FALSE(button.pressedPicture);
    // A reference without a picture has to answer with an empty path, so drawing code can ask
    // before it looks at the picture.
    EXPECT_EQ(button.pressedPicture.picturePath(), "");
}

// The last ending decides, in large or small letters: "a.jpg.png" counts as a png in spite of the
// ".jpg" in it.
TEST(Sprite, BlendsAsItsPictureNeeds) {
    SpriteNode sprite;
    sprite.picture = ImageRef::plainFile("a.JPG");
    EXPECT_EQ(sprite.blend(), (Blend{770, 771}));
    sprite.picture = ImageRef::plainFile("a.jpg.png");
    EXPECT_EQ(sprite.blend(), (Blend{1, 771}));
}

TEST(DigitStrip, IsAsLongAsItsText) {
    DigitStripLabel strip;
    strip.cellWidth = 16;
    strip.cellHeight = 21;
    strip.setText("12仙3");
    // Four characters of 16 points make 64. The sign that is no digit takes a cell too, and one
    // cell rather than one for each of its bytes.
    EXPECT_EQ(strip.size(), (Size{64, 21}));
}

TEST(Touch, GoesToTheTopmostNodeThatShowsAndCatchesIt) {
    TestGame game;
    const LayoutResult result = game.load(R"(
        <Layer size="200 100">
          <PanelNode name="base" tag="1" size="200 100" touchable="true">
            <ButtonNode name="button" tag="1" size="40 20" position="50 50"/>
            <ImageNode name="picture" tag="1" size="40 20" position="50 50" picture="file:a.png"/>
            <PanelNode name="hidden" tag="1" size="200 100" touchable="true" visible="false"/>
            <PanelNode name="window" tag="1" size="30 30" position="100 0" clipping="true">
              <ButtonNode name="clipped" tag="1" size="60 20" position="30 10"/>
            </PanelNode>
            <ButtonNode name="turned" tag="1" size="40 10" position="170 50" rotationSkew="90 90"/>
            <ButtonNode name="edgeOn" tag="1" size="40 40" position="100 50" rotationSkew="0 90"/>
            <ScrollNode name="scroll" tag="1" size="20 20" position="0 80" innerSize="20 50">
              <ButtonNode name="first" tag="1" size="20 10" anchor="0 0" position="0 40"/>
            </ScrollNode>
          </PanelNode>
          <PanelNode name="beside" tag="1" size="50 50" position="200 0" touchable="true"/>
        </Layer>)")
                                    .create();
    const auto touched = [&](Vec2 point) {
        const Node* node = findTouched(result.root(), point);
        return node ? node->name : "none";
    };
    // The picture and the hidden panel lie above the button here. The one catches no touch and the
    // other doesn't show, so both let it through.
    EXPECT_EQ(touched({50, 50}), "button");
    EXPECT_EQ(touched({71, 50}), "base");
    EXPECT_EQ(touched({125, 10}), "clipped");
    // The button reaches from 100 to 160, but the window around it cuts it off at 130.
    EXPECT_EQ(touched({135, 10}), "base");
    // Turned by 90 degrees, the button is 10 wide and 40 high, from y = 30 to 70. Unturned it
    // would have missed this point and caught the next.
    EXPECT_EQ(touched({170, 65}), "turned");
    EXPECT_EQ(touched({185, 50}), "base");
    // This skew flattens the button to a line, which has no area to touch and no way to map a
    // point back into it.
    EXPECT_EQ(touched({100, 50}), "base");
    // The view shows the top 20 of 50 points, so the inner button, 40 to 50 high up in the
    // content, lies at 90 to 100 here.
    EXPECT_EQ(touched({10, 95}), "first");
    EXPECT_EQ(touched({10, 85}), "scroll");
    // Beyond the right edge of the root, which doesn't cut off its children.
    EXPECT_EQ(touched({230, 30}), "beside");
    EXPECT_EQ(touched({230, 70}), "none");

    const auto tapped = [&](Vec2 from, Vec2 to) {
        Finger finger(result.root(), from);
        finger.moveTo(to);
        return finger.tapped() ? finger.tapped()->name : "none";
    };
    // Nothing scrolls under this finger, so a long way still counts as a tap while it stays on the
    // button. Off the button, which ends at x = 70, 11 points pass and 13 don't.
    EXPECT_EQ(tapped({35, 45}, {65, 55}), "button");
    EXPECT_EQ(tapped({69, 50}, {80, 50}), "button");  // a thumb that taps isn't quite still
    EXPECT_EQ(tapped({69, 50}, {82, 50}), "none");
    EXPECT_EQ(tapped({71, 50}, {69, 50}), "base");  // it holds the button
    EXPECT_EQ(tapped({230, 70}, {230, 70}), "none");

    Node& button = result.root().at("button");
    const Finger press(result.root(), {69, 50});
    // A button may shrink while pressed. It now ends at x = 68, left of the finger, which hasn't
    // moved and so still taps it.
    button.scale = {0.9, 0.9};
    EXPECT_EQ(press.tapped(), &button);
    button.parent()->visible = false;
    // The answer is worked out at the call, so a button hidden since the press is no longer
    // tapped, even when it is a parent that hides it.
    EXPECT_EQ(press.tapped(), nullptr);
}

// Each of these would go on with another screen than the one that shows, or with one that is gone.
static_assert(!std::is_convertible_v<LabelNode&, LabelNode>,
              "auto label = root.at<LabelNode>(...)");
// Forwarding keeps apart a named result and a temporary one: HasRoot<LayoutResult> asks about the
// temporary.
template <class Result>
concept HasRoot = requires(Result&& result) {
    std::forward<Result>(result).root();
};
static_assert(HasRoot<const LayoutResult&> && !HasRoot<LayoutResult>, "module.create().root()");
template <class Result>
concept HasField = requires(Result&& result) {
    *std::forward<Result>(result).template field<Node>("");
};
static_assert(HasField<const LayoutResult&> && !HasField<LayoutResult>);
// A temporary table is refused, so the game has to keep the table in a variable of its own.
static_assert(!std::is_constructible_v<decltype(GameServices::vekString1), StringTable>);

class Timeline : public testing::Test {
  protected:
    TestGame game;
    // Time runs at 60 frames a second, halved by the speed to 30. Keyframes stand at uneven
    // distances, with a stretch that rests, one that is eased and one that jumps.
    const LayoutResult result = game.load(R"(
        <Node duration="55" speed="0.5">
          <SpriteNode name="smoke" tag="2" size="9 9" picture="morvo_res/ui/a/0.png">
            <pictureTrack>
              <keyframe frameIndex="0" picture="morvo_res/ui/a/0.png"/>
              <keyframe frameIndex="5" picture="morvo_res/ui/a/1.png"/>
            </pictureTrack>
            <rotationSkewTrack>
              <keyframe frameIndex="0" value="0 0"/>
              <keyframe frameIndex="20" value="90 40"/>
            </rotationSkewTrack>
          </SpriteNode>
          <ImageNode name="flying" tag="1" size="9 9" picture="file:a.png">
            <positionTrack>
              <keyframe frameIndex="5" value="0 100"/>
              <keyframe frameIndex="15" value="10 200"/>
              <keyframe frameIndex="20" value="10 200" easing="quinticInOut"/>
              <keyframe frameIndex="40" value="42 200" tween="false"/>
              <keyframe frameIndex="55" value="50 200"/>
            </positionTrack>
            <scaleTrack>
              <keyframe frameIndex="0" value="1 1"/>
              <keyframe frameIndex="20" value="3 0.5"/>
            </scaleTrack>
          </ImageNode>
          <clip name="part" startIndex="5" endIndex="15"/>
        </Node>)")
                                    .create();
    const Vec2& position = result.root().find("flying")->position;
    // Points into the node "smoke" and must not be read once a test has removed it.
    const ImageRef& picture = result.root().find<SpriteNode>("smoke")->picture;
};

TEST_F(Timeline, SetsItsNodesAsTheyStandAtAFrame) {
    // Before the first keyframe, its value holds; after the last, that one's. Easing and tween
    // belong to the keyframe a stretch starts from. Frame 25 is a quarter of the way from 20 to
    // 40: 16 * 0.25^5 = 0.015625 of the 32 points, so 10.5. From 40 on, the value stands at 42
    // until frame 55.
    const std::pair<double, Vec2> cases[] = {
        {0, {0, 100}},   {5, {0, 100}},     {10, {5, 150}},  {17, {10, 200}}, {25, {10.5, 200}},
        {30, {26, 200}}, {35, {41.5, 200}}, {40, {42, 200}}, {54, {42, 200}}, {99, {50, 200}},
    };
    for (const auto& [frame, expected] : cases) {
        SCOPED_TRACE(frame);
        result.animation().show(frame);
        expectNear(position, expected);
    }
    result.animation().show(10);
    expectNear(result.root().at("flying").scale, {2, 0.75});
    expectNear(result.root().at("smoke").rotationSkew, {45, 20});
    // Showing may also go back in time. Pictures change at their keyframe without rounding, so 4.9
    // still has the first one.
    result.animation().show(4.9);
    EXPECT_EQ(picture.picturePath(), "morvo_res/ui/a/0.png");
    result.animation().show(5);
    EXPECT_EQ(picture.picturePath(), "morvo_res/ui/a/1.png");
}

TEST_F(Timeline, LeavesOutANodeThatIsGone) {
    // The returned node is dropped and destroyed at once. Its tracks remain in the timeline and
    // must be passed over, while "flying" is still set.
    result.root().remove(result.root().at("smoke"));
    result.animation().show(10);
    expectNear(position, {5, 150});
}

TEST_F(Timeline, PlaysInRealTimeOnceOrForever) {
    Playback once(result.animation(), Repeat::once);
    once.advance(1.0 / 3);  // 10 frames at half speed
    expectNear(position, {5, 150});
    EXPECT_FALSE(once.isOver());
    // Far more time than the timeline has: it stops at the last frame instead of running on.
    once.advance(60);
    expectNear(position, {50, 200});
    EXPECT_TRUE(once.isOver());

    const Clip& part = *result.animation().findClip("part");
    Playback(result.animation(), part, Repeat::once).advance(60);
    // The clip ends at its own last frame, 15, and not at that of the timeline.
    expectNear(position, {10, 200});
    // The clip's 11 frames take 11 / 30 of a second.
    Playback clip(result.animation(), part, Repeat::forever);
    // Building the playback already shows the clip's first frame, 5, before time passes.
    expectNear(position, {0, 100});
    clip.advance(10.5 / 30);
    expectNear(position, {10, 200});
    EXPECT_FALSE(clip.isOver());
    // Together 16 frames. Less one round of 11, that is 5 into the clip: frame 10, halfway between
    // the keyframes at 5 and 15. A round of 10 would have given frame 11.
    clip.advance(5.5 / 30);
    expectNear(position, {5, 150});
}

}  // namespace
}  // namespace morvo
