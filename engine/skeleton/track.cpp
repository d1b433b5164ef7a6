#include "engine/skeleton/track.h"

#include <utility>

namespace engine {

void AnimationTrack::Play(Entry entry)
{
    queue.clear();
    Begin(entry, 0);
}

void AnimationTrack::Queue(Entry entry)
{
    if (!current.animation && queue.empty() && entry.delay == 0)
        Begin(entry, 0);
    else
        queue.push_back(entry);
}

void AnimationTrack::Advance(Ticks passed, std::vector<Notice>& notices)
{
    time += passed;
    for (NoteProgress(notices); time >= Length(); NoteProgress(notices)) {
        const Ticks beyond = time - Length();
        if (!queue.empty()) {
            if (beyond < queue.front().delay)
                return;
            Begin(queue.front(), beyond - queue.front().delay);
            queue.erase(queue.begin());
        } else if (current.repeat == Repeat::Loop) {
            Begin(current, beyond);
        } else {
            time = Length(); // What is queued later counts its delay from then.
            return;
        }
    }
}

void AnimationTrack::Begin(Entry entry, Ticks elapsed)
{
    current = entry;
    time = elapsed;
    nextEvent = 0;
    ended = false;
}

void AnimationTrack::NoteProgress(std::vector<Notice>& notices)
{
    if (!current.animation)
        return;
    const auto& events = current.animation->events;
    for (; nextEvent < events.size() && events[nextEvent].time <= time; ++nextEvent)
        notices.push_back({current.animation, &events[nextEvent]});
    if (time >= Length() && !std::exchange(ended, true))
        notices.push_back({current.animation});
}

} // namespace engine
