#pragma once

#include "engine/scene/pool.h"
#include "engine/skeleton/track.h"
#include "game/core/option.h"
#include "game/game.h"

namespace game {

/// What the player can switch off in a fight. Each is on while it is 1.
namespace PrefsKey {
constexpr Option<int> DamageVisible{"saved_is_damage_visible", 1};
constexpr Option<int> EffectVisible{"saved_is_effect_visible", 1};
constexpr Option<int> DieEffectVisible{"saved_is_die_effect_visible", 1};
} // namespace PrefsKey

/// That option is on, and the sleep screen is not up.
bool IsShownInFight(const Option<int>& option);

/// From the scene's effect pool, which `BattleManager` stocks. It goes back by itself when its particles have ended.
Loan SpawnEffect(std::string_view name, Vec2 position);
/// Some beads scatter from there, and fly to the hero.
void ThrowEnergyBeads(Vec2 position);

// An effect is made of particles, or it is a skeleton.

void SetFlipX(Object& effect, bool isFlipped);
void SetTimeScale(Object& effect, float timeScale);
/// A phase of its particles, which know whether they loop, or an animation.
void PlayPhase(Object& effect, std::string_view phase, Repeat repeat = Repeat::Once);

/// For a pooled effect that needs more than its particles: it goes back after a time or when the fight is stopped, and
/// obeys one of the settings above.
class EffectObjectBase : public Component {
public:
    float despawnTime = 0;       ///< 0: not by the clock.
    std::string effectOptionKey; ///< Empty: it is always drawn.
    FIELDS(despawnTime, effectOptionKey)

protected:
    void OnCreated() override;
    void OnActivated() override;
    void Despawn() const { Pool::Despawn(Owner()); }

private:
    void LateTick() override;
    Routine DespawnInTime();

    bool isShown = true;
    float ownOpacity = 1;
};

} // namespace game
