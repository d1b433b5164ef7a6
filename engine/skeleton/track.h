#pragma once

#include "engine/skeleton/skeleton_data.h"

namespace engine {

enum class Repeat { Once, Loop };
ENUM_NAMES(Repeat, once, loop)

/// Plays one animation after another. It only keeps time; nothing is posed here.
class AnimationTrack {
public:
    struct Entry {
        const SkeletonData::Animation* animation = nullptr;
        Repeat repeat = Repeat::Once;
        Ticks delay = 0;
    };

    /// An event that was passed or, without one, the animation's end.
    struct Notice {
        const SkeletonData::Animation* animation;
        const SkeletonData::Cue* event = nullptr;
    };

    void Play(Entry entry);
    void Queue(Entry entry);
    /// Adds all that happens on the way to `notices`, in order, however long the step is.
    void Advance(Ticks passed, std::vector<Notice>& notices);

    const SkeletonData::Animation* Animation() const { return current.animation; }
    /// Into the animation; its length once it has ended.
    Ticks Elapsed() const { return std::min(time, Length()); }

private:
    Ticks Length() const { return current.animation ? current.animation->length : 0; }
    void Begin(Entry entry, Ticks elapsed);
    void NoteProgress(std::vector<Notice>& notices);

    Entry current;
    std::vector<Entry> queue;
    Ticks time = 0;
    size_t nextEvent = 0;
    bool ended = false;
};

} // namespace engine
