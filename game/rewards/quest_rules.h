#pragma once

#include "game/rewards/claim.h"

namespace game {

/// Repeatable quests, daily quests, the event's missions and the guide's steps.
NAMED_ENUM(QuestKind, Work, DailyWork, DailyEvent, Guide)

/// One row of a list, whatever its kind.
struct QuestLine {
    /// In the order in which the rows are sorted.
    enum class State { Claimable, Running, Done };

    std::string code;
    std::string title;
    std::string rewardType;
    int64_t reward = 0; ///< What a claim pays now, or would pay once.
    int goal = 0;
    int64_t times = 0;  ///< How often the goal is reached.
    int64_t points = 0; ///< Towards the goal.
    State state = State::Running;
    bool isLocked = false;             ///< The guide's step before it is not claimed yet.
    std::optional<int64_t> timesToday; ///< Of the kills, which a day counts only so often.
};

constexpr int MostKillRewardsOfADay = 600;

/// In the order of the table.
std::vector<QuestLine> QuestLines(const PlayerData& player, const Tables& tables, QuestKind kind);

Claim ClaimQuest(PlayerData& player, const Tables& tables, QuestKind kind, const std::string& code);

} // namespace game
