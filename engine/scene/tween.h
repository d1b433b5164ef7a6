#pragma once

#include "engine/routine/ease.h"
#include "engine/scene/object.h"

namespace engine {

/// Tells `apply` how far it has come, at once and then every frame, and last with exactly 1.
/// A sequence is a routine that awaits several of these.
Routine Animate(double seconds, Ease ease, std::function<void(float share)> apply);

struct TweenOptions {
    Ease ease = Ease::OutQuad;
    double delay = 0;
    std::function<void()> onDone; ///< Not called if the tween is stopped or replaced.
};

/// Changes one property of an object over game time, from whatever it is when the delay is over; in no time, at once.
/// It replaces the object's running tween of that property, runs on while the object is hidden, and ends with it.
/// `begin` looks at the starting value and gives the function that applies a share.
RoutineHandle Tween(Object& object, std::string_view property, double seconds,
                    std::function<std::function<void(float share)>()> begin, TweenOptions options = {});

/// The same for a number or point that is read and written through two functions.
template <class T>
RoutineHandle TweenValue(Object& object, std::string_view property, auto get, auto set, T to, double seconds,
                         TweenOptions options = {})
{
    const auto begin = [=] {
        return [=, from = T(get())](float share) { set(share == 1 ? to : from + (to - from) * share); };
    };
    return Tween(object, property, seconds, begin, std::move(options));
}

RoutineHandle MoveTo(Object& object, Vec2 position, double seconds, TweenOptions options = {});
RoutineHandle ScaleTo(Object& object, Vec2 scale, double seconds, TweenOptions options = {});
RoutineHandle FadeTo(Object& object, float opacity, double seconds, TweenOptions options = {});

/// Leaves every property where it is now.
void StopTweens(Object& object);

} // namespace engine
