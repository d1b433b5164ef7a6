#pragma once

#include "engine/app/event.h"
#include "engine/routine/ease.h"
#include "engine/scene/object.h"

namespace engine {

/// One property of one object over the time of a clip.
struct ClipTrack {
    /// `X` and `Y` shift what is drawn, and leave the layout alone.
    enum class Property { Scale, ScaleX, ScaleY, Opacity, Rotation, X, Y };

    struct Point {
        float time = 0;
        float value = 0;
        Ease ease = Ease::Linear; ///< Of the way here.
        FIELDS(time, value, ease)
    };

    Property property = Property::Scale;
    std::vector<Point> points; ///< In the order of time.
    std::string target;        ///< An object below the clip's, or that one if empty.
    FIELDS(property, points, target)

    float ValueAt(float time) const;
};
ENUM_NAMES(ClipTrack::Property, scale, scaleX, scaleY, opacity, rotation, x, y)

struct Clip {
    struct Cue {
        float time = 0;
        std::string name;
        FIELDS(time, name)
    };

    std::vector<ClipTrack> tracks;
    std::vector<Cue> events;
    bool loop = false;
    std::string next; ///< The state that follows by itself.
    FIELDS(tracks, events, loop, next)

    float Seconds() const;
};

/// Plays short named clips on its object and those below it, one at a time. Hiding the object ends the clip.
class Clips final : public Component {
public:
    /// From its start. The handle ends with the clip and those that follow it; a hidden object plays nothing.
    RoutineHandle Play(std::string_view state);
    /// Plays the state that `triggers` gives for it.
    RoutineHandle Trigger(std::string_view name);

    bool Has(std::string_view state) const { return states.contains(std::string(state)); }
    const std::string& Current() const { return current; }
    /// 1 at the end of the clip; a loop counts on.
    float NormalizedTime() const { return progress; }

    Event<std::string_view> onEvent;

    std::map<std::string, Clip> states;
    std::string start; ///< Played whenever the object is shown.
    std::map<std::string, std::string> triggers;
    FIELDS(states, start, triggers)

private:
    void OnActivated() override;
    Routine Run(std::string state);
    void Pose(const Clip& clip, float time) const;
    void Cue(const Clip& clip, float after, float upTo, int run);

    template <class T>
    const T* Named(const std::map<std::string, T>& all, std::string_view kind, std::string_view name) const;

    RoutineGroup playing{this, Step::Frame, EndsOn::Deactivation};
    std::string current;
    float progress = 0;
    int runs = 0;
};

} // namespace engine
