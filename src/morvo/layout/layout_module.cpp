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
            button->titleText = services.vekString1.get().text(*plan.textEntry);
        } else {
            static_cast<LabelNode&>(*node).setText(services.vekString2.get().text(*plan.textEntry));
        }
    }
    node->reserveChildren(plan.childCount);
    return node;
}

Track makeTrack(const TrackPlan& plan, Node& node, FrameCache& frameCache) {
    Track track = plan.model;
    if (auto* transform = std::get_if<TransformTrack>(&track)) {
        transform->node = NodePointer(node);
        return track;
    }
    auto& pictures = std::get<PictureTrack>(track);
    for (const PictureKeyframe& keyframe : pictures.keyframes) {
        frameCache.registerSheet(keyframe.picture.sheetPath());
    }
    pictures.node = NodePointer(static_cast<SpriteNode&>(node));
    return track;
}

}  // namespace

LayoutModule::LayoutModule(LayoutPlan plan, const GameServices& services)
    : plan_(std::move(plan)), services_(services) {
    if (!services_.resultExtension) {
        throw LayoutError("no layout loads before the game has given its ResultExtension");
    }
    if (!services_.textMeasurer) return;
    for (const NodePlan& node : plan_.nodes) {
        if (node.model->kind() != NodeKind::label) continue;
        auto& label = static_cast<LabelNode&>(*node.model);
        label.measurer = services_.textMeasurer;
        if (label.size() == Size{}) label.setText(label.text());
    }
}

LayoutResult LayoutModule::create(const CallBackProvider&) const {
    LayoutResult result(services_.resultExtension, plan_.fieldNames);

    std::vector<Node*> made;
    made.reserve(plan_.nodes.size());
    std::vector<std::unique_ptr<Node>> branch;  // from the top node to the one made last
    // A node goes to its parent with everything below it, so that a list measures an item once.
    const auto shortenBranch = [&branch](std::size_t length) {
        while (branch.size() > length) {
            std::unique_ptr<Node> whole = std::move(branch.back());
            branch.pop_back();
            branch.back()->add(std::move(whole));
        }
    };
    for (const NodePlan& plan : plan_.nodes) {
        shortenBranch(plan.depth);
        // A node shows its frames from the moment it is made.
        for (const ImageRef& frame : plan.frames) {
            services_.frameCache.registerSheet(frame.sheetPath());
        }
        made.push_back(branch.emplace_back(makeNode(plan, services_)).get());
        if (plan.field) result.fields_[*plan.field] = made.back();
    }
    shortenBranch(1);
    result.ownedRoot_ = std::move(branch.front());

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
