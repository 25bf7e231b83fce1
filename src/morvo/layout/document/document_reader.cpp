#include "morvo/layout/document/document_reader.h"

#include <algorithm>
#include <utility>

#include "morvo/layout/document/attributes.h"
#include "morvo/layout/document/node_reader.h"

namespace morvo {
namespace {

class DocumentReader {
  public:
    DocumentReader(const std::string& text, const std::string& fileName)
        : document_(text, fileName), attributes_(document_) {}

    LayoutPlan read() {
        readTop();
        nameFields();
        return std::move(plan_);
    }

  private:
    void readTop();
    void readBelow(pugi::xml_node element, std::size_t parent, int depth = 1);
    std::size_t addNode(pugi::xml_node element, std::size_t parent);
    void addTrack(pugi::xml_node element, NodePlan& moved);
    Track readTrack(pugi::xml_node element, const Node& node);
    template <class Keyframe, class ReadValue>
    std::vector<Keyframe> readKeyframes(pugi::xml_node track, ReadValue readValue);
    TransformTrack readTransformTrack(pugi::xml_node element, Vec2 NodeBase::*property);
    PictureTrack readPictureTrack(pugi::xml_node element);
    void readClip(pugi::xml_node element);
    void nameFields();

    DocumentText document_;
    Attributes attributes_;
    LayoutPlan plan_;
    bool exposed_ = false;
};

void DocumentReader::readTop() {
    const pugi::xml_node element = document_.top();
    const std::string_view name = element.name();
    if (name != "Layer" && name != "Node") {
        document_.fail(element, "the top node is '" + std::string(name) +
                                    "', but must be 'Layer' or, for a screen without size, 'Node'");
    }
    auto top = std::make_unique<GroupNode>();
    top->name = name;
    attributes_.start(element);
    if (name == "Layer") {
        LayoutRule rule;
        attributes_.require("size", rule.size);
        if (rule.size == Size{}) attributes_.fail("size", "two numbers above 0: width height");
        top->bind(rule);
    }
    attributes_.read("exposed", exposed_);
    attributes_.read("duration", plan_.duration);
    attributes_.read("speed", plan_.speed);
    if (plan_.speed <= 0) attributes_.fail("speed", "a number above 0");
    attributes_.finish();
    plan_.nodes.emplace_back().model = std::move(top);
    readBelow(element, 0);
}

void DocumentReader::readBelow(pugi::xml_node element, std::size_t parent, int depth) {
    constexpr int greatestDepth = 100;
    if (depth > greatestDepth) document_.fail(element, "more than 100 nodes are nested here");
    for (const pugi::xml_node child : element) {
        if (child.type() != pugi::node_element) {
            document_.fail(child, "there is text between the nodes; a node's text is an attribute");
        }
        const std::string_view name = child.name();
        if (name.ends_with("Track")) {  // stands inside the node that it moves
            addTrack(child, plan_.nodes[parent]);
        } else if (name == "clip" && parent == 0) {
            readClip(child);
        } else {
            readBelow(child, addNode(child, parent), depth + 1);
        }
    }
}

void DocumentReader::addTrack(pugi::xml_node element, NodePlan& moved) {
    if (element.parent().child(element.name()) != element) {
        document_.fail(element, std::string("the node has a '") + element.name() + "' already");
    }
    moved.tracks.push_back(readTrack(element, *moved.model));
}

/// Returns the node's place in the build order.
std::size_t DocumentReader::addNode(pugi::xml_node element, std::size_t parent) {
    attributes_.start(element);
    NodePlan& above = plan_.nodes[parent];
    NodePlan node = readNode(attributes_, above.model->contentSize());
    ++above.childCount;
    plan_.nodes.push_back(std::move(node));
    return plan_.nodes.size() - 1;
}

Track DocumentReader::readTrack(pugi::xml_node element, const Node& node) {
    const std::string_view name = element.name();
    if (name == "positionTrack") return readTransformTrack(element, &NodeBase::position);
    if (name == "scaleTrack") return readTransformTrack(element, &NodeBase::scale);
    if (name == "rotationSkewTrack") return readTransformTrack(element, &NodeBase::rotationSkew);
    if (name == "pictureTrack" && node.kind() == NodeKind::sprite) return readPictureTrack(element);
    document_.fail(element, "a '" + std::string(name) +
                                "' can't stand here; a node has a positionTrack, a scaleTrack or a "
                                "rotationSkewTrack, and a SpriteNode also a pictureTrack");
}

template <class Keyframe, class ReadValue>
std::vector<Keyframe> DocumentReader::readKeyframes(pugi::xml_node track, ReadValue readValue) {
    attributes_.start(track);
    attributes_.finish();
    std::vector<Keyframe> keyframes;
    for (const pugi::xml_node element : track) {
        if (std::string_view(element.name()) != "keyframe") {
            document_.fail(element, "a track holds only 'keyframe' elements");
        }
        Keyframe keyframe;
        attributes_.start(element);
        attributes_.require("frameIndex", keyframe.frameIndex);
        if (keyframe.frameIndex > plan_.duration) {
            attributes_.fail("frameIndex", "no greater than the duration of the layout");
        }
        readValue(keyframe);
        attributes_.finishLeaf();
        if (!keyframes.empty() && keyframe.frameIndex <= keyframes.back().frameIndex) {
            document_.fail(element, "keyframes must stand in ascending order of their frameIndex");
        }
        keyframes.push_back(std::move(keyframe));
    }
    if (keyframes.empty()) document_.fail(track, "a track needs at least one keyframe");
    return keyframes;
}

TransformTrack DocumentReader::readTransformTrack(pugi::xml_node element,
                                                  Vec2 NodeBase::*property) {
    return {property, readKeyframes<TransformKeyframe>(element, [&](TransformKeyframe& keyframe) {
                attributes_.read("tween", keyframe.tween);
                attributes_.read("easing", keyframe.easing);
                attributes_.require("value", keyframe.value);
            })};
}

PictureTrack DocumentReader::readPictureTrack(pugi::xml_node element) {
    return {readKeyframes<PictureKeyframe>(element, [&](PictureKeyframe& keyframe) {
        attributes_.require("picture", keyframe.picture);
        if (keyframe.picture.pictureSource() != PictureSource::sheetFrame) {
            attributes_.fail("picture", "a sheet frame");
        }
    })};
}

void DocumentReader::readClip(pugi::xml_node element) {
    if (plan_.clip) document_.fail(element, "a layout has at most one clip");
    Clip& clip = plan_.clip.emplace();
    attributes_.start(element);
    attributes_.require("name", clip.name);
    attributes_.require("startIndex", clip.startIndex);
    attributes_.require("endIndex", clip.endIndex);
    if (clip.endIndex < clip.startIndex) attributes_.fail("endIndex", "no less than startIndex");
    attributes_.finishLeaf();
}

/// Gives every field of the result its place, in the order in which a screen being built fills
/// them.
void DocumentReader::nameFields() {
    auto names = std::make_shared<LayoutResult::FieldNames>();
    const auto placeOf = [&](const std::string& name) {
        const auto known = std::find(names->begin(), names->end(), name);
        const auto place = static_cast<std::size_t>(known - names->begin());
        if (known == names->end()) names->push_back(name);
        return place;
    };
    if (exposed_) {
        for (NodePlan& node : plan_.nodes) node.field = placeOf(node.model->name);
    }
    plan_.animationField = placeOf("animation");
    if (exposed_ && plan_.clip) plan_.clipField = placeOf(plan_.clip->name);
    plan_.rootField = placeOf("root");
    plan_.fieldNames = std::move(names);
}

}  // namespace

LayoutPlan readDocument(const std::string& text, const std::string& fileName) {
    return DocumentReader(text, fileName).read();
}

}  // namespace morvo
