/*
 * Works out how a screen stands at a frame and writes that into its nodes. `Playback` adds up the
 * time in frames and hands a frame to `ScreenTimeline::show`, which passes each track to the
 * overload for its kind. That one looks up the ruling keyframe from scratch, so no frame depends
 * on the one shown before it.
 */
#include "morvo/scene/timeline.h"

#include <algorithm>
#include <cmath>

namespace morvo {
namespace {

/// The part of the change that is done after the part `t` of the time.
double ease(Easing easing, double t) {
    if (easing == Easing::linear) return t;
    // The halves meet at 0.5, where both give 0.5. At a quarter of the time only 16 * 0.25^5,
    // about 0.016, of the change is done.
    return t < 0.5 ? 16 * std::pow(t, 5) : 1 - std::pow(2 - 2 * t, 5) / 2;
}

/// The keyframe that rules a frame: the last one that is not later, or else the first.
template <class Keyframe>
auto findRuling(const std::vector<Keyframe>& keyframes, double frame) {
    const auto next =
        std::find_if(keyframes.begin(), keyframes.end(),
                     [frame](const Keyframe& keyframe) { return keyframe.frameIndex > frame; });
    return next == keyframes.begin() ? next : next - 1;
}

Vec2 valueAt(const std::vector<TransformKeyframe>& keyframes, double frame) {
    const auto from = findRuling(keyframes, frame);
    const auto to = from + 1;
    // The first keyframe also rules the frames before it, where `t` would be negative. Past this
    // line `from` lies before the frame and `to` after it, so the division below can't be by zero.
    if (to == keyframes.end() || frame <= from->frameIndex || !from->tween) return from->value;
    const double t = (frame - from->frameIndex) / (to->frameIndex - from->frameIndex);
    const double done = ease(from->easing, t);
    return {from->value.x + (to->value.x - from->value.x) * done,
            from->value.y + (to->value.y - from->value.y) * done};
}

void show(const TransformTrack& track, double frame) {
    if (Node* node = track.node.get()) node->*track.property = valueAt(track.keyframes, frame);
}

void show(const PictureTrack& track, double frame) {
    if (SpriteNode* sprite = track.node.get()) {
        sprite->picture = findRuling(track.keyframes, frame)->picture;
    }
}

}  // namespace

const Clip* ScreenTimeline::findClip(std::string_view name) const {
    const auto clip = std::find_if(clips.begin(), clips.end(),
                                   [name](const Clip& other) { return other.name == name; });
    return clip == clips.end() ? nullptr : &*clip;
}

void ScreenTimeline::show(double frame) const {
    for (const Track& track : tracks) {
        // Unqualified, `show` would name this member, which hides the free overloads.
        std::visit([frame](const auto& kind) { morvo::show(kind, frame); }, track);
    }
}

Playback::Playback(const ScreenTimeline& timeline, Repeat repeat)
    : Playback(timeline, Clip{{}, 0, timeline.duration}, repeat) {}

Playback::Playback(const ScreenTimeline& timeline, const Clip& clip, Repeat repeat)
    : timeline_(&timeline),
      firstFrame_(clip.startIndex),
      lastFrame_(clip.endIndex),
      repeat_(repeat) {
    timeline_->show(firstFrame_);
}

void Playback::advance(double seconds) {
    constexpr double framesPerSecond = 60;
    played_ += seconds * framesPerSecond * timeline_->speed;
    // The last frame stands as long as any other before the first one follows.
    if (repeat_ == Repeat::forever) played_ = std::fmod(played_, lastFrame_ - firstFrame_ + 1);
    // A clip from 0 to 95 repeats after 96 frames: at 95.5 it still shows 95, at 96 it shows 0
    // again.
    timeline_->show(std::min(firstFrame_ + played_, lastFrame_));
}

bool Playback::isOver() const {
    return repeat_ == Repeat::once && firstFrame_ + played_ >= lastFrame_;
}

}  // namespace morvo
