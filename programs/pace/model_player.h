#pragma once

#include "game/core/rand_util.h"
#include "game/data/player_data.h"
#include "game/data/quest_types.h"
#include "game/data/tables/tables.h"
#include "programs/pace/career.h"

/// Plays the tables on paper: the real records and the screens' own rules, but averages in place of fights.
namespace game::pace {

/// Never pays, never watches an advertisement, raids only alone, and buys nothing in the shop but draws.
struct ModelPlayer : PlayerData {
    using Habit = void (*)(ModelPlayer&);

    /// A new account.
    ModelPlayer(const Tables& tables, uint64_t seed);

    /// A whole number whose mean is `expected`.
    int Sample(double expected) { return static_cast<int>(expected + random.Range(0.0, 1.0)); }

    bool HasPassed(int stage) const { return account.maxStage > stage; }
    void Receive(std::string_view type, std::string_view code, double count);

    /// Towards a repeatable quest.
    void Count(QuestType quest, int points = 1);

    /// Follows each in turn, and notes the income between them.
    void Follow(std::initializer_list<Habit> habits);

    /// What is held of an item or a currency beyond the savings.
    double Spare(std::string_view code) const;

    const Tables& tables;
    GameRandom random;
    engine::Random plainRandom;                         ///< For the draws and the wheel.
    std::map<std::string, double, std::less<>> savings; ///< For what is still to be opened or crafted, by code.
    std::map<std::string_view, double> income;          ///< By the code of each currency.
    GameData::Goods lastNoted;                          ///< The purse as `income` knows it.
    size_t drawsBought = 0;
    size_t keysUsed = 0;
    std::vector<RaidRun> raids; ///< Of today.
};

} // namespace game::pace
