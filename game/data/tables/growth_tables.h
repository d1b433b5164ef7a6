#pragma once

#include "game/data/tables/long_table.h"

namespace game::TableData {

/// What each stat that gold raises is worth at one level, and the price of leaving that level.
struct Stats {
    int lv = 0;
    float atk = 0;
    int64_t criDmg = 0;
    float criRate = 0;
    int64_t soulDmg = 0;
    float soulRate = 0;
    int64_t blessDmg = 0;
    float blessRate = 0;
    int64_t atkCost = 0;
    int64_t criCost = 0;
    int64_t criRateCost = 0;
    int64_t soulDmgCost = 0;
    int64_t soulRateCost = 0;
    int64_t blessDmgCost = 0;
    int64_t blessRateCost = 0;
    FIELDS(lv, atk, criDmg, criRate, soulDmg, soulRate, blessDmg, blessRate, atkCost, criCost, criRateCost, soulDmgCost,
           soulRateCost, blessDmgCost, blessRateCost)
};

struct StatsData : LongTable<Stats, &Stats::lv> {
    const Row* GetStats(int64_t level) const { return Find(level); }
};

/// One level of a connector line.
struct Connect {
    int lv = 0;
    int price = 0;
    int atk = 0;
    int addSkillDmg = 0;
    int addDmg = 0;
    int buffGold = 0;
    float criRate = 0;
    float blessRate = 0;
    float soulRate = 0;
    FIELDS(lv, price, atk, addSkillDmg, addDmg, buffGold, criRate, blessRate, soulRate)
};

struct ConnectData : Table<Connect, &Connect::lv> {
    const Row* GetConnect(int lv) const { return Find(lv); }
};

/// A slot that materials open.
struct ExOpenInfo {
    int index = 0;
    std::string type; ///< "skill" or "potential".
    std::string code; ///< Of the skill, or of the passive skill.
    std::string name;
    std::string content;
    std::string content2;
    std::vector<std::string> materialType;
    std::vector<std::string> material;
    std::vector<double> materialCount;
    std::string imagePath;
    FIELDS(index, type, code, name, content, content2, materialType, material, materialCount, imagePath)
};

struct ExOpenInfoData : Table<ExOpenInfo, &ExOpenInfo::index, &ExOpenInfo::type> {
    std::vector<const Row*> GetOpeningList(std::string_view type) const { return Where(&Row::type, type); }
};

struct SystemOpenInfo {
    int index = 0;
    std::string type; ///< The stat.
    std::string title;
    std::string content;
    int price = 0;          ///< Of one attempt.
    float value = 0;        ///< For each level.
    float success_rate = 0; ///< Its weight when an attempt picks a stat.
    int maxl_level = 0;
    std::string image_path; ///< In "AtlasOpening".
    FIELDS(index, type, title, content, price, value, success_rate, maxl_level, image_path)
};

using SystemOpenInfoData = Table<SystemOpenInfo, &SystemOpenInfo::type>;

} // namespace game::TableData
