#pragma once

#include "engine/app/clock.h"
#include "engine/draw/sprite.h"

namespace engine {

/// How a bone stands in its parent, or how far an animation takes it from there.
struct BonePose {
    Vec2 position;
    float rotation = 0;
    Vec2 scale{1, 1};
    FIELDS(position, rotation, scale)
};

/// How a value travels from one key to the next.
enum class Pace { Smooth, Even, Faster, Slower };
ENUM_NAMES(Pace, smooth, even, faster, slower)

struct BoneKey {
    float time = 0;
    BonePose pose;
    Pace pace = Pace::Smooth; ///< On the way to this key.
    FIELDS(time, pose, pace)
};

struct SlotKey {
    float time = 0;
    std::string look;  ///< Which of the slot's pictures shows from now on; the usual one has no name.
    float opacity = 1; ///< Reached evenly from the key before.
    FIELDS(time, look, opacity)
};

/// The bones, slots, skins and animations that all figures of a kind share. content/README.md tells how it is written.
class SkeletonData {
public:
    static constexpr std::string_view Suffix = ".skeleton.json";

    /// Parents come before their children.
    struct Bone {
        std::optional<size_t> parent;
        BonePose rest;
    };

    /// A place for one picture on a bone. Slots are drawn in their order.
    struct Slot {
        size_t bone = 0;
        bool flashes = true;
    };

    using Looks = std::map<std::string, SpritePtr, std::less<>>;

    struct Skin {
        std::map<size_t, Looks> slots;
        std::map<size_t, Vec2> joints; ///< Bones that rest elsewhere in this skin, so that builds can differ.
    };

    struct Cue {
        Ticks time = 0;
        std::string name;
    };

    struct Animation {
        std::string name;
        Ticks length = 0;
        std::vector<Cue> events;
        std::map<size_t, std::vector<BoneKey>> bones;
        std::map<size_t, std::vector<SlotKey>> slots;
    };

    SkeletonData(std::string_view name, std::string_view text);

    std::string name;
    std::optional<Box> bounds;
    std::vector<Bone> bones;
    std::vector<Slot> slots;
    std::map<std::string, Skin, std::less<>> skins;
    std::map<std::string, Animation, std::less<>> animations;
};

/// Before the first key and after the last, that key holds. There must be one at least.
BonePose PoseAt(std::span<const BoneKey> keys, float time);

struct SlotState {
    std::string_view look;
    float opacity = 1;
};
SlotState StateAt(std::span<const SlotKey> keys, float time);

} // namespace engine
