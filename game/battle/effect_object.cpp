/*
 * Spawns the effects of a fight, steers them alike whether they are particles or a skeleton, and
 * decides if they are seen. The helpers try both components, so a caller need not know which one
 * an effect has. A pooled effect checks its setting on each activation; a hidden one is only made
 * transparent and still runs its time and goes back as usual.
 */
#include "game/battle/effect_object.h"

#include "engine/draw/particles.h"
#include "engine/skeleton/skeleton.h"
#include "game/battle/battle_messages.h"
#include "game/core/pooly_manager.h"
#include "game/core/prefs_util.h"
#include "game/core/sleep_state.h"

namespace game {

COMPONENT(EffectObjectBase);

bool IsShownInFight(const Option<int>& option)
{
    return !Service<SleepState>().sleepMode && PrefsUtil::Get(option) == 1;
}

Loan SpawnEffect(std::string_view name, Vec2 position)
{
    return PoolyManager::Instance()->Spawn(PoolType::VFX, name, position);
}

void SetFlipX(Object& effect, bool isFlipped)
{
    if (Particles* particles = effect.Get<Particles>())
        particles->flipped = isFlipped;
    if (Skeleton* skeleton = effect.Get<Skeleton>())
        skeleton->flipped = isFlipped;
}

void SetTimeScale(Object& effect, float timeScale)
{
    if (Particles* particles = effect.Get<Particles>())
        particles->timeScale = timeScale;
    if (Skeleton* skeleton = effect.Get<Skeleton>())
        skeleton->timeScale = timeScale;
}

void PlayPhase(Object& effect, std::string_view phase, Repeat repeat)
{
    if (Particles* particles = effect.Get<Particles>())
        particles->Play(phase);
    if (Skeleton* skeleton = effect.Get<Skeleton>())
        skeleton->Play(phase, repeat);
}

void EffectObjectBase::OnCreated()
{
    // Taken once, at creation. On a later activation the opacity may still be the 0 of a hidden
    // run, which would then be kept as its own.
    ownOpacity = Owner().opacity;
    Subscribe(*this, BattleStateType::Stop, [this] { Despawn(); });
}

void EffectObjectBase::OnActivated()
{
    if (!effectOptionKey.empty()) {
        // A changed setting takes hold when the effect is next activated, not while it plays.
        isShown = IsShownInFight({effectOptionKey, 1});
        Owner().opacity = isShown ? ownOpacity : 0;
    }
    if (despawnTime > 0)
        Start(DespawnInTime(), Step::Frame, EndsOn::Deactivation);
}

/// Its clips may fade it in.
void EffectObjectBase::LateTick()
{
    // Done late in every frame, after the clips have written their opacity.
    if (!isShown)
        Owner().opacity = 0;
}

Routine EffectObjectBase::DespawnInTime()
{
    co_await Seconds(despawnTime);
    Despawn();
}

} // namespace game
