#pragma once

// What may move or change on a screen, and when.

#include <cstdint>
#include <list>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "morvo/resources/image_ref.h"
#include "morvo/scene/node.h"
#include "morvo/scene/picture_nodes.h"

namespace morvo {

/// The curve from one keyframe to the next: at an even pace, or slow at both ends.
enum class Easing : std::uint8_t { linear, quinticInOut };

struct TransformKeyframe {
    int frameIndex = 0;
    bool tween = true;  // off: the value holds until the next keyframe
    Easing easing = Easing::linear;
    Vec2 value;
};

/// Moves one property of a node: its `position`, `scale` or `rotationSkew`.
struct TransformTrack {
    Vec2 NodeBase::*property = &NodeBase::position;
    std::vector<TransformKeyframe> keyframes;  // at least one, in ascending order
    NodePointer<Node> node{};
};

struct PictureKeyframe {
    int frameIndex = 0;
    ImageRef picture;
};

/// Switches the picture of a sprite.
struct PictureTrack {
    std::vector<PictureKeyframe> keyframes;  // at least one, in ascending order
    NodePointer<SpriteNode> node{};
};

using Track = std::variant<TransformTrack, PictureTrack>;

/// A named range of frames, first and last one included.
struct Clip {
    std::string name;
    int startIndex = 0;
    int endIndex = 0;
};

struct ScreenTimeline {
    int duration = 0;  // in frames
    double speed = 1;  // a factor on 60 frames a second
    std::vector<Track> tracks;
    std::list<Clip> clips;  // a list, so that a clip stays where it is when another is added

    /// Null where there is no clip of that name.
    const Clip* findClip(std::string_view name) const;

    /// Sets every node that moves, as long as it lives, as it stands at a frame. Before its first
    /// keyframe a track gives its first value, after its last one the last.
    void show(double frame) const;
};

enum class Repeat : bool { once, forever };

/// Plays a timeline, or one of its clips, in real time. The timeline must outlive it.
class Playback {
  public:
    Playback(const ScreenTimeline& timeline, Repeat repeat);
    Playback(const ScreenTimeline& timeline, const Clip& clip, Repeat repeat);

    /// Lets time pass and shows the frame that is then due.
    void advance(double seconds);
    bool isOver() const;

  private:
    const ScreenTimeline* timeline_;
    double firstFrame_;
    double lastFrame_;
    Repeat repeat_;
    double played_ = 0;  // in frames
};

}  // namespace morvo
