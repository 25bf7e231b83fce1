#pragma once

// What may move or change on a screen, and when.

#include <cstdint>
#include <list>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "morvo/resources/image_ref.h"
#include "morvo/scene/controls.h"
#include "morvo/scene/node.h"

namespace morvo {

/// The curve from one keyframe to the next.
enum class Easing : std::uint8_t { linear = 0, quinticInOut = 15 };

struct TransformKeyframe {
    int frameIndex = 0;
    bool tween = true;  // off: the value holds until the next keyframe
    Easing easing = Easing::linear;
    Vec2 value;
};

/// Moves one property of a node: its `position`, `scale` or `rotationSkew`.
struct TransformTrack {
    Vec2 NodeBase::*property = &NodeBase::position;
    std::vector<TransformKeyframe> keyframes;  // in ascending order
    Node* node = nullptr;
};

struct PictureKeyframe {
    int frameIndex = 0;
    ImageRef picture;
};

/// Switches the picture of a sprite.
struct PictureTrack {
    std::vector<PictureKeyframe> keyframes;  // in ascending order
    SpriteNode* node = nullptr;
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

    const Clip* findClip(std::string_view name) const;
};

}  // namespace morvo
