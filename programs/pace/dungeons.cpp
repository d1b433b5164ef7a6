/*
 * Plays the dungeon runs open to the model player and answers with the seconds they took. PlayAll
 * first repeats each dungeon without keys until it refuses, then spends the keys in a fixed
 * rotation. Each dungeon's method settles a run by comparing the player's Prospects with what the
 * floor or wave demands, pays the reward to the player at once, and returns false if there was
 * nothing to play or to win. No fight is simulated, and every run is charged the same time.
 */
#include "programs/pace/dungeons.h"

#include "game/dungeons/daily_rules.h"
#include "game/dungeons/key_rules.h"
#include "game/dungeons/mutation_rules.h"
#include "game/dungeons/tower_rules.h"
#include "programs/pace/fighting.h"

#include <numeric>

namespace game::pace {
namespace {

// Estimates. Most runs are short or swept, skills hit the cart about as often as swings do, and runners are fast.
constexpr double SecondsOfARun = 20;
constexpr int MimicsOfARun = 50;
constexpr double CartHitsOfASwing = 2;
constexpr double ShareThatHitsRunners = 0.3;

/// Until then a newcomer sees only the red dot of the keys.
constexpr int StageOfTheFirstClimb = 20;

constexpr float MostRoll = 10000;

class Visit {
public:
    explicit Visit(ModelPlayer& player) : player(player), prospects(player) {}

    /// Tells how many runs it took.
    int PlayAll()
    {
        // Each of these is repeated until it returns false, so every method here has to run out at
        // some point, be it of runs or of floors that can be won.
        constexpr Dungeon WithoutKeys[] = {{System::Building, &Visit::Building},
                                           {System::Prison, &Visit::Prison},
                                           {System::Temple, &Visit::Temple},
                                           {System::Laboratory, &Visit::Laboratory}};
        // Defense stands here twice and so gets two turns in six.
        constexpr Dungeon RoundOfKeys[] = {
            {System::Mutation, &Visit::Mutation}, {System::Defense, &Visit::Defense},
            {System::Supply, &Visit::Supply},     {System::InfiniteDefense, &Visit::InfiniteDefense},
            {System::Defense, &Visit::Defense},   {System::SecondMutation, &Visit::SecondMutation}};
        int runs = 0;
        for (const Dungeon& dungeon : WithoutKeys)
            while (player.HasPassed(StageOfTheFirstClimb) && Play(dungeon))
                ++runs;
        // Six refusals in a row mean that the whole round was offered in vain, so the keys left
        // over are kept. One run played starts the count again.
        for (size_t refusals = 0; player.goods.key > 0 && refusals < std::size(RoundOfKeys);) {
            // The place moves on after a refusal too, and is kept in the player, so the next visit
            // goes on where this one stopped. At 7, for instance, 7 % 6 gives place 1, which is
            // Defense.
            const bool isPlayed = Play(RoundOfKeys[player.keysUsed++ % std::size(RoundOfKeys)]);
            runs += isPlayed;
            refusals = isPlayed ? 0 : refusals + 1;
        }
        return runs;
    }

private:
    struct Dungeon {
        System system;
        bool (Visit::*play)(); ///< Plays one run, or tells that there is none to play.
    };

    bool Play(const Dungeon& dungeon)
    {
        // Stays false if Use does not call the function, which then counts as a refusal.
        bool isPlayed = false;
        player.Use(dungeon.system, [&] { isPlayed = (this->*dungeon.play)(); });
        return isPlayed;
    }

    bool Building()
    {
        const Tower tower(SceneType::BuildingScene, tables);
        const TableData::TowerFloor floor = tower.Floor(tower.NextFloor(player));
        // Won by numbers: as many monsters must fall within the time as the floor holds. Climb
        // comes last because it clears the floor for good.
        return player.HasPassed(common.GetBuildingUnlockStage()) &&
               prospects.KillsIn(tower.AdventTime(), floor.bossHp) >= floor.count && Climb(tower);
    }

    bool Prison()
    {
        const Tower tower(SceneType::PrisonScene, tables);
        // Won by damage alone: 1000 a second over 60 seconds beats a boss of up to 60000.
        return player.HasPassed(common.GetPrisonUnlockStage()) &&
               prospects.BossDamagePerSecond() * tower.AdventTime() >= tower.Floor(tower.NextFloor(player)).bossHp &&
               Climb(tower);
    }

    /// Every day is taken for a Monday, whose floors are won by damage.
    bool Temple()
    {
        constexpr int Monday = 1;
        const GameData::DailyResetDungeon& record = DailyRecord(player, "force");
        const TableData::DailyDungeon& floor = *tables.dailyDungeonInfo.GetDailyDungeon(Monday, record.playLevel);
        // A floor that is too hard is refused before anything is cleared, so no run is spent on
        // it.
        if (record.playCount < 1 || prospects.KillsIn(floor.time, floor.monHp) < floor.monCount)
            return false;
        ClearTempleFloor(player, tables, floor, Monday, player.random);
        return true;
    }

    bool Laboratory()
    {
        if (!player.HasPassed(common.GetMimicUnlockStage()) || DailyRecord(player, "mimic").playCount < 1)
            return false;
        MimicKills kills{};
        // Each kill is drawn by itself and counted at its kind's place in MimicKinds. Every name
        // that can be drawn has to be listed there, or the place would lie past the end.
        for (int kill = 0; kill < MimicsOfARun; ++kill) {
            const std::string& name = DrawMimic(tables, player.random.Range(0.f, MostRoll))->name;
            ++kills[std::ranges::find(MimicKinds, name, &MimicKind::name) - MimicKinds.begin()];
        }
        return PayMimicRun(player, tables, kills).has_value();
    }

    bool Climb(const Tower& tower)
    {
        // Past the last floor there is nothing left to clear. Before that, clearing moves the
        // player up, so PlayAll can take several floors in one visit.
        if (tower.NextFloor(player) > tower.LastFloor())
            return false;
        tower.Clear(player);
        return true;
    }

    double MutationScore() const { return prospects.BossDamagePerSecond() * MutationAdventTime; }

    const TableData::RaidInfo& MutationGrade() const
    {
        const GradeLadder ladder(1, tables, {});
        // The row belongs to the tables, so the reference outlives the ladder, and its address can
        // be compared with other rows.
        return *tables.raidInfoData.Find(std::string(ladder.TierOf(MutationScore())));
    }

    bool Mutation()
    {
        if (!player.HasPassed(common.GetMutationUnlockStage()))
            return false;
        PayMutation(player, tables, RollGradeReward(MutationGrade(), 1, player, tables, player.random), 1, 1);
        // The reward follows today's score, while the record keeps the best one and never sinks.
        player.mutationScore = std::max(player.mutationScore, MutationScore());
        return true;
    }

    bool SecondMutation()
    {
        // Compares addresses, not contents: only the grade in the table's first row opens this
        // dungeon.
        if (&MutationGrade() != tables.raidInfoData.First() || SecondMutationEntries(player) < 1)
            return false;
        const TableData::RaidInfo2& tier = *TierOfScore(MutationScore(), tables, player.server.Rankings().tiers);
        PayMutation(player, tables, TierReward(tier, true), 2, 1);
        return true;
    }

    /// Tries the highest level that is open, and is paid as for the best run.
    bool Defense()
    {
        if (!player.HasPassed(common.GetDefenseUnlockStage()))
            return false;
        const int level = static_cast<int>(DungeonRecord(player, DefenseRecord).maxStage);
        // Full until a wave proves otherwise.
        DefenseRun run{.isFull = true};
        for (const TableData::Defense* waves : tables.defenseInfo.GetDefenses(level)) {
            const auto counts = waves->Counts();
            const double runners = std::reduce(counts.begin(), counts.end());
            // Capped at the runners there are, then rounded down. If 29.7 of 30 could be killed,
            // 29 count, the wave is not full and the run ends there, with the stones for those 29.
            // Of a wave of 60 seconds, only 18 go into hitting runners.
            const auto kills = static_cast<int64_t>(
                std::min(prospects.KillsIn(waves->duration * ShareThatHitsRunners, waves->hp), runners));
            run.kills += kills;
            run.stones += kills * waves->reward_count;
            run.isFull = kills == runners;
            if (!run.isFull)
                break;
        }
        // Recorded before it is paid, so that the best run looked up next can be this one.
        RecordDefense(player, tables, level, run);
        PayDefense(player, tables, BestDefenseRun(player));
        return true;
    }

    bool Supply()
    {
        if (!player.HasPassed(common.GetSupplyUnlockStage()))
            return false;
        PaySupply(player, tables, std::llround(prospects.SwingsIn(common.GetSupplyTime()) * CartHitsOfASwing));
        return true;
    }

    bool InfiniteDefense()
    {
        const auto& row = *tables.infiniteDefenseInfoData.First();
        int kills = 0;
        // A wave must be killed as fast as it appears: 10 monsters at 2 seconds each have to fall
        // within 20. Health grows by the rate from wave to wave, 100, 150, 225 at a rate of 1.5,
        // and the loop relies on that growth to end. Only whole waves count.
        for (double hp = row.monHp; prospects.KillsIn(row.monCount * row.spawnInterval, hp) >= row.monCount;
             hp *= row.hpRate)
            kills += row.monCount;
        player.defenseScore = std::max(player.defenseScore, kills);
        PayInfiniteDefense(player, tables, 1);
        return true;
    }

    // The order matters: tables is taken from player and common from tables, as members are
    // initialised in the order of their declaration.
    ModelPlayer& player;
    const Tables& tables = player.tables;
    const TableData::CommonData& common = tables.commonData;
    const Prospects prospects;
};

} // namespace

double VisitDungeons(ModelPlayer& player)
{
    // Before this stage a visit costs no time at all.
    if (!player.HasPassed(static_cast<int>(player.tables.commonData.GetStageUnLock("content")->value1)))
        return 0;
    // A flat charge, short or long: 9 runs take 180 seconds.
    return Visit(player).PlayAll() * SecondsOfARun;
}

} // namespace game::pace
