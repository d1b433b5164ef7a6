#pragma once

#include "game/data/tables/table.h"

namespace game::TableData {

/// A skill of the mutation boss.
struct MutationBoss {
    int index = 0;
    std::string patternName;
    std::string type;
    float skillInterval = 0; ///< The pause after it.
    float warningTime = 0;
    float uniqueValue = 0;
    float atkInterval = 0;
    float reduction = 0; ///< Seconds that a hit takes off the timer.
    FIELDS(index, patternName, type, skillInterval, warningTime, uniqueValue, atkInterval, reduction)
};

using MutationBossInfoData = Table<MutationBoss, &MutationBoss::index>;

/// Skills that the boss plays one after another.
struct MutationBossPattern {
    int type = 0; ///< The kind of mutation dungeon.
    int index = 0;
    std::vector<int> skillList;
    float patternInterval = 0;
    FIELDS(type, index, skillList, patternInterval)
};

struct MutationBossPatternData : Table<MutationBossPattern, &MutationBossPattern::type, &MutationBossPattern::index> {};

/// A level of the mutation boss.
struct RaidLevel {
    int type = 0;
    int level = 0;
    double value = 0;          ///< Its hit points.
    std::vector<int> patterns; ///< It picks one of them at random.
    FIELDS(type, level, value, patterns)
};

struct RaidLevelData : Table<RaidLevel, &RaidLevel::type> {
    std::vector<const Row*> GetRaidLevels(int type) const { return FindAll(type); }
};

struct RaidHpStepColor {
    int step = 0;
    std::string hpColorCode;
    FIELDS(step, hpColorCode)
};

using RaidHpStepColorData = Table<RaidHpStepColor, &RaidHpStepColor::step>;

/// A tier of the first mutation dungeon; they stand from the highest to the lowest.
struct RaidInfo {
    int index = 0;
    std::string tier;
    double tierValue = 0; ///< The lowest score that reaches it.
    int rewardCount = 0;
    int soulMin = 0;
    int soulMax = 0;
    int rouletteMin = 0;
    int rouletteMax = 0;
    int itemGradeMin = 0;
    int itemGradeMax = 0;
    int rouletteRate = 0; ///< In percent.
    FIELDS(index, tier, tierValue, rewardCount, soulMin, soulMax, rouletteMin, rouletteMax, itemGradeMin, itemGradeMax,
           rouletteRate)
};

struct RaidInfoData : Table<RaidInfo, &RaidInfo::tier> {
    /// A score below every tier has the lowest.
    const Row* GetRaidScoreInfo(double score) const;
    /// Whether the score opens the second mutation dungeon.
    bool GetJoinCheckRaid2Score(double score) const;
};

/// A tier of the second mutation dungeon, from the highest to the lowest; the server knows their scores.
struct RaidInfo2 {
    int index = 0;
    std::string tier;
    int awaken_coin = 0;
    int rouletteGoods = 0;
    int honor_coin = 0;
    int honor2_coin = 0;
    FIELDS(index, tier, awaken_coin, rouletteGoods, honor_coin, honor2_coin)
};

struct RaidInfo2Data : Table<RaidInfo2, &RaidInfo2::tier> {
    const Row* GetRaidTier(std::string_view tier) const { return Find(tier); }
};

struct RaidRankingDropInfo {
    int index = 0;
    std::string rank;
    int rankValueMin = 0;
    int rankValueMax = 0; ///< Still in the band.
    int addDroprate = 0;
    FIELDS(index, rank, rankValueMin, rankValueMax, addDroprate)
};

struct RaidRankingDropInfoData : Table<RaidRankingDropInfo, &RaidRankingDropInfo::index> {
    const Row* GetBand(int64_t rank) const;
};

struct InhibitorInfo {
    int level = 0;
    int cost = 0; ///< To reach this level.
    int atk = 0;
    FIELDS(level, cost, atk)
};

using InhibitorInfoData = Table<InhibitorInfo, &InhibitorInfo::level>;

/// A level of the online raid.
struct MultiRaidInfo {
    int index = 0;
    float raidPlaytime = 0;
    std::vector<int> waveList;
    int reward = 0;
    int clearReward = 0; ///< For each wave.
    int contributionReward = 0;
    float evasion = 0;
    FIELDS(index, raidPlaytime, waveList, reward, clearReward, contributionReward, evasion)
};

struct MultiRaidInfoData : Table<MultiRaidInfo, &MultiRaidInfo::index> {
    const Row* GetMultiRaidInfo(int index) const { return Find(index); }
};

struct MultiRaidWaveInfo {
    int index = 0;
    std::vector<int> monList;
    float monHp = 0;
    int monCount = 0;
    std::string waveType;
    std::string desc;
    int reduction = 0;
    int map = 0;
    std::string stringPosition; ///< "reset" puts the players back at the start.
    FIELDS(index, monList, monHp, monCount, waveType, desc, reduction, map, stringPosition)
};

using MultiRaidWaveInfoData = Table<MultiRaidWaveInfo, &MultiRaidWaveInfo::index>;

struct MultiRaidMonInfo {
    int index = 0;
    std::string monName;
    std::string monType;
    NumberList patternlist; ///< Of its attacks.
    float monSpeed = 0;
    std::string atkResist;
    FIELDS(index, monName, monType, patternlist, monSpeed, atkResist)
};

using MultiRaidMonInfoData = Table<MultiRaidMonInfo, &MultiRaidMonInfo::index>;

struct MultiRaidrewardInfo {
    int index = 0; ///< The reward slot.
    int raidLevel = 0;
    int dropRate = 0;
    int dropRateSingle = 0; ///< For a player who is alone.
    std::string goods_type;
    std::string goods_code;
    double goods_count = 0;
    FIELDS(index, raidLevel, dropRate, dropRateSingle, goods_type, goods_code, goods_count)
};

struct MultiRaidrewardInfoData
    : Table<MultiRaidrewardInfo, &MultiRaidrewardInfo::index, &MultiRaidrewardInfo::raidLevel> {
    const Row* GetMultiRaidrewardInfo(int index, int raidLevel) const { return Find(index, raidLevel); }
};

} // namespace game::TableData
