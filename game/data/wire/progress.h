#pragma once

#include "game/game.h"

namespace game::DBData {

struct Quest {
    std::string code;
    int64_t progress = 0;     ///< Never goes down.
    int64_t achieve = 0;      ///< The part of `progress` that has been rewarded.
    int64_t achieveCount = 0; ///< Completions that have been rewarded.
    int64_t money = 0;
    int64_t todayProgress = 0;
    int64_t todayAchieveCount = 0;
    FIELDS(code, progress, achieve, achieveCount, money, todayProgress, todayAchieveCount)

    auto Id() const { return std::tie(code); }
};

struct PassGoals {
    std::string type;
    int goal = 0; ///< Points a step.
    int progress = 0;
    FIELDS(type, goal, progress)
};

/// A step of a pass.
struct PassState {
    std::string type; ///< "day", "season" or "event".
    int index = 0;
    bool isFreeReceive = false;
    bool isPayReceive = false;
    FIELDS(type, index, isFreeReceive, isPayReceive)

    auto Id() const { return std::tie(index); }
};

/// A pass. It travels as the only entry of a list.
struct PassUser {
    std::optional<PassGoals> goal; ///< Only the day pass has one.
    std::vector<PassState> passState;
    FIELDS(goal, passState)
};

/// A day of the attendance board.
struct Attend {
    int index = 0; ///< From 1.
    std::string receiveTime;
    bool isEnabled = false;
    bool isReceive = false;
    FIELDS(index, receiveTime, isEnabled, isReceive)

    auto Id() const { return std::tie(index); }
};

struct Tutorial {
    std::string code;
    std::string type; ///< Empty for a newcomer's step, or "guide".
    bool isComplete = false;
    bool isAchieve = false; ///< The reward was taken.
    int progress = 0;
    FIELDS(code, type, Keyed(isComplete, "is_complete"), Keyed(isAchieve, "is_acheive"), progress)

    auto Id() const { return std::tie(type, code); }
};

/// How far the player has come in one mode.
struct Dungeon {
    std::string type;
    int64_t stage = 0;
    int64_t maxStage = 0;
    double value1 = 0; ///< Best results, whose meaning is up to the mode.
    double value2 = 0;
    bool isVictory = false;
    FIELDS(type, stage, Keyed(maxStage, "maxstage"), value1, value2, Keyed(isVictory, "is_victory"))

    auto Id() const { return std::tie(type); }
};

struct DailyResetDungeon {
    std::string resetType;
    std::string dungeonCode;
    int playCount = 0; ///< Plays left today.
    int playLevel = 0;
    FIELDS(resetType, dungeonCode, playCount, playLevel)

    auto Id() const { return std::tie(dungeonCode); }
};

} // namespace game::DBData
