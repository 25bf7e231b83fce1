/*
 * Reads one element into a NodePlan. The element's name is compared with the kindName of the kinds
 * in turn, and the matching kind is made, filled with the attributes that nodes share and then
 * with those of its own. Picture references pass through overloads that also note their sheets in
 * plan_, and a text may come as an entry number instead. Faults are reported through the
 * Attributes base. A reader serves a single node, as its plan is moved out.
 */
#include "morvo/layout/document/node_reader.h"

#include <type_traits>
#include <utility>

#include "morvo/resources/files/numbers.h"
#include "morvo/resources/files/resource_file.h"
#include "morvo/scene/container_nodes.h"
#include "morvo/scene/picture_nodes.h"
#include "morvo/scene/text_nodes.h"

namespace morvo {

/// Reads a node from the attributes of its element.
class NodeReader : Attributes {
  public:
    NodeReader(const XmlDocument& document, const XmlElement& element, TextMeasurer* textMeasurer)
        : Attributes(document, element), textMeasurer_(textMeasurer) {}

    /// Reads an element that is named after one of the kinds.
    template <class... Kinds>
    NodePlan readOneOf(Size parentArea) {
        const bool isKnown = (readAs<Kinds>(parentArea) || ...);
        if (!isKnown) {
            std::string kinds;
            ((kinds += ' ', kinds += Kinds::kindName), ...);
            failElement("'" + elementName() + "' is no kind of node; the kinds are" + kinds);
        }
        finish();
        return std::move(plan_);
    }

  private:
    template <class Kind>
    bool readAs(Size parentArea) {
        if (elementName() != Kind::kindName) return false;
        std::unique_ptr<Kind> node = make<Kind>();
        readCommon(*node, parentArea);
        // Has to follow readCommon: several kinds test size() here, and the written size reaches
        // the node only with the rule that is stored there.
        readOwn(*node);
        plan_.model = std::move(node);
        return true;
    }

    /// What every node has: its base and its layout rule.
    void readCommon(Node& node, Size parentArea) {
        LayoutRule rule;
        require("name", node.name);
        const bool beginsWithDigit = node.name[0] >= '0' && node.name[0] <= '9';
        // An empty name passes the digit test and is turned down by isWord. 'row_2' is accepted,
        // '2nd_row' is not.
        if (!isWord(node.name) || beginsWithDigit) {
            fail("name", "a word of letters, digits and '_' that begins with no digit");
        }
        require("tag", node.tag);
        read("visible", node.visible);
        // A group reads neither a size nor pins, a label may do without a size, and the other
        // kinds must give one.
        if (node.kind() == NodeKind::label) {
            read("size", rule.size);  // or else it is measured
        } else if (node.kind() != NodeKind::group) {
            require("size", rule.size);
        }
        if (node.kind() != NodeKind::group) {
            read("keepPercentSize", rule.keepPercentSize);
            read("horizontalPin", rule.horizontalPin);
            read("verticalPin", rule.verticalPin);
        }
        read("position", node.position);
        read("anchor", node.anchor);
        read("scale", node.scale);
        read("rotationSkew", node.rotationSkew);
        read("opacity", node.opacity);
        read("keepPercentPosition", rule.keepPercentPosition);
        const bool isPinned =
            rule.horizontalPin != HorizontalPin::none || rule.verticalPin != VerticalPin::none;
        // Matters for labels, whose size may otherwise be left out: once a label is pinned, its
        // size has to be written.
        if (isPinned && rule.size == Size{}) {
            failElement("a pinned node needs a size, from which its margins count");
        }
        // Works from the position and anchor read above. The written percentSize and margins are
        // read after it, so that they have the last word over what is derived here.
        rule.measure(node.position, node.anchor, parentArea);
        // Only the few nodes whose rule departs from what their position gives it write these.
        read("percentSize", rule.percentSize);
        read("margins", rule.margins);
        node.rule_ = rule;
    }

    // What only one kind has. Its pictures stand in the order in which a node takes them.

    void readOwn(GroupNode&) {}

    void readOwn(PanelNode& panel) {
        read("backgroundPicture", panel.backgroundPicture);
        read("clipping", panel.clipping);
        read("backgroundSliceInsets", panel.backgroundSliceInsets);
        read("backgroundColor", panel.backgroundColor);
        read("backgroundOpacity", panel.backgroundOpacity);
        read("touchable", panel.touchable);
    }

    void readOwn(ListNode& list) {
        read("itemSpacing", list.itemSpacing);
        read("direction", list.direction);
        read("itemGravity", list.itemGravity);
        read("backgroundPicture", list.backgroundPicture);
        read("clipping", list.clipping);
        read("backgroundSliceInsets", list.backgroundSliceInsets);
        read("backgroundOpacity", list.backgroundOpacity);
    }

    void readOwn(ScrollNode& scroll) {
        read("bounce", scroll.bounce);
        Size inner;
        require("innerSize", inner);
        // One side alone is enough to fail. With a size of 300 by 200, an inner size of 300 by 600
        // passes and one of 400 by 150 doesn't.
        if (inner.width < scroll.size().width || inner.height < scroll.size().height) {
            fail("innerSize", "no smaller than the size");
        }
        scroll.resizeInnerArea(inner);
        read("clipping", scroll.clipping);
        read("backgroundSliceInsets", scroll.backgroundSliceInsets);
        read("backgroundOpacity", scroll.backgroundOpacity);
    }

    void readOwn(PageNode& page) {
        read("clipping", page.clipping);
        read("backgroundOpacity", page.backgroundOpacity);
    }

    void readOwn(ImageNode& image) {
        require("picture", image.picture);
        read("flip", image.flip);
        read("sliceInsets", image.sliceInsets);
        read("touchable", image.touchable);
        read("tint", image.tint);
    }

    void readOwn(ButtonNode& button) {
        read("normalPicture", button.normalPicture);
        read("pressedPicture", button.pressedPicture);
        read("disabledPicture", button.disabledPicture);
        read("titleFont", button.titleFont);
        readFontSize("titleFontSize", button.titleFontSize);
        readText("titleText", "titleEntry", button.titleText);
        read("titleColor", button.titleColor);
        read("flip", button.flip);
        read("sliceInsets", button.sliceInsets);
        read("touchable", button.touchable);
    }

    void readOwn(ToggleNode& toggle) {
        require("boxPicture", toggle.boxPicture);
        read("boxSelectedPicture", toggle.boxSelectedPicture);
        read("boxDisabledPicture", toggle.boxDisabledPicture);
        require("crossPicture", toggle.crossPicture);
        read("crossDisabledPicture", toggle.crossDisabledPicture);
        read("selected", toggle.selected);
    }

    void readOwn(ProgressNode& bar) {
        require("barPicture", bar.barPicture);
        read("percent", bar.percent, 0, 100);
        read("fillFrom", bar.fillFrom);
    }

    void readOwn(SpriteNode& sprite) {
        require("picture", sprite.picture);
        read("flip", sprite.flip);
    }

    void readOwn(LabelNode& label) {
        read("autoSize", label.autoSize_);
        // No text has been measured yet, so the size is still the written one, or Size{} where
        // none was given.
        if (!label.autoSize_ && label.size() == Size{}) {
            failElement("a LabelNode needs a size in which its text can wrap");
        }
        read("font", label.font_);
        readFontSize("fontSize", label.fontSize_);
        readText("text", "textEntry", label.text_);
        read("outline", label.outline);
        read("shadow", label.shadow);
        read("horizontalAlign", label.horizontalAlign);
        read("verticalAlign", label.verticalAlign);
        read("touchZoom", label.touchZoom);
        read("textColor", label.textColor);
        // Stands last, because the font, the font size and the text have to be set before the
        // label can be fitted to them. A written size is left alone.
        if (label.size() == Size{}) label.fitText();
    }

    void readOwn(DigitStripLabel& strip) {
        std::string text;
        require("text", text);
        require("charMap", strip.charMap);
        if (strip.charMap.starts_with("file:") || !isResourcePath(strip.charMap)) {
            fail("charMap", "the path of a picture file from the resource root");
        }
        require("cellWidth", strip.cellWidth, 1);
        require("cellHeight", strip.cellHeight, 1);
        read("firstChar", strip.firstChar);
        // setText changes the size, so the written one is kept for the comparison, and the cells
        // have to be read before the call. If the cells come to 42 by 20 and the document says 40
        // 20, the fault gives '42 20' as the right size. An empty text is not held to its written
        // size.
        const Size written = strip.size();
        strip.setText(std::move(text));
        if (strip.size() != written && !strip.text().empty()) {
            const std::string right = std::to_string(static_cast<int>(strip.size().width)) + ' ' +
                                      std::to_string(strip.cellHeight);
            fail("size", right + ", the size of its characters' cells");
        }
    }

    void readOwn(InputField& field) {
        read("font", field.font);
        readFontSize("fontSize", field.fontSize);
        read("placeholder", field.placeholder);
        read("text", field.text);
        read("maxLengthOn", field.maxLengthOn);
        read("maxLength", field.maxLength);
        read("tint", field.tint);
    }

    using Attributes::read;
    using Attributes::require;
    // The overloads that readOwn gets for an ImageRef. The using-declarations keep those of the
    // base visible beside them, and the qualified call reaches the base instead of calling itself.
    // The sheet is noted only if the attribute was there.
    void read(std::string_view name, ImageRef& picture) {
        if (Attributes::read(name, picture)) remember(picture);
    }
    void require(std::string_view name, ImageRef& picture) {
        Attributes::require(name, picture);
        remember(picture);
    }
    // An empty sheet path means that the picture comes from no sheet. Repeats are kept: a button
    // whose normal and pressed pictures lie in the same sheet adds its path twice, so that the
    // entries match the frames in number and order.
    void remember(const ImageRef& picture) {
        if (!picture.sheetPath().empty()) plan_.sheets.push_back(picture.sheetPath());
    }

    void readFontSize(std::string_view name, int& size) {
        constexpr int largest = 500;  // beyond any text, and still drawn without trouble
        read(name, size, 1, largest);
    }

    /// A text stands in the document itself or is an entry of a string table.
    void readText(std::string_view name, std::string_view entryName, std::string& text) {
        // With only an entry, say titleEntry 7, the plan's textEntry becomes 7 and the text keeps
        // its value. With both attributes one text would have two sources, so that fails. With
        // neither, nothing changes.
        const bool isWritten = read(name, text);
        int entry = 0;
        if (!read(entryName, entry)) return;
        if (isWritten) fail(entryName, "left out beside " + std::string(name));
        plan_.textEntry = entry;
    }

    template <class Kind>
    std::unique_ptr<Kind> make() const {
        // Only a label is given the measurer. The choice is made at compile time, so the other
        // kinds need no constructor that takes one.
        if constexpr (std::is_same_v<Kind, LabelNode>) {
            return std::make_unique<Kind>(textMeasurer_);
        } else {
            return std::make_unique<Kind>();
        }
    }

    TextMeasurer* textMeasurer_;
    NodePlan plan_;
};

// A new kind needs a kindName, a readOwn overload and a place in this list, whose order is also
// that of the kinds in the message about an unknown name.
NodePlan readNode(const XmlDocument& document, const XmlElement& element, Size parentArea,
                  TextMeasurer* textMeasurer) {
    return NodeReader(document, element, textMeasurer)
        .readOneOf<LabelNode, ImageNode, PanelNode, ButtonNode, ListNode, SpriteNode, ProgressNode,
                   DigitStripLabel, ToggleNode, GroupNode, InputField, ScrollNode, PageNode>(
            parentArea);
}

}  // namespace morvo
