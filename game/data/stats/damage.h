#pragma once

#include "game/core/attack_type.h"
#include "game/core/rand_util.h"
#include "game/data/stats/combat_stats.h"

namespace game {

struct PlayerData;
struct Tables;

/// All that decides what the hero's and the pet's hits deal. `LocalStriker()` gives that of the running game.
struct Striker {
    const CombatStats& stats;
    const PlayerData& player;
    const Tables& tables;
    GameRandom& random;
};

struct Hit {
    double damage = 0;
    AttackType type = AttackType::Basic;
    Attacker attacker = Attacker::Player;
};

/// One roll against a rate in percent. It draws from 1 to 100, so a rate of 1 all but never succeeds.
bool RollChance(double rate, GameRandom& random);

/// A base attack of the hero, or a hit of the pet before its own factors: the attack, its bonuses and the rolls.
Hit TotalAtk(const Striker& striker, Attacker attacker);

/// A base attack or a skill's hit, without anything that depends on the target or on a buff.
Hit GetDamage(const Striker& striker, std::string_view skillCode, int targetCount);

/// The multiplier of a pet skill.
double GetPetSkillDamage(const Striker& striker, std::string_view skillCode);

/// A pet skill's hit with the pet's own factors, without anything that depends on the target or on a buff.
Hit GetPetDamage(const Striker& striker, std::string_view skillCode);

/// A hit that looks mighty whatever the stats.
Hit GetStoryDamage(GameRandom& random);

/// A hit as it lands.
struct Strike {
    std::string_view skillCode;
    int hitCount = 1;
    bool isHelperAttack = false; ///< By the shadow clone.
    bool isActiveAtkSpeedUp = false;
    bool isAtkBuff = false;
    bool isAggro = false; ///< Counts only on the mine cart.

    // The target.
    double currentHp = 0;
    double maxHp = 0;
    bool isBoss = false;
    bool isLinoleumDebuff = false;
};

namespace GameUtil {

/// What a hitable object loses, with everything included; at least 1. Monsters have rules of their own.
Hit GetFinalDamage(const Striker& striker, const Strike& strike);

} // namespace GameUtil

} // namespace game
