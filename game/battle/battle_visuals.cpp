// Small behaviours for whoever draws effects, figures and maps: a template names them. Code has to know none of them,
// but for the beads, which the stage throws. None changes the game's state. content/README.md lists them.

#include "engine/app/world.h"
#include "engine/widget/clips.h"
#include "game/battle/drop_item.h"
#include "game/battle/effect_object.h"
#include "game/battle/fighter.h"
#include "game/core/rand_util.h"

namespace game {
namespace {

constexpr int EnergyBeads = 8;
constexpr float EarliestBeadTurn = 0.2f;
constexpr float LatestBeadTurn = 0.6f;
constexpr Box BeadScatter{{-2, -2}, {2, 2}};
// In units a frame.
constexpr float BeadScatterStep = 0.07f;
constexpr float BeadHomingStep = 0.16f;

constexpr double ShakeSeconds = 1;
constexpr float ShakeAmount = 1;

void TurnAtRandom(Object& object)
{
    object.rotation = static_cast<float>(RandUtil::Range(-180, 180));
}

/// An effect that ends when the clip that it starts with has played once, whatever its `despawnTime` and its particles
/// say.
class AnimationEffectObject : public EffectObjectBase {
    void OnCreated() override
    {
        despawnTime = 0;
        if (Particles* particles = Owner().Get<Particles>())
            particles->returnsToPool = false;
        EffectObjectBase::OnCreated();
    }

    void Tick() override
    {
        if (const Clips* clips = Owner().Get<Clips>(); clips && clips->NormalizedTime() >= 1)
            Despawn();
    }
};

/// Obeys two events of its object's clips: "ChangeRotation" turns it at random, and "DieEffect" ends it.
class EffectDie : public Component {
    void OnCreated() override
    {
        Owner().GetOrAdd<Clips>().onEvent.Listen(*this, [this](std::string_view event) {
            if (event == "ChangeRotation")
                TurnAtRandom(Owner());
            else if (event == "DieEffect")
                Pool::Despawn(Owner());
        });
    }
};

/// A skeleton that is turned at random, plays its animation once, and goes back to its pool.
class SkeletonEffectDie : public Component {
public:
    VIEWS(skeletonAni)

private:
    void OnCreated() override
    {
        animation = skeletonAni->Playing();
        skeletonAni->onCompleted.Listen(*this, [this](std::string_view) { Pool::Despawn(Owner()); });
    }

    void OnActivated() override
    {
        TurnAtRandom(Owner());
        skeletonAni->Play(animation);
    }

    View<Skeleton> skeletonAni;
    std::string animation;
};

/// Drifts away from a point near the hero, then turns and flies to him.
class VfxEnergyBead : public Component {
    void OnActivated() override { Start(BeadTargetMoveRoutine(), Step::Frame, EndsOn::Deactivation); }

    Routine BeadTargetMoveRoutine()
    {
        const double turnsAt = Time().Seconds() + RandUtil::Range(EarliestBeadTurn, LatestBeadTurn);
        const Vec2 hero = Fighter::Local() ? Fighter::Local()->Position() : Vec2{};
        for (const Vec2 from = hero + EngineRandom().PointIn(BeadScatter); Time().Seconds() < turnsAt;) {
            Owner().position += (Owner().WorldPosition() - from).Normalized() * BeadScatterStep;
            co_await NextFrame();
        }
        co_await FlyToHero(Owner(), BeadHomingStep);
        Pool::Despawn(Owner());
    }
};

/// An effect that is a skeleton. It plays its animations in turn, and ends after its `despawnTime`, or else with the
/// last of them. Without any it stays until it is taken back.
class ActiveBase : public EffectObjectBase {
public:
    struct Animation {
        std::string name;
        float speed = 1; ///< 0 freezes it for good.
        Repeat repeat = Repeat::Once;
        float delay = 0; ///< In seconds, after a round of the one before.
        FIELDS(name, speed, repeat, delay)
    };

    std::vector<Animation> animations;
    FIELDS(Base<EffectObjectBase>(this), animations)

private:
    void OnActivated() override
    {
        EffectObjectBase::OnActivated();
        if (Skeleton* skeleton = Owner().Get<Skeleton>(); skeleton && !animations.empty())
            Start(PlayInTurn(*skeleton), Step::Frame, EndsOn::Deactivation);
    }

    Routine PlayInTurn(Ref<Skeleton> skeleton)
    {
        for (const Animation& animation : animations) {
            if (animation.delay > 0)
                co_await Seconds(animation.delay);
            skeleton->timeScale = animation.speed;
            skeleton->Play(animation.name, animation.repeat);
            if (animation.speed <= 0)
                co_return;
            co_await Seconds(skeleton->LengthOf(animation.name) / animation.speed);
        }
        if (despawnTime <= 0)
            Despawn();
    }
};

/// Throws its object about for a moment whenever its clips raise the event "Shake". The place of rest stays untouched.
class FollowCamera : public Component {
    void OnCreated() override
    {
        Owner().GetOrAdd<Clips>().onEvent.Listen(*this, [this](std::string_view event) {
            if (event == "Shake")
                shaking.Restart(ShakeCo());
        });
    }

    Routine ShakeCo()
    {
        const ScopeGuard rest([this] { Owner().drawOffset = {}; });
        for (const double until = Time().Seconds() + ShakeSeconds; Time().Seconds() <= until;) {
            Random& random = EngineRandom();
            Owner().drawOffset = {random.PointInCircle(ShakeAmount).x, random.PointInCircle(ShakeAmount).y};
            co_await NextFrame();
        }
    }

    RoutineGroup shaking{this};
};

/// Stays upright, and so faces the camera, however its parents are turned and mirrored.
class LookAtCam : public Component {
    void LateTick() override
    {
        const Affine around = Owner().Parent() ? Owner().Parent()->WorldTransform() : Affine();
        const Vec2 up = around.Inverse().Direction({0, 1});
        Owner().rotation = std::atan2(-up.x, up.y) * 180 / std::numbers::pi_v<float>;
    }
};

/// Varies a decoration: it is mirrored at random on both axes, and five of nine are left out.
class RandomFlip : public Component {
    void OnStarted() override
    {
        Owner().scale = {static_cast<float>(RandUtil::Range(-1, 2)), static_cast<float>(RandUtil::Range(-1, 2))};
        Owner().SetActive(Owner().scale.x != 0 && Owner().scale.y != 0);
    }
};

COMPONENT(AnimationEffectObject);
COMPONENT(EffectDie);
COMPONENT(SkeletonEffectDie);
COMPONENT(VfxEnergyBead);
COMPONENT(ActiveBase);
COMPONENT(FollowCamera);
COMPONENT(LookAtCam);
COMPONENT(RandomFlip);

} // namespace

void ThrowEnergyBeads(Vec2 position)
{
    for (int thrown = 0; thrown < EnergyBeads; ++thrown)
        if (const Loan bead = SpawnEffect("VFXEnergyBead", position))
            // The template of an older server would only glow there, for good.
            bead->GetOrAdd<VfxEnergyBead>();
}

} // namespace game
