#include "morvo/layout/layout_module.h"

#include <utility>

#include "morvo/layout/layout_error.h"
#include "morvo/scene/picture_nodes.h"
#include "morvo/scene/text_nodes.h"

namespace morvo {
namespace {

std::unique_ptr<Node> makeNode(const NodePlan& plan, const GameServices& services) {
    std::unique_ptr<Node> node = plan.model->copyAlone();
    if (plan.textEntry) {
        if (auto* button = dynamic_cast<ButtonNode*>(node.get())) {
            button->titleText = services.vekString1.text(*plan.textEntry);
        } else {
            static_cast<LabelNode&>(*node).setText(services.vekString2.text(*plan.textEntry));
        }
    }
    node->reserveChildren(plan.childCount);
    return node;
}

Track makeTrack(const TrackPlan& plan, Node& node, FrameCache& frameCache) {
    Track track = plan.model;
    if (auto* transform = std::get_if<TransformTrack>(&track)) {
        transform->node = &node;
        return track;
    }
    auto& pictures = std::get<PictureTrack>(track);
    for (const PictureKeyframe& keyframe : pictures.keyframes) {
        frameCache.registerSheet(keyframe.picture.sheetPath());
    }
    pictures.node = static_cast<SpriteNode*>(&node);
    return track;
}

}  // namespace

LayoutModule::LayoutModule(LayoutPlan plan, const GameServices& services)
    : plan_(std::move(plan)), services_(services) {
    if (!services_.resultExtension) {
        throw LayoutError("no layout loads before the game has given its ResultExtension");
    }
    for (const NodePlan& node : plan_.nodes) {
        if (node.model->kind() != NodeKind::label) continue;
        static_cast<LabelNode&>(*node.model).measurer = services_.textMeasurer;
    }
}

LayoutResult LayoutModule::create(const CallBackProvider&) const {
    LayoutResult result(services_.resultExtension, plan_.fieldNames);

    std::vector<Node*> made;
    made.reserve(plan_.nodes.size());
    auto frame = plan_.frames.begin();
    for (const NodePlan& plan : plan_.nodes) {
        // A node shows its frames from the moment it is made.
        for (const auto end = frame + plan.frameCount; frame != end; ++frame) {
            services_.frameCache.registerSheet(frame->sheetPath());
        }
        std::unique_ptr<Node> node = makeNode(plan, services_);
        made.push_back(node.get());
        if (plan.field) result.fields_[*plan.field] = node.get();
        if (node.get() == made.front()) {
            result.ownedRoot_ = std::move(node);
        } else {
            made[plan.parent]->add(std::move(node));
        }
    }

    result.animation_ = std::make_unique<ScreenTimeline>();
    ScreenTimeline& timeline = *result.animation_;
    result.fields_[plan_.animationField] = &timeline;
    timeline.duration = plan_.duration;
    timeline.speed = plan_.speed;
    for (const TrackPlan& plan : plan_.tracks) {
        timeline.tracks.push_back(makeTrack(plan, *made[plan.node], services_.frameCache));
    }
    if (plan_.clip) {
        Clip& clip = timeline.clips.emplace_back(*plan_.clip);
        if (plan_.clipField) result.fields_[*plan_.clipField] = &clip;
    }

    result.root_ = made.front();
    result.fields_[plan_.rootField] = result.root_;
    return result;
}

}  // namespace morvo
