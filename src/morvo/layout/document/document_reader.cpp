/*
 * Turns the text of a layout document into a LayoutPlan in one pass over its element tree. The top
 * element is read first, because its duration bounds the keyframes and its model gives the area
 * for the nodes right below it. A recursion then sorts the children by name into tracks, the clip
 * and nodes, and hands the attributes of each node to readNode. The steps share plan_, and a fault
 * ends the reading with an exception.
 */
#include "morvo/layout/document/document_reader.h"

#include <algorithm>
#include <utility>

#include "morvo/layout/document/attributes.h"
#include "morvo/layout/document/node_reader.h"

namespace morvo {
namespace {

class DocumentReader {
  public:
    DocumentReader(std::string text, std::string fileName, TextMeasurer* textMeasurer)
        : document_(std::move(text), std::move(fileName)), textMeasurer_(textMeasurer) {}

    // Serves one call only, as the plan is moved out at the end. readTop has to run first, since
    // readBelow takes the area for the first children from the model that readTop sets.
    LayoutPlan read() {
        readTop(document_.top());
        readBelow(document_.top(), plan_.top);
        return std::move(plan_);
    }

  private:
    void readTop(const XmlElement& element) {
        if (element.name != "Layer" && element.name != "Node") {
            document_.fail(element.offset,
                           "the top node is '" + element.name +
                               "', but must be 'Layer' or, for a screen without size, 'Node'");
        }
        // A GroupNode stands for both top names. Only a 'Layer' is asked for a size; under 'Node'
        // the group keeps the one it was made with.
        auto top = std::make_unique<GroupNode>();
        top->name = element.name;
        Attributes attributes(document_, element);
        if (element.name == "Layer") {
            Size size;
            attributes.require("size", size);
            if (size == Size{}) attributes.fail("size", "two numbers above 0: width height");
            top->resize(size);
        }
        attributes.read("exposed", plan_.exposed);
        attributes.read("duration", plan_.timeline.duration);
        attributes.read("speed", plan_.timeline.speed);
        if (plan_.timeline.speed <= 0) attributes.fail("speed", "a number above 0");
        attributes.finish();
        plan_.top.model = std::move(top);
    }

    /// Reads all that stands inside the element of a node.
    void readBelow(const XmlElement& element, NodePlan& node) {
        node.children.reserve(element.children.size());
        for (const XmlElement& child : element.children) {
            // The ending decides, so a name such as 'colorTrack' also goes to readTrack and gets
            // its message there, and no kind of node can have a name that ends like this.
            if (child.name.ends_with("Track")) {
                node.tracks.push_back(readTrack(child, element));
            } else if (child.name == "clip") {
                readClip(child, node);
            } else {
                // The count starts at 1 for the top node, and tracks and clips add nothing. A top
                // node with two children, one of which has a child of its own, comes to 4.
                ++plan_.nodeCount;
                const Size area = node.model->contentSize();
                node.children.push_back(readNode(document_, child, area, textMeasurer_));
                readBelow(child, node.children.back());
            }
        }
    }

    Track readTrack(const XmlElement& element, const XmlElement& node) {
        const auto isTheSame = [&](const XmlElement& other) { return other.name == element.name; };
        // The range runs from the first child up to the element itself, so only earlier siblings
        // count and the second of two equal tracks is at fault. This needs `element` to be the
        // very object in node.children, not a copy.
        if (std::any_of(node.children.data(), &element, isTheSame)) {
            document_.fail(element.offset, "the node has a '" + element.name + "' already");
        }
        const std::pair<std::string_view, Vec2 NodeBase::*> properties[] = {
            {"positionTrack", &NodeBase::position},
            {"scaleTrack", &NodeBase::scale},
            {"rotationSkewTrack", &NodeBase::rotationSkew}};
        for (const auto& [name, property] : properties) {
            if (element.name != name) continue;
            return TransformTrack{property, readKeyframes<TransformKeyframe>(element)};
        }
        if (element.name == "pictureTrack" && node.name == nameOf(NodeKind::sprite)) {
            return PictureTrack{readKeyframes<PictureKeyframe>(element)};
        }
        document_.fail(element.offset,
                       "a '" + element.name +
                           "' can't stand here; a node has a positionTrack, a scaleTrack or a "
                           "rotationSkewTrack, and a SpriteNode also a pictureTrack");
    }

    static void readRest(Attributes& attributes, TransformKeyframe& keyframe) {
        attributes.read("tween", keyframe.tween);
        attributes.read("easing", keyframe.easing);
        attributes.require("value", keyframe.value);
    }

    static void readRest(Attributes& attributes, PictureKeyframe& keyframe) {
        attributes.require("picture", keyframe.picture);
        if (keyframe.picture.pictureSource() != PictureSource::sheetFrame) {
            attributes.fail("picture", "a sheet frame");
        }
    }

    // The readRest overload for the keyframe's type reads what differs between the tracks, while
    // the frame index is checked here for both. With a duration of 60, the indices 0, 30, 60 pass,
    // 61 fails against the duration, and 0, 30, 30 fails at the third keyframe, because equal
    // indices don't ascend.
    template <class Keyframe>
    std::vector<Keyframe> readKeyframes(const XmlElement& track) {
        Attributes(document_, track).finish();
        std::vector<Keyframe> keyframes;
        for (const XmlElement& element : track.children) {
            if (element.name != "keyframe") {
                document_.fail(element.offset, "a track holds only 'keyframe' elements");
            }
            Keyframe keyframe;
            Attributes attributes(document_, element);
            attributes.require("frameIndex", keyframe.frameIndex);
            if (keyframe.frameIndex > plan_.timeline.duration) {
                attributes.fail("frameIndex",
                                "no greater than the duration of the layout, which the top "
                                "element gives as 'duration' and which is 0 without it");
            }
            readRest(attributes, keyframe);
            attributes.finishLeaf();
            if (!keyframes.empty() && keyframe.frameIndex <= keyframes.back().frameIndex) {
                document_.fail(element.offset,
                               "keyframes must stand in ascending order of their frameIndex");
            }
            keyframes.push_back(std::move(keyframe));
        }
        if (keyframes.empty()) document_.fail(track.offset, "a track needs at least one keyframe");
        return keyframes;
    }

    void readClip(const XmlElement& element, const NodePlan& node) {
        std::list<Clip>& clips = plan_.timeline.clips;
        // Comparing addresses tells the plan of the top node from one further down. The list is
        // tested before the new clip is added, so a second clip finds it filled.
        if (!clips.empty() || &node != &plan_.top) {
            document_.fail(element.offset,
                           "a layout has at most one clip, right under its top element");
        }
        Clip& clip = clips.emplace_back();
        Attributes attributes(document_, element);
        attributes.require("name", clip.name);
        attributes.require("startIndex", clip.startIndex);
        attributes.require("endIndex", clip.endIndex);
        if (clip.endIndex < clip.startIndex) {
            attributes.fail("endIndex", "no less than startIndex");
        }
        attributes.finishLeaf();
    }

    XmlDocument document_;
    TextMeasurer* textMeasurer_;
    LayoutPlan plan_;
};

}  // namespace

LayoutPlan readDocument(std::string text, std::string fileName, TextMeasurer* textMeasurer) {
    return DocumentReader(std::move(text), std::move(fileName), textMeasurer).read();
}

}  // namespace morvo
