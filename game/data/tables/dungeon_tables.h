#pragma once

#include "game/data/tables/combat_tables.h"

namespace game::TableData {

/// One level of the force temple on one weekday.
struct DailyDungeon {
    int index = 0;
    int daily = 0; ///< 0 is Sunday.
    int level = 0;
    std::string stageType;
    int monCode = 0; ///< Among the temple's own monsters.
    float monHp = 0;
    int monCount = 0;
    float idleCoolTime = 0;
    float monSpeed = 0;
    std::string mon_desc;
    std::string s_desc;
    float time = 0;
    int rewardCount = 0;
    std::vector<std::string> equipList;
    std::vector<float> equipRate; ///< In percent, for each of `equipList`.
    std::string rewardForce;
    FIELDS(index, daily, level, stageType, monCode, monHp, monCount, idleCoolTime, monSpeed, mon_desc, s_desc, time,
           rewardCount, equipList, equipRate, rewardForce)
};

struct DailyDungeonInfo : Table<DailyDungeon, &DailyDungeon::daily, &DailyDungeon::level> {
    const Row* GetDailyDungeon(int daily, int level) const { return Find(daily, level); }
};

struct DailyDungeonMonsterInfoData : Table<MonsterInfo, &MonsterInfo::code> {
    const Row* GetDailyDungeonMonsterInfo(int code) const { return Find(code); }
};

/// A floor of the building or of the prison, with the reward for clearing it the first time.
struct TowerFloor {
    int round = 0;
    int monCode = 0;
    int count = 0;
    double bossHp = 0;
    std::string goodsType;
    std::string goodsCode;
    double goodsCount = 0;
    std::string grade;     ///< The title that it grants.
    std::string recommend; ///< A stage of the same strength.
    FIELDS(round, monCode, count, bossHp, goodsType, goodsCode, goodsCount, grade, recommend)
};

struct TowerData : Table<TowerFloor, &TowerFloor::round> {
    int64_t GetMaxRound() const { return Last() ? Last()->round : 0; }
};

struct DungeonBuildingData : TowerData {
    const Row* GetDungeonBuildings(int64_t round) const { return Find(round); }
};

struct DungeonPrisonInfoData : TowerData {
    const Row* GetDungeonPrison(int64_t round) const { return Find(round); }
};

struct DungeonMimic {
    int index = 0;
    std::string name;
    int spawnRate = 0; ///< In percent.
    double mimicHp = 0;
    int mimicSpeed = 0;
    std::string rewardType; ///< "basic" or "waveClear".
    bool stageReward = false;
    int rewardValue = 0;
    std::string addressablePath;
    FIELDS(index, name, spawnRate, mimicHp, mimicSpeed, rewardType, stageReward, rewardValue, addressablePath)
};

struct DungeonMimicData : Table<DungeonMimic, &DungeonMimic::name> {
    const Row* GetDungeonMimics(std::string_view name) const { return Find(name); }
};

/// Five waves of a defense stage.
struct Defense {
    int stage = 0;
    int order = 0;
    float duration = 0;
    int count1 = 0;
    int count2 = 0;
    int count3 = 0;
    int count4 = 0;
    int count5 = 0;
    double hp = 0;
    int reward_count = 0; ///< For each kill.
    FIELDS(stage, order, duration, count1, count2, count3, count4, count5, hp, reward_count)

    std::array<int, 5> Counts() const { return {count1, count2, count3, count4, count5}; }
};

struct DefenseInfo : Table<Defense, &Defense::stage, &Defense::order> {
    const Row* GetDefense(int64_t stage, int order) const { return Find(stage, order); }
    std::vector<const Row*> GetDefenses(int64_t stage) const { return Where(&Row::stage, stage); }
};

/// Only the first row counts.
struct InfiniteDefenseInfo {
    int playTime = 0;
    int monCount = 0; ///< In one batch.
    float spawnInterval = 0;
    float hpRate = 0; ///< Each batch has this many times the hit points of the last.
    double monHp = 0;
    int reward = 0;
    FIELDS(playTime, monCount, spawnInterval, hpRate, monHp, reward)
};

using InfiniteDefenseInfoData = Table<InfiniteDefenseInfo>;

struct Supply {
    int stage = 0;
    float count = 0; ///< The reward for one hit on the cart.
    FIELDS(stage, count)
};

struct SupplyData : Table<Supply, &Supply::stage> {
    const Row* GetSupply(int64_t stage) const { return Find(stage); }
};

} // namespace game::TableData
