#pragma once

#include "game/data/attempt.h"
#include "game/data/records.h"

// The rules of what is rolled anew for stones: the slots of job ranks and of titles, and the ability cores.

namespace game {

class GameRandom;
struct PlayerData;
struct Tables;

/// Grades run from 1 to this: D to SS for a slot, common to mythic for a core. 0 was never rolled.
constexpr int TopAppraisalGrade = 6;

/// A job slot and a core draw one of these; a title has the one at its index.
constexpr std::string_view JobStats[] = {"atk", "basicDmg", "skillDmg", "goldRatio", "equipRatio"};
constexpr std::string_view TitleStats[] = {"goldRatio", "atk", "criDmg", "blessDmg", "soulDmg", "addPlayerHit"};
constexpr std::string_view CoreStats[] = {"atk", "basicDmg", "skillDmg", "bossAddDmg", "extraAddDmg", "criDmg"};

/// Jobs are earned in the building and paid in soul stones, titles in the prison and in moon stones.
enum class SlotKind { Job, Title };

/// Titles have page 0 only.
std::vector<GameData::JobStatus*> SlotsOf(PlayerData& player, SlotKind kind, int page);
/// The floor of its tower that opens a slot when it is cleared.
int FloorOfSlot(int index);
bool IsSlotOpen(const PlayerData& player, const GameData::JobStatus& slot);
/// The floor at which the player stands in that tower.
int64_t TowerFloor(const PlayerData& player, SlotKind kind);
/// The source text of the rank that goes with a floor; beyond the table, of its last.
std::string RankOfFloor(const Tables& tables, SlotKind kind, int64_t floor);

int SlotPrice(const Tables& tables, const GameData::JobStatus& slot);
/// Whether `ReappraiseSlot` would be paid for, or why not. It changes nothing.
Attempt<> CheckSlot(const PlayerData& player, const Tables& tables, const GameData::JobStatus& slot);
/// A top grade never falls below the last top grade of that slot and stat, which `jobStackList` keeps.
Attempt<> ReappraiseSlot(PlayerData& player, const Tables& tables, GameRandom& random, GameData::JobStatus& slot);

std::vector<GameData::AbilityStatus*> CoresOf(PlayerData& player, int page);
/// Whether all raise one stat. Cores that were never rolled do not count as alike.
bool AreCoresAlike(std::span<GameData::AbilityStatus* const> cores);
/// The rolls that have to be exceeded to leave a learning step; none at the last.
std::optional<int> RollsOfLearningStep(const Tables& tables, int step);

Attempt<> CheckCores(const PlayerData& player, const Tables& tables);
/// Rolls all cores of a page, and counts towards the learning step that the pages share.
Attempt<> ReappraiseCores(PlayerData& player, const Tables& tables, GameRandom& random, int page);

} // namespace game
