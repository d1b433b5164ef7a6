/*
 * Moves an animation's time on and collects the events and ends that it passes.
 */
#include "engine/skeleton/track.h"

#include <utility>

namespace engine {

void AnimationTrack::Advance(Ticks passed, std::vector<Notice>& notices)
{
    if (!animation)
        return;
    time += passed;
    NoteProgress(notices);
    // From 0, a step of 10 through a length of 4 notes two ends and leaves the time at 2.
    while (repeat == Repeat::Loop && time >= animation->length) {
        time -= animation->length;
        nextEvent = 0;
        ended = false;
        NoteProgress(notices);
    }
}

void AnimationTrack::NoteProgress(std::vector<Notice>& notices)
{
    const auto& events = animation->events;
    for (; nextEvent < events.size() && events[nextEvent].time <= time; ++nextEvent)
        notices.push_back({animation, &events[nextEvent]});
    if (time >= animation->length && !std::exchange(ended, true))
        notices.push_back({animation});
}

} // namespace engine
