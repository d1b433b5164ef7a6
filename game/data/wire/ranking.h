#pragma once

#include "game/data/wire/envelope.h"
#include "game/data/wire/items.h"

namespace game::DBData {

struct RaidUser {
    std::string rank; ///< Empty while unranked.
    std::string max;  ///< The best score.
    FIELDS(rank, max)
};

/// The player's own ranks against the mutation boss.
struct MyRank {
    std::vector<RaidUser> week;
    std::vector<RaidUser> day;
    FIELDS(week, day)
};

/// A row of the mutation boss's ranking.
struct DayRaid {
    std::string nick;
    std::string rank;
    std::string pro;
    std::string max; ///< The best score.
    std::vector<SkinItem> skinItem;
    FIELDS(nick, rank, pro, max, Keyed(skinItem, "skin_item"))
};

using WeekRaid = DayRaid;

/// A reward tier of the tower's ranking.
struct StageRank {
    std::string idx;
    std::string pro;    ///< The top percentage.
    std::string stage;  ///< The lowest floor.
    std::string compen; ///< The size of the reward.
    FIELDS(idx, pro, stage, compen)
};

/// A reward tier of the defense's ranking.
struct DefenseRank {
    std::string idx;
    std::string pro;
    std::string maxDefense; ///< The fewest kills.
    std::string compen;
    FIELDS(idx, pro, Keyed(maxDefense, "maxdefense"), compen)
};

/// A tier of the mutation boss.
struct DayTier {
    std::string tier; ///< Its name.
    std::string code;
    int rank = 0;
    double max = 0; ///< The lowest score that belongs to it.
    FIELDS(tier, code, rank, max)
};

// The two replies that stay with the player.

struct RankingInfo : BaseData {
    MyRank myRank;
    std::vector<DayRaid> dayRaid;
    std::vector<WeekRaid> weekRaid;
    std::vector<StageRank> dayStage;
    std::vector<DefenseRank> dayDefense;
    FIELDS(Base<BaseData>(this), Keyed(Lenient(myRank), "myrank"), Keyed(LenientRows(dayRaid), "dayraid"),
           Keyed(LenientRows(weekRaid), "weekraid"), Keyed(LenientRows(dayStage), "daystage"),
           Keyed(LenientRows(dayDefense), "daydefense"))
};

struct TierInfo : BaseData {
    std::vector<DayTier> dayTier; ///< From the highest to the lowest, so that without one the others would pay more.
    FIELDS(Base<BaseData>(this), Keyed(Lenient(dayTier), "daytier"))
};

} // namespace game::DBData
