#include "morvo/layout/layout_module.h"

#include <utility>

#include "morvo/layout/document/layout_plan.h"
#include "morvo/resources/resource_error.h"
#include "morvo/scene/picture_nodes.h"
#include "morvo/scene/text_nodes.h"

namespace morvo {
namespace {

Track makeTrack(const Track& model, Node& node, FrameCache& frameCache) {
    Track track = model;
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

/// Builds a screen's nodes.
class NodeBuilder {
  public:
    /// Without fields, the nodes are not exposed.
    NodeBuilder(const GameServices& services, std::vector<LayoutResult::Field>* fields)
        : services_(services), fields_(fields) {}

    /// Builds a node and everything below it. Only then is it given to its parent, so that a list
    /// measures each item once.
    std::unique_ptr<Node> build(const NodePlan& plan) {
        // A node shows its frames from the moment it is made.
        for (const ImageRef& frame : plan.frames) {
            services_.frameCache.registerSheet(frame.sheetPath());
        }
        std::unique_ptr<Node> node = plan.model->copyAlone();
        if (plan.textEntry) setText(*node, *plan.textEntry);
        if (fields_) fields_->push_back({plan.model->name, node.get()});
        if (!plan.tracks.empty()) moving_.emplace_back(&plan, node.get());
        node->reserveChildren(plan.children.size());
        for (const NodePlan& child : plan.children) node->add(build(child));
        return node;
    }

    void bindTracks(ScreenTimeline& timeline) const {
        for (const auto& [plan, node] : moving_) {
            for (const Track& track : plan->tracks) {
                timeline.tracks.push_back(makeTrack(track, *node, services_.frameCache));
            }
        }
    }

  private:
    void setText(Node& node, int entry) const {
        if (node.kind() == NodeKind::button) {
            static_cast<ButtonNode&>(node).titleText = services_.vekString1.get().text(entry);
        } else {
            static_cast<LabelNode&>(node).setText(services_.vekString2.get().text(entry));
        }
    }

    const GameServices& services_;
    std::vector<LayoutResult::Field>* fields_;
    std::vector<std::pair<const NodePlan*, Node*>> moving_;
};

}  // namespace

LayoutModule::LayoutModule(LayoutPlan plan, const GameServices& services)
    : plan_(std::make_shared<const LayoutPlan>(std::move(plan))), services_(services) {
    if (!services_.resultExtension) {
        throw ResourceError("no layout loads before the game has given its ResultExtension");
    }
}

LayoutResult LayoutModule::create(const CallBackProvider&) const {
    LayoutResult result(services_.resultExtension, plan_);
    std::vector<LayoutResult::Field>& fields = result.fields_;
    NodeBuilder builder(services_, plan_->exposed ? &fields : nullptr);
    result.ownedRoot_ = builder.build(plan_->top);
    result.root_ = result.ownedRoot_.get();
    result.animation_ = std::make_unique<ScreenTimeline>(plan_->timeline);
    builder.bindTracks(*result.animation_);

    fields.push_back({"animation", result.animation_.get()});
    if (plan_->exposed) {
        for (Clip& clip : result.animation_->clips) fields.push_back({clip.name, &clip});
    }
    fields.push_back({"root", result.root_});
    return result;
}

}  // namespace morvo
