#pragma once

#include "engine/skeleton/skeleton_data.h"

namespace engine {

enum class Repeat { Once, Loop };
ENUM_NAMES(Repeat, once, loop)

/// Keeps the time of an animation. Nothing is posed here.
class AnimationTrack {
public:
    /// An event that was passed or, without one, the animation's end.
    struct Notice {
        const SkeletonData::Animation* animation;
        const SkeletonData::Cue* event = nullptr;
    };

    AnimationTrack() = default;
    AnimationTrack(const SkeletonData::Animation& animation, Repeat repeat) : animation(&animation), repeat(repeat) {}

    /// Adds all that happens on the way to `notices`, in order, however long the step is.
    void Advance(Ticks passed, std::vector<Notice>& notices);

    const SkeletonData::Animation* Animation() const { return animation; }
    /// Into the animation; its length once it has ended.
    Ticks Elapsed() const { return std::min(time, animation->length); }

private:
    void NoteProgress(std::vector<Notice>& notices);

    const SkeletonData::Animation* animation = nullptr;
    Repeat repeat = Repeat::Once;
    Ticks time = 0;
    size_t nextEvent = 0;
    bool ended = false;
};

} // namespace engine
