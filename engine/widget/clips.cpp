/*
 * Plays clips as a routine that poses objects and raises events by the clock. Each frame `Run`
 * turns the time since the clip began into a time within it, has `Pose` write the tracks' values,
 * then has `Cue` raise the events passed since the frame before. When a clip ends, its `next`
 * decides whether another follows. `runs` numbers the playbacks, so that a run can tell when a
 * listener has started a newer one.
 */
#include "engine/widget/clips.h"

#include "engine/app/world.h"
#include "engine/base/log.h"
#include "engine/scene/template.h"

namespace engine {
namespace {

constexpr float ShortestClip = ToSeconds(FrameTicks);

void Set(Object& object, ClipTrack::Property property, float value)
{
    using enum ClipTrack::Property;
    switch (property) {
    case Scale: object.scale = {value, value}; break;
    case ScaleX: object.scale.x = value; break;
    case ScaleY: object.scale.y = value; break;
    case Opacity: object.opacity = value; break;
    case Rotation: object.rotation = value; break;
    case X: object.drawOffset.x = value; break;
    case Y: object.drawOffset.y = value; break;
    }
}

} // namespace

COMPONENT(Clips);

float ClipTrack::ValueAt(float time) const
{
    const auto to = std::ranges::find_if(points, [&](const Point& point) { return point.time > time; });
    // Outside the points the nearest value holds. There must be at least one point, which `Pose`
    // checks first. Between linear points (0, 0) and (1, 10), time 0.25 gives 2.5.
    if (to == points.begin() || to == points.end())
        return to == points.end() ? points.back().value : to->value;
    const Point& from = *std::prev(to);
    return std::lerp(from.value, to->value, Eased(to->ease, (time - from.time) / (to->time - from.time)));
}

float Clip::Seconds() const
{
    // At least one frame, as `Run` divides by the result.
    float seconds = ShortestClip;
    for (const ClipTrack& track : tracks)
        for (const ClipTrack::Point& point : track.points)
            seconds = std::max(seconds, point.time);
    for (const Cue& cue : events)
        seconds = std::max(seconds, cue.time);
    return seconds;
}

template <class T>
const T* Clips::Named(const std::map<std::string, T>& all, std::string_view kind, std::string_view name) const
{
    const auto found = all.find(std::string(name));
    if (found != all.end())
        return &found->second;
    LogError("{}: there is no {} \"{}\"", Owner().Path(), kind, name);
    return nullptr;
}

void Clips::OnActivated()
{
    if (!start.empty())
        Play(start);
}

RoutineHandle Clips::Play(std::string_view state)
{
    return playing.Restart(Run(std::string(state)));
}

RoutineHandle Clips::Trigger(std::string_view name)
{
    const std::string* state = Named(triggers, "trigger", name);
    return state ? Play(*state) : RoutineHandle();
}

Routine Clips::Run(std::string state)
{
    const int run = ++runs;
    // The pointer is used across frames, so the entry in `states` must stay while its clip plays.
    while (const Clip* clip = state.empty() ? nullptr : Named(states, "clip", state)) {
        current = state;
        const float seconds = clip->Seconds();
        const double began = Time().Seconds();
        // Starting below 0 lets a cue at time 0 fire.
        for (float before = -1;;) {
            const float passed = Time().Seconds() - began;
            progress = clip->loop ? passed / seconds : std::min(passed / seconds, 1.0f);
            const float time = clip->loop ? std::fmod(passed, seconds) : std::min(passed, seconds);
            Pose(*clip, time);
            // A loop has come round: going from 0.9 to 0.1 in a clip of 1 second, the cues in
            // (0.9, 1] go first, then those up to 0.1.
            if (time < before)
                Cue(*clip, std::exchange(before, -1), seconds, run);
            Cue(*clip, std::exchange(before, time), time, run);
            if (run != runs || !IsActive())
                co_return;
            // The clamp above yields exactly 1. Leaving before the wait lets the next clip start
            // without losing a frame.
            if (!clip->loop && progress == 1)
                break;
            co_await NextFrame();
        }
        state = clip->next;
    }
}

void Clips::Pose(const Clip& clip, float time) const
{
    for (const ClipTrack& track : clip.tracks) {
        Object* const target = track.target.empty() ? &Owner() : Owner().FindNamed(track.target);
        if (target && !track.points.empty())
            Set(*target, track.property, track.ValueAt(time));
        else
            LogError("{}: a track of \"{}\" lacks its points or its object \"{}\"", Owner().Path(), current,
                     track.target);
    }
}

/// A listener may play another clip, which ends this run's events.
void Clips::Cue(const Clip& clip, float after, float upTo, int run)
{
    // Open below and closed above, so a cue on the border between two frames fires once.
    for (const Clip::Cue& cue : clip.events)
        if (cue.time > after && cue.time <= upTo && run == runs)
            onEvent(cue.name);
}

} // namespace engine
