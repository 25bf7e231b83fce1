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

/// Builds a screen's nodes in the order of their plans.
class NodeBuilder {
  public:
    NodeBuilder(const LayoutPlan& plan, const GameServices& services,
                std::vector<LayoutResult::Field>& fields)
        : next_(plan.nodes.begin()), services_(services), fields_(fields) {}

    /// Builds the next node and everything below it. Only then is it given to its parent, so that a
    /// list measures each item once.
    std::unique_ptr<Node> build() {
        const NodePlan& plan = *next_++;
        // A node shows its frames from the moment it is made.
        for (const ImageRef& frame : plan.frames) {
            services_.frameCache.registerSheet(frame.sheetPath());
        }
        std::unique_ptr<Node> node = plan.model->copyAlone();
        if (plan.textEntry) setText(*node, *plan.textEntry);
        if (plan.field) fields_[*plan.field] = node.get();
        if (!plan.tracks.empty()) moving_.emplace_back(&plan, node.get());
        node->reserveChildren(plan.childCount);
        for (std::size_t child = 0; child < plan.childCount; ++child) node->add(build());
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

    std::vector<NodePlan>::const_iterator next_;
    const GameServices& services_;
    std::vector<LayoutResult::Field>& fields_;
    std::vector<std::pair<const NodePlan*, Node*>> moving_;
};

}  // namespace

LayoutModule::LayoutModule(LayoutPlan plan, const GameServices& services)
    : plan_(std::make_unique<const LayoutPlan>(std::move(plan))), services_(services) {
    if (!services_.resultExtension) {
        throw ResourceError("no layout loads before the game has given its ResultExtension");
    }
}

LayoutModule::~LayoutModule() = default;

LayoutResult LayoutModule::create(const CallBackProvider&) const {
    LayoutResult result(services_.resultExtension, plan_->fieldNames);

    NodeBuilder builder(*plan_, services_, result.fields_);
    result.ownedRoot_ = builder.build();

    result.animation_ = std::make_unique<ScreenTimeline>();
    ScreenTimeline& timeline = *result.animation_;
    result.fields_[plan_->animationField] = &timeline;
    timeline.duration = plan_->duration;
    timeline.speed = plan_->speed;
    builder.bindTracks(timeline);
    if (plan_->clip) {
        Clip& clip = timeline.clips.emplace_back(*plan_->clip);
        if (plan_->clipField) result.fields_[*plan_->clipField] = &clip;
    }

    result.root_ = result.ownedRoot_.get();
    result.fields_[plan_->rootField] = result.root_;
    return result;
}

}  // namespace morvo
