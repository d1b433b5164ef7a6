#pragma once

#include "game/game.h"

namespace game::DBData {

/// A stat that is raised with gold.
struct Status {
    std::string code;
    int level = 0;
    bool unlock = false;
    FIELDS(code, level, unlock)

    auto Id() const { return std::tie(code); }
};

/// An entry of the monster book.
struct Book {
    int64_t code = 0; ///< The monster's.
    int level = 0;    ///< 0 until the first kill.
    int count = 0;    ///< Kills.
    FIELDS(code, level, count)

    bool selected = false;

    auto Id() const { return std::tie(code); }
};

/// A line of the connector.
struct Connect {
    std::string type;
    int level = 0;
    int successRate = 0; ///< Of the next upgrade, in percent.
    FIELDS(type, level, successRate)

    auto Id() const { return std::tie(type); }
};

/// A slot on a page of jobs or titles.
struct JobStatus {
    std::string category; ///< Empty for a job, "authority" for a title.
    int tabNo = 0;
    int index = 0;
    std::string type; ///< The stat it raises.
    int grade = 0;
    double value = 0;
    FIELDS(category, tabNo, index, type, grade, value)

    auto Id() const { return std::tie(category, tabNo, index); }
};

/// What a slot held when it reached the top grade; one is kept for each stat.
struct JobStack : JobStatus {
    auto Id() const { return std::tie(category, tabNo, index, type); }
};

/// A slot on a page of abilities.
struct AbilityStatus {
    int tabNo = 0;
    int index = 0;
    std::string type; ///< The stat it raises.
    int grade = 0;
    double value = 0;
    FIELDS(tabNo, index, type, grade, value)

    auto Id() const { return std::tie(tabNo, index); }
};

struct AbilityStatusData {
    int step = 0;
    int exp = 0;
    std::vector<AbilityStatus> data;
    FIELDS(step, exp, data)
};

struct Opening {
    int index = 0;
    std::string type; ///< "skill" or "potential".
    bool use = false; ///< Opened.
    FIELDS(index, type, use)

    auto Id() const { return std::tie(type, index); }
};

struct SystemOpening {
    std::string type; ///< The stat it raises.
    bool use = false; ///< Opened.
    int level = 0;
    FIELDS(type, use, level)

    auto Id() const { return std::tie(type); }
};

struct Inhibitor {
    int lv = 0;
    FIELDS(lv)
};

} // namespace game::DBData
