#pragma once

#include "game/data/tables/combat_tables.h"
#include "game/data/tables/common_data.h"
#include "game/data/tables/dungeon_tables.h"
#include "game/data/tables/gear_tables.h"
#include "game/data/tables/growth_tables.h"
#include "game/data/tables/raid_tables.h"
#include "game/data/tables/reward_tables.h"

#include <filesystem>

namespace game {

/// The bytes of a file such as "StatsData.csv", if it is there.
using TableFiles = std::function<std::optional<std::string_view>(const std::string& file)>;

/// The files of the table pack in a folder of packs, for those who have no World. Throws a `DataError` without it.
TableFiles TableFilesIn(const std::filesystem::path& packs);

/// All the static data of the game. Texts that players see are keys, which the screens translate.
struct Tables {
    /// The asset names, in the order in which they are loaded.
    static const std::vector<std::string_view>& Names();

    /// A missing or broken file is an error and leaves its table as it was. Only what older servers never had may be
    /// missing; that table is then empty.
    bool Load(std::string_view name, const TableFiles& files);
    bool LoadAll(const TableFiles& files);
    /// Reads each table when it is first asked something; see `Table::SetCollectionOnFirstUse`.
    void LoadOnFirstUse(const TableFiles& files);

    /// The entries of the stat upgrade page.
    std::vector<const TableData::Common*> StatsList() const { return commonData.GetCommonData("initStatusUnlock"); }
    /// The entries of the connector page.
    std::vector<const TableData::Common*> ConnectList() const { return commonData.GetCommonData("initConect"); }

    TableData::CommonData commonData;

    TableData::StageInfoData stageInfoData;
    TableData::MonsterInfoData monsterInfoData;
    TableData::MapInfoData mapInfoData;
    TableData::LevelExpData levelExpData;
    TableData::SkillInfoData skillInfoData;
    TableData::SkillCostInfoData skillCostInfoData;
    TableData::PassiveSkillInfo passiveSkillInfo;
    TableData::BuffInfoData buffInfoData;
    TableData::PetInfoData petInfoData;
    TableData::PetSkillInfoData petSkillInfoData;

    TableData::StatsData statsData;
    TableData::ConnectData connectData;
    TableData::ExOpenInfoData exOpenInfoData;
    TableData::SystemOpenInfoData systemOpenInfoData;

    TableData::EquipInfoData equipInfoData;
    TableData::WeaponInfoData weaponInfoData;
    TableData::ArmorInfoData armorInfoData;
    TableData::HatInfoData hatInfoData;
    TableData::OroraInfoData ororaInfoData;
    TableData::RingInfoData ringInfoData;
    TableData::RingSubInfoData ringSubInfoData;
    TableData::RinglevelInfoData ringLevelInfoData;
    TableData::ArtifactInfoData2 artifactInfoData2;
    TableData::ArtifactPieceInfoData2 artifactPieceInfoData2;
    TableData::CostumeDataInfo costumeData;
    TableData::SkinSetupData skinSetupData;
    TableData::ManufactureInfoData manufactureInfoData;
    TableData::ManufactureRateInfoData manufactureRateInfoData;

    TableData::DailyDungeonInfo dailyDungeonInfo;
    TableData::DailyDungeonMonsterInfoData dailyDungeonMonsterInfoData;
    TableData::DungeonBuildingData dungeonBuildingData;
    TableData::DungeonPrisonInfoData dungeonPrisonInfoData;
    TableData::DungeonMimicData dungeonMimics;
    TableData::DefenseInfo defenseInfo;
    TableData::InfiniteDefenseInfoData infiniteDefenseInfoData;
    TableData::SupplyData supplyData;

    TableData::MutationBossInfoData mutationBossInfoData;
    TableData::MutationBossPatternData mutationBossPatternData;
    TableData::RaidLevelData raidLevelData;
    TableData::RaidHpStepColorData raidHpStepColorData;
    TableData::RaidInfoData raidInfoData;
    TableData::RaidInfo2Data raidInfo2Data;
    TableData::RaidRankingDropInfoData raidRankingDropInfoData;
    TableData::InhibitorInfoData inhibitorInfos;
    TableData::MultiRaidInfoData multiRaidInfoData;
    TableData::MultiRaidWaveInfoData multiRaidWaveInfoData;
    TableData::MultiRaidMonInfoData multiRaidMonInfoData;
    TableData::MultiRaidrewardInfoData multiRaidrewardInfoData;

    TableData::QuestData questData;
    TableData::QuestData eventQuestData;
    TableData::TutorialData tutorialData;
    TableData::PassInfoData passInfoData;
    TableData::AttendanceInfoData attendanceInfoData;
    TableData::DiceEventInfoData diceEventInfoData;
    TableData::RouletteInfoData rouletteInfoData;
    TableData::StoreInfoData storeInfoData;
    TableData::GachaLevelData gachaLevelData;
    TableData::DrawLevel drawLevel;
};

} // namespace game
