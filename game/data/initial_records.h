#pragma once

#include "game/data/player_data.h"

// The lists of a player who has none yet. Some look at the lists that a load has installed before them.

namespace game {

/// From the configuration rows of this key, such as "initWeapon".
std::vector<DBData::Gear> InitGearData(const Tables& tables, std::string_view key);
std::vector<DBData::Ring> InitRingData();
std::vector<DBData::Artifact> InitArtifactData(const Tables& tables);
std::vector<DBData::Costume> InitCostumeData(const Tables& tables);
std::vector<DBData::Skill> InitSkillData(const Tables& tables);
std::vector<DBData::PetSkill> InitPetData(const Tables& tables);

std::vector<DBData::Status> InitStatusData();
std::vector<DBData::Book> InitBookData(const Tables& tables);
std::vector<DBData::Connect> InitConnectData(const Tables& tables);
std::vector<DBData::JobStatus> InitJobData(const Tables& tables);
std::vector<DBData::AbilityStatus> InitAbilityData();
/// A skill that has a level counts as opened.
std::vector<DBData::Opening> InitOpeningData(const Tables& tables, const PlayerData& player);
std::vector<DBData::SystemOpening> InitSystemOpeningData(const Tables& tables);

std::vector<DBData::Quest> InitQuestData(const Tables& tables);
std::vector<DBData::Quest> InitQuestTodayData(const Tables& tables);
std::vector<DBData::Quest> InitEventQuestTodayData(const Tables& tables);
/// Of "day", "season" or "event".
std::vector<DBData::PassState> InitPassStates(const Tables& tables, std::string_view pass);
std::vector<DBData::Attend> InitAttendance(const Tables& tables);
std::vector<DBData::Tutorial> InitTutorialData(const Tables& tables);
std::vector<DBData::Dungeon> InitDungeonData(const Tables& tables);
std::vector<DBData::DailyResetDungeon> InitDailyResetDungeonData(const Tables& tables);

// What a player gets for the records that the tables have gained: as much as they have earned meanwhile.

std::vector<DBData::JobStatus> InitNewJobData(const Tables& tables, const PlayerData& player);
std::vector<DBData::Tutorial> InitNewTutorialData(const Tables& tables, const PlayerData& player);

/// Counts what was done before its step could hear of it and can't be done again, which would lock all steps that
/// follow. Says whether there was any.
bool CatchUpWithSteps(PlayerData& player);

// Slots that open as the player gets on.

/// Opens the job slot before `index` on every page. A slot that is open keeps what was rolled for it.
void InitJobReplaceData(PlayerData& player, int64_t index);
/// Whether a job slot holds something else than what it opened with.
bool IsReappraised(const DBData::JobStatus& slot);
void InitAuthorityReplaceData(PlayerData& player, const Tables& tables, int64_t index);
/// Starts the abilities over, with every slot open and empty.
void InitAbilityReplaceData(PlayerData& player);

} // namespace game
