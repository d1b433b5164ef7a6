#pragma once

#include "game/data/tables/table.h"

namespace game::TableData {

struct StageInfo {
    int stageNo = 0;
    int mapCode = 0;
    int index = 0;
    std::string mapName;
    std::string monsterName; ///< Of the boss.
    NumberList monsterCode;
    int bossCode = 0;
    double normalMonHp = 0;
    double bossMonHp = 0;
    float acheiveGold = 0; ///< For one kill.
    int acheiveExp = 0;
    float dropRatio = 0; ///< Of equipment.
    int dropItemGrade = 0;
    int acheiveMajang = 0; ///< Magic stones in one drop.
    float majangDropRatio = 0;
    float evasion = 0;
    FIELDS(stageNo, mapCode, index, mapName, monsterName, monsterCode, bossCode, normalMonHp, bossMonHp, acheiveGold,
           acheiveExp, dropRatio, dropItemGrade, acheiveMajang, majangDropRatio, evasion)
};

struct StageInfoData : Table<StageInfo, &StageInfo::stageNo> {
    const Row* GetStageInfo(int64_t stageNo) const { return Find(stageNo); }
    int64_t GetStageMaxNo() const { return Last() ? Last()->stageNo : 0; }
};

struct MonsterInfo {
    int64_t code = 0;
    std::string type;
    std::string name;
    float shadow_scale_x = 0;
    float shadow_scale_y = 0;
    float shadow_x = 0;
    float shadow_y = 0;
    float hp_x = 0;
    float hp_y = 0;
    std::string thumbnail;
    std::string skinName;
    std::string addressablePath; ///< The name of its skeleton.
    FIELDS(code, type, name, shadow_scale_x, shadow_scale_y, shadow_x, shadow_y, hp_x, hp_y, thumbnail, skinName,
           addressablePath)
};

struct MonsterInfoData : Table<MonsterInfo, &MonsterInfo::code> {
    const Row* GetMonsterInfo(int64_t code) const { return Find(code); }
    const Row* GetMonsterInfo(std::string_view decimalCode) const;
    /// One entry a code, in their order; none in the place of an unknown code.
    std::vector<const Row*> GetMonsterInfo(std::span<const int> codes) const;
    const Row& GetMonsterIndexInfo(size_t position) const { return Rows().at(position); }
};

struct MapInfo {
    int64_t code = 0;
    std::string type;
    std::string addressablePath; ///< The name of its template.
    FIELDS(code, type, addressablePath)
};

struct MapInfoData : Table<MapInfo, &MapInfo::code> {
    const Row* GetMapInfo(int64_t mapCode) const { return Find(mapCode); }
};

struct LevelExp {
    int64_t level = 0;
    int64_t exp = 0;      ///< Needed within this level.
    int64_t totalExp = 0; ///< At which this level is reached.
    FIELDS(level, exp, totalExp)
};

struct LevelExpData : Table<LevelExp, &LevelExp::level> {
    /// The position of the highest level that the experience reaches; 0 if it reaches none.
    size_t GetLevelIndex(int64_t exp) const;
    /// Empty if the experience reaches none.
    std::string GetLevel(int64_t exp) const;
};

/// One row a skill, whatever its level. What the values mean is up to the skill's script and its description.
struct SkillInfo {
    int index = 0; ///< Its place among the player's skills.
    std::string code;
    int level = 0;
    std::string type;
    std::string desc;
    std::string name;
    int skillOrder = 0;
    float skillDmg = 0;
    int skillCnt = 0;
    int skillTarget = 0; ///< The most monsters that one use holds at once.
    float skillGlobalTime = 0;
    float skillCoolTime = 0;
    float skillValue1 = 0;
    float skillValue2 = 0;
    float skillValue3 = 0;
    float keepSkillTime = 0;
    float skillLevelValue1 = 0;
    float skillLevelValue2 = 0;
    float skillUseAtk = 0;
    std::string skillType;
    std::string skillSubType; ///< "M" is never used automatically.
    std::string atlasPath;    ///< In "AtlasIcon".
    FIELDS(index, code, level, type, desc, name, skillOrder, skillDmg, skillCnt, skillTarget, skillGlobalTime,
           skillCoolTime, skillValue1, skillValue2, skillValue3, keepSkillTime, skillLevelValue1, skillLevelValue2,
           skillUseAtk, skillType, skillSubType, atlasPath)
};

struct SkillInfoData : Table<SkillInfo, &SkillInfo::code> {
    const Row* GetSkillData(std::string_view code) const { return Find(code); }
};

struct SkillCostInfo {
    int level = 0;
    std::string code;
    int cost = 0; ///< Soul stones, to leave this level.
    FIELDS(level, code, cost)
};

struct SkillCostInfoData : Table<SkillCostInfo, &SkillCostInfo::code, &SkillCostInfo::level> {
    const Row* GetSkillCostData(std::string_view code, int level) const { return Find(code, level); }
};

struct PassiveSkill {
    int index = 0;
    std::string code;
    std::string name;
    std::string enhance;
    std::string condition;
    int value = 0;
    FIELDS(index, code, name, enhance, condition, value)
};

struct PassiveSkillInfo : Table<PassiveSkill, &PassiveSkill::code> {
    const Row* GetPassiveSkill(std::string_view code) const { return Find(code); }
};

struct BuffInfo {
    int index = 0;
    std::string code;
    std::string name;
    std::string imagePath; ///< In "AtlasIcon".
    std::string desc;
    NumberList skillBanList; ///< The `index` of each skill that it seals.
    float duration = 0;      ///< 0 or less: until it is taken away.
    FIELDS(index, code, name, imagePath, desc, skillBanList, duration)
};

using BuffInfoData = Table<BuffInfo, &BuffInfo::code>;

/// One level of a pet skill.
struct PetInfo {
    int level = 0;
    std::string code;
    float value = 0;
    float cost = 0; ///< Of the next level; 0 or less at the highest.
    std::string costType;
    FIELDS(level, code, value, cost, costType)
};

using PetInfoData = Table<PetInfo, &PetInfo::code, &PetInfo::level>;

struct PetSkillInfo {
    int index = 0;
    std::string code;
    std::string name; ///< Also its icon in "PetSkillAtlas".
    std::string desc;
    std::string content;
    int count = 0;                  ///< Hits of the hero after which the pet fires it.
    std::string type;               ///< "hit", or the word "null" for a passive one.
    std::vector<std::string> equip; ///< The items that open it.
    std::vector<int> equipCount;
    FIELDS(index, code, name, desc, content, count, type, equip, equipCount)
};

struct PetSkillInfoData : Table<PetSkillInfo, &PetSkillInfo::code> {};

} // namespace game::TableData
