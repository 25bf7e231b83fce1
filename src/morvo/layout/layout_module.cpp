/*
 * Builds live screens from a plan that stays unchanged, so that one module can serve many times.
 * `create` makes the result with its own copy of the timeline, then `build` walks the plan from
 * the top, copies each node's model and adds the node's tracks and, where exposed, its field to
 * that result. The timeline copy must exist before the walk, since `build` writes into it. Its
 * picture sheets are registered afterwards, when the tracks are complete.
 */
#include "morvo/layout/layout_module.h"

#include <utility>

#include "morvo/layout/document/layout_plan.h"
#include "morvo/resources/resource_error.h"
#include "morvo/scene/picture_nodes.h"
#include "morvo/scene/text_nodes.h"

namespace morvo {
namespace {

// Whatever is no button is cast to a label without a check, so a plan may give a text entry to
// these two kinds alone.
void setText(Node& node, int entry, const GameServices& services) {
    if (node.kind() == NodeKind::button) {
        static_cast<ButtonNode&>(node).titleText = services.vekString1.get().text(entry);
    } else {
        static_cast<LabelNode&>(node).setText(services.vekString2.get().text(entry));
    }
}

template <class Kind>
void bind(NodePointer<Kind>& pointer, Node& node) {
    pointer = NodePointer(static_cast<Kind&>(node));
}

// Takes a copy, so the plan's own track stays as it was and can be bound again for the next
// screen.
Track bind(Track track, Node& node) {
    std::visit([&](auto& kind) { bind(kind.node, node); }, track);
    return track;
}

void registerSheets(const ScreenTimeline& timeline, FrameCache& frameCache) {
    for (const Track& track : timeline.tracks) {
        const auto* pictures = std::get_if<PictureTrack>(&track);
        if (!pictures) continue;
        for (const PictureKeyframe& keyframe : pictures->keyframes) {
            frameCache.registerSheet(keyframe.picture.sheetPath());
        }
    }
}

}  // namespace

LayoutModule::LayoutModule(LayoutPlan plan, const GameServices& services)
    : plan_(std::make_shared<const LayoutPlan>(std::move(plan))), services_(services) {
    if (!services_.resultExtension) {
        throw ResourceError("no layout loads before the game has given its ResultExtension");
    }
}

std::unique_ptr<Node> LayoutModule::build(const NodePlan& plan, LayoutResult& result) const {
    // A node shows its frames from the moment it is made.
    for (const std::string& sheet : plan.sheets) services_.frameCache.registerSheet(sheet);
    std::unique_ptr<Node> node = plan.model->copyAlone();
    if (plan.textEntry) setText(*node, *plan.textEntry, services_);
    if (plan_->exposed) result.fields_.push_back({plan.model->name, NodePointer(*node)});
    for (const Track& track : plan.tracks) {
        result.animation_->tracks.push_back(bind(track, *node));
    }
    node->reserveChildren(plan.children.size());
    for (const NodePlan& child : plan.children) node->add(build(child, result));
    return node;
}

LayoutResult LayoutModule::create(const CallBackProvider&) const {
    LayoutResult result(services_.resultExtension, plan_);
    const std::size_t ownFields = 3;  // the animation, the clip and the root
    // With five exposed nodes this makes room for 3 + 5 = 8 fields.
    result.fields_.reserve(ownFields + (plan_->exposed ? plan_->nodeCount : 0));
    result.animation_ = std::make_unique<ScreenTimeline>(plan_->timeline);
    result.ownedRoot_ = build(plan_->top, result);
    result.root_ = result.ownedRoot_.get();
    registerSheets(*result.animation_, services_.frameCache);

    result.fields_.push_back({"animation", result.animation_.get()});
    if (plan_->exposed && !plan_->timeline.clips.empty()) {
        const std::string& name = plan_->timeline.clips.front().name;
        // The pointer leads into the timeline on the heap, so it stays right when the result is
        // moved.
        result.fields_.push_back({name, &result.animation_->clips.front()});
    }
    // Stored last, since `field` searches from the back: a node that is itself named "root" can't
    // hide the top one.
    result.fields_.push_back({"root", NodePointer(*result.root_)});
    return result;
}

}  // namespace morvo
