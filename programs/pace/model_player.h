#pragma once

#include "backend/api/server_data.h"
#include "game/core/rand_util.h"
#include "game/data/quest_types.h"
#include "programs/pace/career.h"

/// Plays the tables on paper: the real records and the screens' own rules, but averages in place of fights.
namespace game::pace {

/// What one look spends on a thing that could swallow everything, so that the stones last for the other things too.
constexpr double ShareOfALook = 0.05;

/// Never pays, and uses all that is free. A newcomer does not yet buy products, open capsules or set hunting records.
struct ModelPlayer : PlayerData {
    struct Habit {
        System system;
        void (*follow)(ModelPlayer&);
    };

    /// A new account.
    ModelPlayer(const Tables& tables, const Plan& plan);

    /// A whole number whose mean is `expected`.
    int Sample(double expected) { return static_cast<int>(expected + random.Range(0.0, 1.0)); }

    bool IsNewcomer() const { return day == 0; }
    bool HasPassed(int stage) const { return account.maxStage > stage; }
    void Receive(std::string_view type, std::string_view code, double count);

    /// Towards a repeatable quest.
    void Count(QuestType quest, int points = 1);

    /// Does the deed and books what it brings and costs, unless the system is left out.
    void Use(System system, const std::function<void()>& deed);
    void Follow(std::initializer_list<Habit> habits);

    /// What is held of an item or a currency beyond the savings.
    double Spare(std::string_view code) const;

    const Tables& tables;
    backend::ServerData server;
    std::optional<System> leftOut;
    GameRandom random;
    engine::Random plainRandom; ///< For what the server rolls, and the wheel.

    int day = 0; ///< From 0, a Monday.
    DayOfPlay today;
    Amounts booked; ///< The holdings as the ledger knows them.

    std::map<std::string, double, std::less<>> savings;   ///< For what is still to be opened or crafted, by code.
    std::map<std::pair<std::string, int>, int> purchases; ///< By the product and the number of its period.
    double experience = 0;                                ///< Of all kills. The game itself keeps none.
    int goldBuffEnd = 0;                                  ///< The first day without it.
    bool isSavingDiamonds = false;                        ///< For a product of the shop.
    double diamondsPutAside = 0;
    double diamondsAfterDraws = 0;
    int costumesBought = 0;
    size_t drawsBought = 0;
    size_t keysUsed = 0;
    double mutationScore = 0; ///< The best of the week.
    int defenseScore = 0;     ///< The best of the day, in the infinite defense.
};

} // namespace game::pace
