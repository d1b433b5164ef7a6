#pragma once

#include "game/data/tables/table.h"

namespace game::TableData {

/// A weapon, armour, hat, orora or ring in the catalogue.
struct EquipInfo {
    std::string code;
    std::string name;
    std::string grade;
    int64_t dismantle = 0; ///< For one copy: soul stones, or force stones for an orora.
    std::string type;
    std::string skin;
    std::string imagePath; ///< In "AtlasThumnail".
    FIELDS(code, name, grade, dismantle, type, skin, imagePath)
};

struct EquipInfoData : Table<EquipInfo, &EquipInfo::code> {
    const Row* GetEquipInfo(std::string_view code) const { return Find(code); }
    /// 0, and an error, for an unknown item.
    int64_t GetDismantleAmount(std::string_view code) const;
};

/// One level of a weapon, armour or hat. "own" bonuses count while it is worn, "use" bonuses once it was obtained.
struct GearInfo {
    std::string code;
    int level = 0;
    float ownAtk = 0;
    float useAtk = 0;
    int upgradeCost = 0; ///< To leave this level.
    std::string costType;
    float useSoulDmg = 0;
    float useWardDmg = 0;
    float useAddPlayerHit = 0;
    FIELDS(code, level, ownAtk, useAtk, upgradeCost, costType, useSoulDmg, useWardDmg, useAddPlayerHit)
};

struct WeaponInfo : GearInfo {
    float ownBaseAddAtk = 0;
    float ownCriRate = 0;
    FIELDS(Base<GearInfo>(this), ownBaseAddAtk, ownCriRate)
};

struct WeaponInfoData : Table<WeaponInfo, &WeaponInfo::code, &WeaponInfo::level> {
    const Row* GetWeapon(std::string_view code, int level) const { return Find(code, level); }
};

struct ArmorInfo : GearInfo {
    float ownSkillAddAtk = 0;
    float ownSoulRate = 0;
    FIELDS(Base<GearInfo>(this), ownSkillAddAtk, ownSoulRate)
};

struct ArmorInfoData : Table<ArmorInfo, &ArmorInfo::code, &ArmorInfo::level> {
    const Row* GetArmor(std::string_view code, int level) const { return Find(code, level); }
};

struct HatInfo : GearInfo {
    float ownAtkSpeed = 0;
    float ownBlessRate = 0;
    FIELDS(Base<GearInfo>(this), ownAtkSpeed, ownBlessRate)
};

struct HatInfoData : Table<HatInfo, &HatInfo::code, &HatInfo::level> {
    const Row* GetHat(std::string_view code, int level) const { return Find(code, level); }
};

struct OroraInfo {
    std::string code;
    int level = 0;
    std::string ownType; ///< The stat that wearing it raises by `equipValue` percent.
    float equipValue = 0;
    float useAtk = 0;
    float useCri = 0;
    float useBless = 0;
    float useSoul = 0;
    float useAcheiveGold = 0;
    std::string upgradeMaterial;
    float materialCount = 0; ///< Copies of itself that must be held to gain a level.
    int upgradeCost = 0;
    FIELDS(code, level, ownType, equipValue, useAtk, useCri, useBless, useSoul, useAcheiveGold, upgradeMaterial,
           materialCount, upgradeCost)
};

struct OroraInfoData : Table<OroraInfo, &OroraInfo::code, &OroraInfo::level> {
    const Row* GetOrora(std::string_view code, int level) const { return Find(code, level); }
};

/// A ring with one of the main options that it can have.
struct RingInfo {
    int index = 0;
    std::string code;
    std::string statType;
    std::string desc;
    float minValue = 0;
    float maxValue = 0;
    int statCount = 0;    ///< Sub-options of a new ring.
    int upgradeCount = 0; ///< Its highest level.
    FIELDS(index, code, statType, desc, minValue, maxValue, statCount, upgradeCount)
};

using RingInfoData = Table<RingInfo, &RingInfo::code>;

struct RingSubInfo {
    int index = 0;
    int level = 0;
    std::string statType;
    std::string desc;
    float value = 0;
    FIELDS(index, level, statType, desc, value)
};

using RingSubInfoData = Table<RingSubInfo, &RingSubInfo::statType, &RingSubInfo::level>;

struct RinglevelInfo {
    int index = 0;        ///< The level that an attempt reaches.
    int successValue = 0; ///< In percent.
    int cost_link_coin = 0;
    int cost_artifact3_coin = 0;
    int dismantle = 0;
    FIELDS(index, successValue, cost_link_coin, cost_artifact3_coin, dismantle)
};

using RinglevelInfoData = Table<RinglevelInfo, &RinglevelInfo::index>;

struct ArtifactInfo {
    int index = 0;        ///< Unique over both categories.
    std::string category; ///< "basic" or "raid".
    std::string artifactName;
    std::string desc;
    std::string artifactType;
    int maxLevel = 0;
    double value = 0; ///< For each level.
    std::string material;
    int cost = 0;
    std::string imagePath;
    bool isOpen = false;
    FIELDS(index, category, artifactName, desc, artifactType, maxLevel, value, material, cost, imagePath, isOpen)
};

struct ArtifactInfoData2 : Table<ArtifactInfo, &ArtifactInfo::index> {
    const Row* GetArtifact(std::string_view category, std::string_view artifactType) const;
};

struct ArtifactPieceInfo {
    int index = 0; ///< Its artifact's.
    std::string category;
    std::string artifactCode;
    std::string artifactType;
    int artifactGrade = 0;
    float rateValue = 0; ///< Its weight when a bundle is opened.
    float successRate = 0;
    int dismantle = 0;
    std::string artifactName;
    FIELDS(index, category, artifactCode, artifactType, artifactGrade, rateValue, successRate, dismantle, artifactName)
};

struct ArtifactPieceInfoData2 : Table<ArtifactPieceInfo, &ArtifactPieceInfo::artifactCode> {
    const Row* GetArtifactDataInfo(std::string_view code) const { return Find(code); }
};

struct CostumeData {
    std::string code;
    bool is_open = false;
    int order = 0;
    std::string channelName;
    std::string type;
    std::string typeName;
    std::string gradeName;
    std::string name;
    std::string price_type; ///< Empty if it cannot be bought.
    int price = 0;
    bool is_limited = false;
    std::string s_skin;
    std::string s_imagePath;
    FIELDS(code, is_open, order, channelName, type, typeName, gradeName, name, price_type, price, is_limited, s_skin,
           s_imagePath)
};

struct CostumeDataInfo : Table<CostumeData, &CostumeData::code> {
    const Row* GetCostumeDataInfo(std::string_view code) const { return Find(code); }
};

/// The views in which a figure may stand, by the names that `SkinSetup::type` has for them.
enum class UISkeletonType { BossButton, BossHpBar, Collection, CollectionProfile, StagePopupBoss, OfflineReward };
ENUM_NAMES(UISkeletonType, bossbtn, bosshpbar, collection, collection_profile, popstage_boss, offline)

/// Parts of the monster book's two views, by the names that `SkinSetup::division` has for them.
enum class UISkeletonSubType { Normal, Boss };
ENUM_NAMES(UISkeletonSubType, extra, boss)

/// Where a figure stands in one view.
struct SkinSetup {
    std::string name; ///< Of its skeleton.
    std::string type;
    std::string division; ///< Mostly empty.
    double positionX = 0;
    double positionY = 0;
    FIELDS(name, type, division, positionX, positionY)
};

/// Written by the gallery. Without a division, a question is for the first row of the type, whatever its division.
struct SkinSetupData : Table<SkinSetup, &SkinSetup::name, &SkinSetup::type> {
    const Row* GetSkinSetup(std::string_view name, std::string_view type) const { return Find(name, type); }
    const Row* GetSkinSetup(std::string_view name, std::string_view type, std::string_view division) const;

    /// Puts a new row in the place of the one that is there, which must be.
    void SetSkinSetup(std::string_view name, std::string_view type, float x, float y);
    void SetSkinSetup(std::string_view name, std::string_view type, std::string_view division, float x, float y);

    void AddSkinSetup(std::string_view name, std::string_view type, float x, float y);
    void AddSkinSetup(std::string_view name, std::string_view type, std::string_view division, float x, float y);

private:
    void Replace(const Row* old, Row setup);
};

/// A crafting recipe.
struct ManufactureInfo {
    int index = 0;
    std::string type; ///< Its tab.
    std::string title;
    std::string desc;
    std::string goodsType; ///< For a capsule, the `code` of its outcomes.
    int goodsCount = 0;
    std::vector<std::string> materialType;
    std::vector<std::string> material;
    std::vector<double> materialCount;
    std::string toolTip;
    FIELDS(index, type, title, desc, goodsType, goodsCount, materialType, material, materialCount, toolTip)
};

struct ManufactureInfoData : Table<ManufactureInfo, &ManufactureInfo::index> {
    std::vector<const Row*> GetCoinCraftTypeInfos(std::string_view type) const { return Where(&Row::type, type); }
};

/// One thing that a capsule may hold.
struct ManufactureRateInfo {
    int index = 0;
    std::string code;
    int rateValue = 0; ///< Its weight among the rows of the same `code`.
    std::string goodsType;
    std::string goodsCode;
    double goodsCount = 0;
    FIELDS(index, code, rateValue, goodsType, goodsCode, goodsCount)
};

struct ManufactureRateInfoData : Table<ManufactureRateInfo, &ManufactureRateInfo::index> {
    std::vector<const Row*> GetManufactureRateInfosToCode(std::string_view code) const
    {
        return Where(&Row::code, code);
    }
};

} // namespace game::TableData
