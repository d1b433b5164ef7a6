#pragma once

#include "game/data/tables/table.h"

namespace game {
class GameRandom;
}

namespace game::TableData {

struct Common {
    int index = 0;    ///< Its number among the rows of the same key and type.
    std::string key;  ///< The feature.
    std::string type; ///< The value within the feature, or a code in a starting list.
    std::string title;
    std::string condition1; ///< Mostly a stat.
    std::string condition2; ///< Mostly a grade, as decimal text.
    double value1 = 0;
    double value2 = 0;
    FIELDS(index, key, type, title, condition1, condition2, value1, value2)
};

/// The configuration sheet: every number to tune that has no table of its own.
/// A question for a number or a text whose row is missing is an error, and is answered with 0 or an empty text.
class CommonData : public Table<Common, &Common::key, &Common::type> {
public:
    using List = std::vector<const Common*>;

    List GetCommonData(std::string_view key) const { return Where(&Common::key, key); }
    const Common* GetStageUnLock(std::string_view type) const { return Find("stageUnlock", type); }
    int GetChatRankView() const;
    int GetPassGoal(std::string_view passType) const { return Whole("pass", passType); }
    /// Not yet translated; empty if there is no tip to give.
    std::string GetRandomLoadingTip(GameRandom& random) const;

    // A feature is open once the best stage is greater than its number.
    int GetSystemOpeningUnlockStage() const { return Limit("system_opening"); }
    int GetMutationUnlockStage() const { return Limit("mutation_lock"); }
    int GetSupplyUnlockStage() const { return Limit("supply_lock"); }
    int GetBuildingUnlockStage() const { return Limit("building_lock"); }
    int GetPrisonUnlockStage() const { return Limit("prison_lock"); }
    int GetMimicUnlockStage() const { return Limit("mimic_lock"); }
    int GetDefenseUnlockStage() const { return Limit("defense_lock"); }
    int GetConnectUnlockStage() const { return Limit("connect_lock"); }
    int GetRingUnlockStage() const { return Limit("ring_lock"); }
    int GetCapsuleUnlockStage() const { return Limit("capsule_lock"); }
    int GetJobUnlockStage() const { return Limit("job_lock"); }
    int GetAbilityUnlockStage() const { return Limit("ability_lock"); }
    int GetAuthorityUnlockStage() const { return Limit("authority_lock"); }
    int GetPetUnlockStage() const { return Limit("pet_lock"); }

    // How many places, steps and monsters the lists show.
    int GetStageListUnlock() const { return Limit("stagelist_lock"); }
    int GetSeasonStageListPassUnlock() const { return Limit("seasonlist_lock"); }
    int GetBookListUnlock() const { return Limit("booklist_lock"); }

    int GetDefaultStageMaxRound() const { return Limit("stage"); }
    int GetLastSupplyStage() const { return Limit("supply"); }
    int GetLastBuildingFloor() const { return Limit("building"); }
    int GetLastPrisonFloor() const { return Limit("prison"); }
    int GetLastDefenseLevel() const { return Limit("defense"); }
    int LastMultiRaidIndex() const { return Limit("multi_raid"); }
    float GetEventPassFreeDropRate() const { return Real("limit", "eventpass_free_droprate"); }
    float GetEventPassPayDropRate() const { return Real("limit", "eventpass_pay_droprate"); }

    int GetMonsterEvasionRate() const { return Whole("initStatus", "monEvasion"); }
    /// How many colours the mutation boss's bars have.
    int GetRaidHpStepCount() const { return Whole("raidHpStep", "stepCount"); }
    int GetBookMaxLevel() const { return Whole("book", "maxLevel"); }
    int GetDiceGameLimitCount() const { return Whole("dice_game", "limit_count"); }
    int GetMimicLimitCount() const { return Whole("mimic", "limit_count"); }
    float GetMimicPlayTime() const { return Real("mimic", "play_info"); }
    int GetMimicSpawnCount() const { return Whole("mimic", "play_info", &Common::value2); }
    float GetSupplyTime() const { return Real("limit", "supply_time"); }
    /// Each with the combat power that opens it and the one that is advised.
    List GetDefenseLevels() const { return FindAll("defense", "level"); }
    int GetMutation2LimitCount() const { return Whole("Mutation2", "limit_count"); }
    int GetMutationAddScore() const { return Whole("Mutation2", "MutationAddScore"); }
    /// The least number of players for a summons.
    int GetTownBossPlayerMaxCount() const { return Whole("town", "boss_player_max_count"); }
    int GetTownBossMaxScore() const { return Whole("town", "boss_max_score"); }
    List GetOnlineRaidLevelList() const { return FindAll("onlineRaid", "level"); }
    int GetOnlineRaidMaxPlayerCount() const { return Whole("onlineRaid", "maxPlayerCount"); }
    int GetMultiRaidTicketCost(int play) const { return WholeAt("MultiRaid", "cost", play); }
    int GetRouletteCost() const { return Whole("roulette", "cost"); }
    /// With the numbers of the first and the last item that the draw level can bring.
    const Common* GetGachaGrade(int level) const { return At("gacha", "grade", level); }

    /// By the floor of the building.
    const Common* GetJobGrade(int64_t floor) const { return GradeOf("job", floor); }
    int GetJobGradeOpenFloor() const { return WholeAt("job", "grade", 2); }
    int GetJobCost(int slot) const { return WholeAt("job", "cost", slot); }
    List GetJobRatio() const { return FindAll("job", "ratio"); }
    /// A slot is known by its cost: the dearer ones have values of their own.
    const Common* GetJobStats(std::string_view stat, int grade, int cost) const;
    /// The same for all grades.
    List GetJobStatus(std::string_view stat, int cost) const;

    /// By the floor of the prison.
    const Common* GetAuthorityGrade(int64_t floor) const;
    const Common* GetLastAuthorityGrade() const;
    std::string GetAuthorityToIndexStatusType(int slot) const;
    const Common* GetAuthorityBasicStatus(std::string_view stat) const { return GetAuthorityStats(stat, 1); }
    const Common* GetAuthorityStats(std::string_view stat, int grade) const;
    int GetAuthorityCost() const { return Whole("authority", "cost"); }
    List GetAuthorityRatio() const { return FindAll("authority", "ratio"); }

    /// By the number of rolls: the step of the learning.
    const Common* GetAbilityGrade(int64_t rolls) const { return GradeOf("ability", rolls); }
    int GetAbilityGradeOpenFloor() const { return WholeAt("ability", "grade", 2); }
    const Common* GetAbilityStats(std::string_view stat, int grade) const;
    List GetAbilityStatus(std::string_view stat) const { return StatsOf("ability", "stats", stat); }
    int GetAbilityCost() const { return Whole("ability", "cost"); }
    List GetAbilityRatio() const { return FindAll("ability", "ratio"); }
    List GetAbilityStep() const { return FindAll("ability", "step"); }

private:
    const Common* At(std::string_view key, std::string_view type, int index) const;
    const Common& Needed(std::string_view key, std::string_view type, std::optional<int> index = {}) const;
    int Whole(std::string_view key, std::string_view type, double Common::* column = &Common::value1) const;
    int WholeAt(std::string_view key, std::string_view type, int index) const;
    float Real(std::string_view key, std::string_view type) const;
    int Limit(std::string_view type) const { return Whole("limit", type); }
    const Common* GradeOf(std::string_view key, int64_t floor) const;
    List StatsOf(std::string_view key, std::string_view type, std::string_view stat) const;
};

} // namespace game::TableData
