#pragma once

#include "game/data/stats/damage.h"

// What a hit does to a monster. The rule stands in damage.cpp, beside those that it is made of.

namespace game {

/// What a dungeon changes about the hits on its monsters.
struct HitRules {
    bool isBasicAttackBanTypeDungeon = false; ///< Base attacks and the pet deal 1.
    bool isSkillBanTypeDungeon = false;       ///< Skills and the pet deal 1.
    bool isForceTimeBoss = false;             ///< Every hit deals 0.
    bool isHitTypeDungeon = false;            ///< Every hit takes one hit point, whatever it deals.
    bool isStory = false;                     ///< Every hit lands, and is one of `GetStoryDamage`.
};

/// What a monster adds to a `Strike`.
struct MonsterGuard {
    float evasion = 0; ///< Points against the hero's hit rate.
    bool isShock = false;
    bool isDraclawDebuff = false;
    bool isXlungeDebuff = false;
    HitRules rules;
};

struct MonsterHit {
    AttackType type = AttackType::Basic;
    double damage = 0; ///< As it is shown.
    double loss = 0;   ///< Of hit points.
    bool stuns = false;
};

/// One hit of the hero or the pet with everything included; none if it misses.
/// A skill that leaves a mark gains from it with the very hit that leaves it.
std::optional<MonsterHit> RollMonsterHit(const Striker& striker, const Strike& strike, const MonsterGuard& guard);

/// Whether a hit of this skill stuns by the skill's own power, leaving aside the hero's rates.
bool RollSkillStun(const Striker& striker, std::string_view skillCode);

/// The number that a hit on the mine cart shows. The cart loses nothing, and no hit misses it.
Hit RollCartHit(const Striker& striker, const Strike& strike, bool isXlungeDebuff);

} // namespace game
