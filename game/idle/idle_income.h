#pragma once

#include "game/data/reward_grant.h"
#include "game/data/stats/combat_stats.h"
#include "game/data/tables/combat_tables.h"

#include <chrono>

// What the hero earns on a stage without fighting: while the player is away, and behind the sleep screen.

namespace game {

class GameRandom;

using Minutes = std::chrono::duration<double, std::ratio<60>>;
constexpr Minutes MostPaidTime{24 * 60};

/// By the stage's record, or else by how hard its monsters are for the hero, which may leave a fraction.
double KillsWhileAway(const PlayerData& player, double combatPower, const TableData::StageInfo& stage, Minutes away);

/// So many kills that nobody has to fight.
struct IdleHunt {
    enum Kind { Away, Asleep };

    Kind kind = Away;
    double kills = 0;
    double goldOfKill = 0;
    int killsBefore = 0; ///< Asleep, the round of the monsters goes on after them.
};

struct IdleIncome {
    struct Drop {
        std::string code;
        int count = 0;
    };

    double gold = 0;
    int64_t magicStones = 0;
    int64_t eventCoins = 0;
    std::array<Drop, 3> gear;               ///< Weapons, hats and armors.
    std::vector<std::pair<int, int>> kills; ///< For the book, by monster code.
};

/// Takes the same time for any number of kills.
IdleIncome RollIdleIncome(const PlayerData& player, const CombatStats& stats, const Tables& tables,
                          const TableData::StageInfo& stage, IdleHunt hunt, GameRandom& random);
/// The receipt does not name the book.
GoodsReceipt ReceiveIdleIncome(PlayerData& player, const Tables& tables, const IdleIncome& income);

} // namespace game
