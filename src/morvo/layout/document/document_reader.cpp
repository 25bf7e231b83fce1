#include "morvo/layout/document/document_reader.h"

#include <algorithm>
#include <utility>

#include "morvo/layout/document/attributes.h"
#include "morvo/layout/document/node_reader.h"

namespace morvo {
namespace {

class DocumentReader {
  public:
    DocumentReader(const std::string& text, const std::string& fileName, TextMeasurer* textMeasurer)
        : document_(text, fileName), attributes_(document_), textMeasurer_(textMeasurer) {}

    LayoutPlan read() {
        readTop(document_.top());
        readBelow(document_.top(), plan_.top);
        return std::move(plan_);
    }

  private:
    void readTop(const XmlElement& element) {
        if (element.name != "Layer" && element.name != "Node") {
            document_.fail(element.offset,
                           "the top node is '" + std::string(element.name) +
                               "', but must be 'Layer' or, for a screen without size, 'Node'");
        }
        auto top = std::make_unique<GroupNode>();
        top->name = element.name;
        attributes_.start(element);
        if (element.name == "Layer") {
            Size size;
            attributes_.require("size", size);
            if (size == Size{}) attributes_.fail("size", "two numbers above 0: width height");
            top->resize(size);
        }
        attributes_.read("exposed", plan_.exposed);
        attributes_.read("duration", plan_.timeline.duration);
        attributes_.read("speed", plan_.timeline.speed);
        if (plan_.timeline.speed <= 0) attributes_.fail("speed", "a number above 0");
        attributes_.finish();
        plan_.top.model = std::move(top);
    }

    /// Reads all that stands inside the element of a node.
    void readBelow(const XmlElement& element, NodePlan& node) {
        for (const XmlElement& child : element.children) {
            if (child.name.ends_with("Track")) {
                node.tracks.push_back(readTrack(child, element));
            } else if (child.name == "clip" && &node == &plan_.top) {
                readClip(child);
            } else {
                attributes_.start(child);
                const Size area = node.model->contentSize();
                node.children.push_back(readNode(attributes_, area, textMeasurer_));
                readBelow(child, node.children.back());
            }
        }
    }

    Track readTrack(const XmlElement& element, const XmlElement& node) {
        const auto isTheSame = [&](const XmlElement& other) { return other.name == element.name; };
        if (std::any_of(node.children.data(), &element, isTheSame)) {
            document_.fail(element.offset,
                           "the node has a '" + std::string(element.name) + "' already");
        }
        if (element.name == "positionTrack") {
            return readTransformTrack(element, &NodeBase::position);
        }
        if (element.name == "scaleTrack") return readTransformTrack(element, &NodeBase::scale);
        if (element.name == "rotationSkewTrack") {
            return readTransformTrack(element, &NodeBase::rotationSkew);
        }
        if (element.name == "pictureTrack" && node.name == nameOf(NodeKind::sprite)) {
            return readPictureTrack(element);
        }
        document_.fail(element.offset,
                       "a '" + std::string(element.name) +
                           "' can't stand here; a node has a positionTrack, a scaleTrack or a "
                           "rotationSkewTrack, and a SpriteNode also a pictureTrack");
    }

    TransformTrack readTransformTrack(const XmlElement& element, Vec2 NodeBase::*property) {
        const auto readRest = [&](TransformKeyframe& keyframe) {
            attributes_.read("tween", keyframe.tween);
            attributes_.read("easing", keyframe.easing);
            attributes_.require("value", keyframe.value);
        };
        return {property, readKeyframes<TransformKeyframe>(element, readRest)};
    }

    PictureTrack readPictureTrack(const XmlElement& element) {
        const auto readRest = [&](PictureKeyframe& keyframe) {
            attributes_.require("picture", keyframe.picture);
            if (keyframe.picture.pictureSource() != PictureSource::sheetFrame) {
                attributes_.fail("picture", "a sheet frame");
            }
        };
        return {readKeyframes<PictureKeyframe>(element, readRest)};
    }

    template <class Keyframe, class ReadRest>
    std::vector<Keyframe> readKeyframes(const XmlElement& track, const ReadRest& readRest) {
        attributes_.start(track);
        attributes_.finish();
        std::vector<Keyframe> keyframes;
        for (const XmlElement& element : track.children) {
            if (element.name != "keyframe") {
                document_.fail(element.offset, "a track holds only 'keyframe' elements");
            }
            Keyframe keyframe;
            attributes_.start(element);
            attributes_.require("frameIndex", keyframe.frameIndex);
            if (keyframe.frameIndex > plan_.timeline.duration) {
                attributes_.fail("frameIndex",
                                 "no greater than the duration of the layout, which the top "
                                 "element gives as 'duration' and which is 0 without it");
            }
            readRest(keyframe);
            attributes_.finishLeaf();
            if (!keyframes.empty() && keyframe.frameIndex <= keyframes.back().frameIndex) {
                document_.fail(element.offset,
                               "keyframes must stand in ascending order of their frameIndex");
            }
            keyframes.push_back(std::move(keyframe));
        }
        if (keyframes.empty()) document_.fail(track.offset, "a track needs at least one keyframe");
        return keyframes;
    }

    void readClip(const XmlElement& element) {
        std::list<Clip>& clips = plan_.timeline.clips;
        if (!clips.empty()) document_.fail(element.offset, "a layout has at most one clip");
        Clip& clip = clips.emplace_back();
        attributes_.start(element);
        attributes_.require("name", clip.name);
        attributes_.require("startIndex", clip.startIndex);
        attributes_.require("endIndex", clip.endIndex);
        if (clip.endIndex < clip.startIndex) {
            attributes_.fail("endIndex", "no less than startIndex");
        }
        attributes_.finishLeaf();
    }

    XmlDocument document_;
    Attributes attributes_;
    TextMeasurer* textMeasurer_;
    LayoutPlan plan_;
};

}  // namespace

LayoutPlan readDocument(const std::string& text, const std::string& fileName,
                        TextMeasurer* textMeasurer) {
    return DocumentReader(text, fileName, textMeasurer).read();
}

}  // namespace morvo
