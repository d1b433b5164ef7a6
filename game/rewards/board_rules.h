#pragma once

#include "game/data/tables/reward_tables.h"
#include "game/rewards/claim.h"

// The attendance board, the dice board and the wheel.

namespace engine {
class Random;
}

namespace game {

constexpr int DaysOfAWeek = 7;

/// `now` is the server's time.
Claim ClaimAttendance(PlayerData& player, const Tables& tables, int day, std::string_view now);
/// How many days of this week, counted from 1, its gauge shows. It stops in the middle of the last open day.
float AttendedDays(const PlayerData& player, int week);

constexpr int DiceCells = 20;

/// Where the player's token stands.
struct DiceBoard {
    int cell = 0;
    int laps = 0;
    int rollsLeft = 0;

    static DiceBoard Of(const PlayerData& player);

    /// Both are none without a table row. After the last lap of the table, that one pays again and again.
    static const TableData::DiceEventInfo* RewardOfCell(const Tables& tables, int cell);
    const TableData::DiceEventInfo* RewardOfLap(const Tables& tables) const;
};

/// Takes a roll and moves the token so far; the goods are those of its new cell, and of the lap if it ends one.
Claim RollDie(PlayerData& player, const Tables& tables, int pips);

struct WheelSpin {
    Claim claim;
    int slice = 0; ///< The place of the prize in the table.
};

/// Takes the chips and draws the prize.
WheelSpin SpinWheel(PlayerData& player, const Tables& tables, Random& random);

} // namespace game
