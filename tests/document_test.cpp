/*
 * Feeds faulty layout markup to readDocument and checks that it is refused with a ResourceError
 * telling where the fault is and how to mend it. Most tests build a table of documents, each with
 * a piece of the expected message, and hand it to expectFaults, which runs the rows in one loop.
 * The tables go from rules on nodes and attributes through XML syntax, unclosed tags and
 * look-alike blanks to nesting depth. The last test takes another path: it loads a layout through
 * TestGame, creates its nodes and compares the margins and fractions worked out for them.
 */
#include <gtest/gtest.h>

#include <span>

#include "morvo/resources/resource_error.h"
#include "support.h"

namespace morvo {
namespace {

// One row of a table. The message is a piece to look for, so a row can leave out file name and
// line where the advice alone matters.
struct Case {
    std::string document;
    std::string message;
};

// Passes only if every document throws a ResourceError whose text contains the expected piece. A
// failed row does not end the loop, so one run shows all wrong rows; an exception of another type
// is not caught here and ends the test. Messages begin with the name given to readDocument, hence
// the 'test.xml:' in rows that check a place.
void expectFaults(std::span<const Case> cases) {
    for (const Case& example : cases) {
        SCOPED_TRACE(example.document);
        try {
            readDocument(example.document, "test.xml", nullptr);
            ADD_FAILURE() << "was read";
        } catch (const ResourceError& fault) {
            EXPECT_NE(std::string(fault.what()).find(example.message), std::string::npos)
                << fault.what();
        }
    }
}

TEST(Document, SaysWhereAFaultIsAndWhatWouldBeRight) {
    // Left open on purpose, with a blank at its end: a row adds further attributes and '/>', or a
    // '>' with children and the closing tag.
    const std::string button = R"(<ButtonNode name="btn" tag="1" size="9 9" )";
    // Frame 5 serves three faults. Without a duration on the top element it lies beyond the end.
    // With duration='5' it is just allowed, so those rows reach the next rules: 5 followed by 5 is
    // not ascending, and a second scaleTrack is refused.
    const std::string keyframe = "<keyframe frameIndex='5' value='1 1'/>";
    // Some rows sit right at a limit, as opacity 256 or innerSize '9 8' beside a size of '9 9'.
    // One DigitStripLabel row expects a derived size: two characters in cells 5 wide and 9 high
    // make 10 9.
    const Case cases[] = {
        {"no XML", "a document has one top element"},
        {"", "there is no element"},
        {"<Layer size='9 9'/>text", "test.xml:1: 'text': a document has one top element"},
        {"<Layer size='9 9'/>\n<Layer size='9 9'/>",
         "test.xml:2: '<Layer size='9 9'/>': a document has one top element"},
        {"<PanelNode/>", "must be 'Layer'"},
        {"<Layer/>", "Layer has no 'size'"},
        {"<Layer size='9 9'>\n<Image name='a' tag='1'/></Layer>",
         "test.xml:2: 'Image' is no kind of node"},
        {"<Layer size='9 9'>\n\ntext</Layer>", "test.xml:3: 'text': between the tags"},
        {"<Node><PanelNode name='a' tag='1'/></Node>", "PanelNode 'a' has no 'size'"},
        {"<Node><PanelNode name='a' tag='1' size='9 1e-300'/></Node>", "two numbers above 0"},
        {"<Node><ScrollNode name='a' tag='1' size='9 9' innerSize='9 8'/></Node>",
         "innerSize is '9 8', but must be no smaller than the size"},
        {"<Node><LabelNode name='a' tag='1' autoSize='false'/></Node>", "needs a size"},
        {"<Node><PanelNode tag='1'/></Node>", "PanelNode has no 'name'"},
        {"<Node><PanelNode name='a'/></Node>", "PanelNode 'a' has no 'tag'"},
        {"<Node><PanelNode name='1 a' tag='1'/></Node>", "name is '1 a', but must be a word"},
        {"<Node><ImageNode name='a' tag='1' size='9 9'/></Node>", "ImageNode 'a' has no 'picture'"},
        {"<Node>\n<PanelNode name='a'\ntag='1'\nsize='9x9'/></Node>",
         "test.xml:4: PanelNode 'a': size is '9x9', but must be two numbers above 0 with a blank "
         "between them, or '0 0'"},
        {"<Node><PanelNode name='a' tag='1' size='9 9' position='nan 0'/></Node>",
         "must be two numbers with a blank between them: x y"},
        {"<Node><PanelNode name='a' tag='1' size='9 9' opacity='256'/></Node>", "from 0 to 255"},
        {"<Node><LabelNode name='a' tag='1' fontSize='9999'/></Node>",
         "a whole number from 1 to 500"},
        {"<Node><LabelNode name='a' tag='1' horizontalAlign='center'/></Node>",
         "must be 'left', 'centre' or 'right'"},
        {"<Node><GroupNode name='a' tag='1' size='9 9' verticalPin='top'/></Node>",
         "GroupNode 'a' can't have 'size'"},
        {"<Node>\n<PanelNode name='a' tag='1' size='9 9'\ntext='b'/></Node>",
         "test.xml:3: PanelNode 'a' can't have 'text', only: name tag visible size"},
        {"<Node>" + button + "normalPicture='bag/title.png'/></Node>",
         "must be a sheet frame below"},
        {"<Node>" + button + "normalPicture='file:/bag/title.png'/></Node>",
         "from the resource root"},
        {"<Node>" + button + "normalPicture='morvo_res/ui/../../a.png'/></Node>",
         "from the resource root"},
        {"<Node>" + button + "titleText='a' titleEntry='1'/></Node>", "must be left out"},
        {"<Node>" + button + "><pictureTrack/></ButtonNode></Node>",
         "a 'pictureTrack' can't stand here"},
        {"<Node>" + button + "><scaleTrack a='1'/></ButtonNode></Node>",
         "scaleTrack can't have 'a'"},
        {"<Node>" + button + "><scaleTrack/></ButtonNode></Node>", "at least one keyframe"},
        {"<Node>" + button + "><scaleTrack>" + keyframe + "</scaleTrack></ButtonNode></Node>",
         "no greater than the duration of the layout, which the top element gives as 'duration'"},
        {"<Node duration='5'>" + button + "><scaleTrack>" + keyframe + keyframe +
             "</scaleTrack></ButtonNode></Node>",
         "ascending order"},
        {"<Node duration='5'>" + button + "><scaleTrack>" + keyframe + "</scaleTrack><scaleTrack>" +
             keyframe + "</scaleTrack></ButtonNode></Node>",
         "the node has a 'scaleTrack' already"},
        {"<Node><LabelNode name='a' tag='1' text='a' verticalPin='top'/></Node>",
         "a pinned node needs a size"},
        {"<Node><clip name='a' startIndex='0' endIndex='5'>b</clip></Node>", "can't hold anything"},
        {"<Node><DigitStripLabel name='a' tag='1' size='9 9' text='12' charMap='a.png'"
         " cellWidth='5' cellHeight='9'/></Node>",
         "size is '9 9', but must be 10 9"},
        {"<Node><DigitStripLabel name='a' tag='1' size='5 9' text='1' "
         "charMap='file:a.png'/></Node>",
         "must be the path of a picture file from the resource root"},
        {"<Node><DigitStripLabel name='a' tag='1' size='5 9' text='1' charMap='a.png'"
         " cellWidth='0'/></Node>",
         "a whole number from 1"},
        {"<Node><ProgressNode name='a' tag='1' size='9 9' barPicture='file:a.png'"
         " percent='60%'/></Node>",
         "a whole number from 0 to 100"},
        {"<Layer size='99999999 460'/>", "up to 1000000 each"},
        {"<Node><clip name='a' startIndex='9' endIndex='5'/></Node>", "no less than startIndex"},
        {"<Node>" + button + "><clip/></ButtonNode></Node>", "right under its top element"},
    };
    expectFaults(cases);
}

// Covers text that is not well-formed XML. Where a message quotes the markup, the excerpt runs
// from the fault to the end of its line, so it also holds whatever follows there, such as
// '/></Node>'.
TEST(Document, SaysWhatToMendInTheMarkup) {
    const std::string attribute = ": an attribute is written as in size=\"9 9\"";
    const std::string text = ": in a text, '&#10;' is a line break, '&lt;' a '<', '&amp;' a '&'";
    const Case cases[] = {
        {"<Node>\n<a fontSize=32 b='1'/></Node>",
         "test.xml:2: 'fontSize=32 b='1'/></Node>'" + attribute},
        {"<Node><a text=“b”/></Node>", "'text=“b”/></Node>'" + attribute},
        {"<Node><a text='b'， c='d'/></Node>", "'text='b'， c='d'/></Node>'" + attribute},
        {"<Node><a text='b'c='d'/></Node>", "'text='b'c='d'/></Node>'" + attribute},
        {"<Node><a text='b=' c=1/></Node>", "'c=1/></Node>'" + attribute},
        {"<Node><a text 'b'/></Node>", "'text 'b'/></Node>'" + attribute},
        {"<Node><a\nb\nc='1'/></Node>", "test.xml:2: 'b'" + attribute},
        {"<Node><a text=\"say \"hi\" now\"/></Node>",
         "'text=\"say \"hi\" now\"/></Node>'" + attribute},
        {"<Node>\n<a\ntext=\"b\nc=\"d\"/></Node>",
         "test.xml:3: 'text=\"b': the closing quote is missing"},
        {"<Node>\n<a text=\"b/>\n<a text=\"b\"/></Node>",
         "test.xml:2: 'text=\"b/>': the closing quote"},
        {"<Node>\n<a text='b'\n<a/></Node>", "test.xml:2: '<a text='b'': the '>' of this tag"},
        {"<Node>\n<a\ntext='b & c'/></Node>", "test.xml:3: '& c'/></Node>'" + text},
        {"<Node\ntext='&amp;&#20013;&#x4E2D;&nbsp;c'/>", "test.xml:2: '&nbsp;c'/>'" + text},
        {"<Node text='&#0;'/>", "'&#0;'/>'" + text},
        {"<Node\ntext='a&#10b'/>", "test.xml:2: '&#10b'/>'" + text},
        {"<Node><a text='b<br>c'/></Node>", "'<br>c'/></Node>'" + text},
        {"<Node>\n]]></Node>", "test.xml:2: ']]></Node>': between the tags"},
        {"<Node>b < c</Node>", "'< c</Node>': a '<' begins a tag or, as '<!--', a comment"},
        {"<Node>\n<!-- a\n<a/></Node>",
         "test.xml:2: '<!-- a': the comment that begins here has no '-->'"},
        {"<Node>\n<!-- a\n<a/>\n<!-- b --></Node>",
         "test.xml:4: '-- b --></Node>': the comment that begins in line 2 can't hold '--'"},
        {"<Node>\n<!-- a --->\n</Node>", "test.xml:2: '--->': the comment that begins in line 2"},
        {"<Node>\n<a\n<!-- b -->\nc='1'/></Node>",
         "test.xml:3: '<!-- b -->': a comment can't stand inside a tag"},
        {"\n<?xml version='1.0'?><Node/>", "test.xml:2: '<?xml version='1.0'?><Node/>': nothing"},
        {"<Node>\n<a>\n<!-- <b> -->\n<c d='>'/></Node>",
         "test.xml:2: '<a>': this element is still open at the '</Node>' of line 4"},
        {"<Node>\n<a></b></Node>",
         "test.xml:2: '</b></Node>': this would close the <a> of line 2, which needs its own "
         "'</a>'"},
        {"<Node>\na b='1'>\n<c/></a></Node>", "test.xml:2: 'a b='1'>': between the tags"},
        {"<Node>\n<a/></a></Node>",
         "test.xml:2: '</a></Node>': this would close the <Node> of line 1"},
        {"<Node/>\n</Node>", "test.xml:2: '</Node>': no element is open here"},
        {"<Node>\n<a>", "test.xml:2: '<a>': this element has no closing tag"},
        {"<Node a='1' a='2'/>", "'a='2'/>': duplicate attribute"},
        {"<Node>\n<a text='\xB0\xFC'/></Node>",
         "test.xml:2: this character can't be read; the file must be saved as UTF-8"},
        {"<Node>\n<!-- a & b --><a text='\xED\xA0\x80'/></Node>",
         "test.xml:2: this character can't be read; the file must be saved as UTF-8"},
        {"<Node><a text='\xC0\xAF'/></Node>",
         "this character can't be read; the file must be saved as UTF-8"},
        {"<Node><a text='\xF4\x90\x80\x80'/></Node>",
         "this character can't be read; the file must be saved as UTF-8"},
        {std::string("<\0N\0/\0>\0", 8), "the file must be saved as UTF-8"},
        {"<!DOCTYPE Node [<!ENTITY a 'b'>]><Node text='&a;'/>", "can't declare anything"},
        {"<!DOCTYPE plist PUBLIC 'a' 'b'>\n<Node text='1&nbsp;2'/>", "test.xml:2: '&nbsp;2'/>'"},
    };
    expectFaults(cases);
}

// Checks which tag is blamed when opening and closing tags do not pair up. Nesting alone would
// often point far away from the mistake, so the expected places also depend on indentation.
TEST(Document, FindsTheTagThatIsNotClosedAsItShould) {
    const auto document = [](const std::string& closingTag) {
        return "<Node>\n  <a>\n    <a>\n      <b/>\n" + closingTag +
               "    <a>\n    </a>\n  </a>\n</Node>";
    };
    const Case cases[] = {
        // A tag that is only out of line leads nowhere.
        {"<Node>\n<a>\n  <a>\n    </a>\n</a>\n<b>\n</Node>", "test.xml:6: '<b>'"},
        {"<Node>\n<a></a b='1'>\n</Node>", "test.xml:2: '</a b='1'>': a closing tag holds only"},
        {"<Node>\n  <a>\n    <b>\n    </a>\n  </a>\n</Node>",
         "test.xml:3: '<b>': this element is still open at the '</a>' of line 4; it ends with '/>' "
         "or '</b>'"},
        // One that is only out of line hides no other.
        {"<Node>\n  <a>\n    </a>\n  <a>\n</Node>",
         "test.xml:4: '<a>': this element is still open"},
        {"<Node>\n  <a>\n</a>\n  <a>\n</Node>", "test.xml:4: '<a>': this element is still open"},
        {"<Node>\n  <a>\n    </a>\n  <b>\n  </c>\n</Node>",
         "test.xml:5: '</c>': this would close the <b> of line 4"},
        {"<Node>\n  <a>\n    <b>\n      </b>\n  </a>\n  </c>\n</Node>", "test.xml:6: '</c>'"},
        {"<Node>\n  <a>\n    <a>\n  </a>\n  </a>\n  <b>\n</Node>", "test.xml:6: '<b>'"},
        {"<Node>\n  <a>\n    <a>\n  </a>\n  <b>\n  </b>\n</Node>", "test.xml:3: '<a>'"},
        {"<Node>\n  </Node>\n  <a/>\n</Node>", "test.xml:2: '</Node>'"},
        {"<Node>\n  </Node>\n</Node>", "test.xml:2: '</Node>'"},
        {document(""), "test.xml:3: '<a>': this element is still open at the '</a>' of line 7"},
        {document("    </a>\n    </a>\n"),
         "test.xml:6: '</a>': this would close the <a> of line 2"},
        {document("    /a>\n"), "test.xml:5: '/a>': between the tags"},
        {document("    <a>\n"), "test.xml:5: '<a>': this element is still open"},
        {document("    </a\n"), "test.xml:5: '</a': the '>' of this tag is missing"},
        {document("    </a>\n    <a/>\n      <b/>\n    </a>\n"),
         "test.xml:6: '<a/>': this element ends with '/>', but has a closing tag in line 8"},
        {document("    </a>\n    a b='1'>\n    </a>\n"),
         "test.xml:6: 'a b='1'>': between the tags"},
    };
    expectFaults(cases);
}

// These characters look like a plain blank or like nothing, so quoting them as they are would hide
// the cause. The message must name them in square brackets.
TEST(Document, NamesBlanksThatLookLikeOthers) {
    // Has no blank at its end, so that a row can put a no-break blank directly after tag='1',
    // where a separator is needed.
    const std::string panel = "<PanelNode name='a' tag='1'";
    const Case cases[] = {
        {"<Node>\n\u3000" + panel + " size='9 9'/></Node>",
         "test.xml:2: '[full-width blank]': between the tags"},
        {"<Node>\n" + panel + "\u00A0size='9 9'/></Node>", "tag='1'[no-break blank]size="},
        {"<Node>\n" + panel + " size='9\u200B9'/></Node>", "size is '9[zero-width blank]9'"},
        {"<Node/>\n\uFEFF", "test.xml:2: '[byte order mark]': a document has one top element"},
    };
    expectFaults(cases);
}

TEST(Document, RefusesNodesThatAreNestedTooDeeply) {
    // The Node and 100 times <a> make 101 open elements, one more than allowed. None of them is
    // closed, yet the depth is the fault expected, so the limit must take effect before missing
    // closing tags are reported.
    std::string document = "<Node>";
    for (int depth = 0; depth < 100; ++depth) document += "<a>";
    const Case cases[] = {{document, "more than 100 elements are nested here"}};
    expectFaults(cases);
}

// Margins and fractions follow from size, position, anchor and the parent's size. Positions count
// upwards from the parent's lower left corner.
TEST(Document, WorksOutTheRuleThatANodesPlaceGivesIt) {
    TestGame game;
    const LayoutModule module = game.load(R"(
        <Layer size="1136 640">
          <PanelNode name="inWindow" tag="1" size="1020 530" position="58.6176 47.488"/>
          <ScrollNode name="scroll" tag="2" size="340 400" innerSize="340 490">
            <PanelNode name="inScroll" tag="3" size="330 125" position="5.0067 486.0753" anchor="0 1"/>
          </ScrollNode>
          <LabelNode name="empty" tag="4" text="">
            <ImageNode name="inNothing" tag="5" size="16 18" position="-8.3314 13.2864"
                       picture="file:Default/ImageFile.png"/>
          </LabelNode>
          <LabelNode name="departing" tag="6" size="43 21" text="a" percentSize="0.1583 0.0935"
                     margins="91.4949 35 342.403 -119.403"/>
        </Layer>)");
    const LayoutResult result = module.create();
    const auto ruleOf = [&](std::string_view name) {
        return result.root().find(name)->layoutRule();
    };

    // The order is left, right, top, bottom. In a layer of 1136 by 640 the right margin is 1136 -
    // 1020 - 58.6176 = 57.3824 and the top one 640 - 530 - 47.488 = 62.512.
    EXPECT_EQ(ruleOf("inWindow").margins, (Margins{58.6176, 57.3824, 62.512, 47.488}));
    // Fractions are rounded to four places: 58.6176 / 1136 = 0.0516 and 47.488 / 640 = 0.0742.
    EXPECT_EQ(ruleOf("inWindow").percentPosition, (Vec2{0.0516, 0.0742}));
    EXPECT_EQ(ruleOf("inWindow").percentSize, (Size{0.8979, 0.8281}));
    // Against the inner area of 490, not the 400 that show.
    EXPECT_EQ(ruleOf("inScroll").margins, (Margins{5.0067, 4.9933, 3.9247, 361.0753}));
    // The anchor '0 1' puts the position at the node's top left corner: 486.0753 / 490 = 0.992
    // here, and above a top margin of 490 - 486.0753 = 3.9247 and a bottom one of 486.0753 - 125 =
    // 361.0753.
    EXPECT_EQ(ruleOf("inScroll").percentPosition, (Vec2{0.0147, 0.992}));
    // A parent without size gives no fractions, and margins that count from its origin.
    EXPECT_EQ(ruleOf("inNothing").margins, (Margins{-16.3314, 0.3314, -22.2864, 4.2864}));
    // For the margins above, the picture is placed by its centre: left is -8.3314 - 8 = -16.3314,
    // and right is 0 - (-16.3314 + 16) = 0.3314.
    EXPECT_EQ(ruleOf("inNothing").percentSize, Size{});
    // Margins and percentSize written in the markup win over derived ones: 43 / 1136 would give
    // 0.0379, not 0.1583.
    EXPECT_EQ(ruleOf("departing").margins, (Margins{91.4949, 35, 342.403, -119.403}));
    EXPECT_EQ(ruleOf("departing").percentSize, (Size{0.1583, 0.0935}));
}

}  // namespace
}  // namespace morvo
