/*
 * Changes properties of objects over game time by means of routines. The functions for single
 * properties all end in `Tween`, which keeps one routine group per property name in a component of
 * the object and starts `Play` there. `Play` sits out the delay and then lets `Animate` apply a
 * share each frame.
 */
#include "engine/scene/tween.h"

#include "engine/app/world.h"

namespace engine {
namespace {

/// Owns the tweens of its object.
struct Tweens : Component {
    std::map<std::string, RoutineGroup, std::less<>> byProperty;
};

Routine Play(double seconds, std::function<std::function<void(float)>()> begin, TweenOptions options)
{
    if (options.delay > 0)
        co_await Seconds(options.delay);
    // `begin` is called only now, so the starting value is the one after the delay.
    co_await Animate(seconds, options.ease, begin());
    if (options.onDone)
        options.onDone();
}

template <class T>
RoutineHandle TweenMember(Object& object, std::string_view property, T& member, T to, double seconds,
                          TweenOptions options)
{
    // These lambdas outlive the call, which works because `member` refers to a field of the object
    // and not to a local.
    return TweenValue(
        object, property, [&] { return member; }, [&](T value) { member = value; }, to, seconds, std::move(options));
}

} // namespace

Routine Animate(double seconds, Ease ease, std::function<void(float)> apply)
{
    const Ticks length = ToTicks(seconds);
    // With a length of 100 ticks and frames of 40, the shares before easing are 0, 0.4 and 0.8,
    // and the 1 follows after the loop. A length of 0 skips the loop and with it the division.
    for (Ticks passed = 0; passed < length; passed += ToTicks(Time().Delta())) {
        apply(Eased(ease, static_cast<float>(passed) / static_cast<float>(length)));
        co_await Seconds(0);
    }
    apply(1);
}

RoutineHandle Tween(Object& object, std::string_view property, double seconds,
                    std::function<std::function<void(float)>()> begin, TweenOptions options)
{
    if (!object.IsAlive())
        return {};
    Tweens& tweens = object.GetOrAdd<Tweens>();
    // Makes a group only for a property not seen before; otherwise the existing one is restarted,
    // which leaves other properties running.
    RoutineGroup& group = tweens.byProperty.try_emplace(std::string(property), &tweens, Step::Tweens).first->second;
    return group.Restart(Play(seconds, std::move(begin), std::move(options)));
}

RoutineHandle MoveTo(Object& object, Vec2 position, double seconds, TweenOptions options)
{
    return TweenMember(object, "position", object.position, position, seconds, std::move(options));
}

RoutineHandle ScaleTo(Object& object, Vec2 scale, double seconds, TweenOptions options)
{
    return TweenMember(object, "scale", object.scale, scale, seconds, std::move(options));
}

RoutineHandle FadeTo(Object& object, float opacity, double seconds, TweenOptions options)
{
    return TweenMember(object, "opacity", object.opacity, opacity, seconds, std::move(options));
}

void StopTweens(Object& object)
{
    // Does not add the component if the object never had a tween. The groups stay for later ones.
    if (Tweens* tweens = object.Get<Tweens>())
        for (auto& [property, group] : tweens->byProperty)
            group.Stop();
}

} // namespace engine
