/*
 * Measures how long it takes to compute the stats and the damage of a player who has got far in
 * every system. One such player is built from the shipped tables on first use and then shared,
 * read-only, by the benchmarks that need him. They fetch him before their measured loops, so the
 * building is not timed. The variants beside them do only a core part of the same work, lookups by
 * scanning or bare random draws, and give a figure to hold the full ones against.
 */
#include "engine/app/platform.h"
#include "game/core/constants.h"
#include "game/data/player_data.h"
#include "game/data/stats/compute_stats.h"
#include "game/data/stats/damage.h"
#include "game/data/tables/tables.h"

#include <benchmark/benchmark.h>

using namespace game;

namespace {

constexpr int Rings = 60;
constexpr int WornRings = 4;
constexpr int BookEntries = 300;
constexpr int Pages = 5;

/// Has grown every system of the real tables.
struct LatePlayer {
    // The tables come first, because Equip, Learn and Collect walk their rows and would add next
    // to nothing if those were not loaded yet.
    LatePlayer()
    {
        tables.LoadAll(TableFilesIn(PacksBesideProgram()));
        Equip(player.weaponList, tables.weaponInfoData, IntDefine::MaxEquipLevel);
        Equip(player.armorList, tables.armorInfoData, IntDefine::MaxEquipLevel);
        Equip(player.hatList, tables.hatInfoData, IntDefine::MaxEquipLevel);
        Equip(player.ororaList, tables.ororaInfoData, IntDefine::MaxOroraLevel);
        Learn();
        Collect();
        FillPages();
    }

    // Adds one piece for each row of the given level; rows of other levels are passed over.
    // list.empty() is asked before the piece is added, so own is true for the first piece only,
    // while use is true for all.
    static void Equip(OwnedList<GameData::Gear>& list, const auto& table, int level)
    {
        for (const auto& row : table)
            if (row.level == level)
                list.Add({.code = row.code, .level = level, .own = list.empty(), .use = true});
    }

    void Learn()
    {
        // The stats whose type ends in "Rate" have a cap of their own; all others get level 60000.
        for (const auto* row : tables.StatsList())
            player.statusList.Add(
                {row->type, row->type.ends_with("Rate") ? IntDefine::MaxRateStatsLevel : 60000, true});
        for (const auto* row : tables.ConnectList())
            player.connectList.Add({row->type, IntDefine::MaxConnectLevel});
        for (const auto& row : tables.skillInfoData)
            player.skillList.Add({.code = row.code, .own = true, .level = 40, .skillUseAtk = row.skillUseAtk});
        for (const auto& row : tables.petSkillInfoData)
            player.petSkillList.Add({true, row.code, IntDefine::MaxPetSkillLevel});
        for (const auto& row : tables.exOpenInfoData)
            player.openingList.Add({row.index, row.type, true});
        for (const auto& row : tables.systemOpenInfoData)
            player.systemOpeningList.Add({row.type, true, row.maxl_level});
        // The level is that of the table's last row, so the table must have rows.
        player.inhibitors.Add({tables.inhibitorInfos.Last()->level});
    }

    void Collect()
    {
        for (const auto& row : tables.artifactInfoData2)
            player.artifactList.Add({row.index, row.category, row.artifactType, row.maxLevel});
        // Rings 0 to 3 get own = true. The other 56 are in the list too, so that going through it
        // costs what a long list costs.
        for (int ring = 0; ring < Rings; ++ring)
            player.ringList.Add({.own = ring < WornRings,
                                 .option = {"soulDmg", 1, 100},
                                 .subOptions = {{"criDmg", 10}, {"blessDmg", 10}, {"petDmg", 10}}});
        for (int monster = 0; monster < BookEntries; ++monster)
            player.bookList.Add({monster, 5});
    }

    void FillPages()
    {
        // Five pages of seven types make 35 entries in each of the two lists. Only those of page 0
        // carry the category "authority".
        for (int page = 0; page < Pages; ++page) {
            for (const char* type : {"atk", "basicDmg", "skillDmg", "goldRatio", "equipRatio", "criDmg", "soulDmg"}) {
                player.jobStatusList.Add(
                    {.category = page == 0 ? "authority" : "", .tabNo = page, .type = type, .value = 9});
                player.abilityStatus.data.Add({.tabNo = page, .type = type, .value = 9});
            }
        }
        // One of the pages filled above, which are numbered from 0 to 4.
        player.account.jobPage = 1;
    }

    // The benchmarks unpack a LatePlayer by position, tables first and player second. These two
    // must keep their order, and a third member would no longer compile there.
    Tables tables;
    PlayerData player;
};

// The static is built by the first call and lives until the program ends. It is const, so no
// benchmark can change what the next one measures.
const LatePlayer& Late()
{
    static const LatePlayer late;
    return late;
}

void StatRefresh(benchmark::State& state)
{
    const auto& [tables, player] = Late();
    for (auto _ : state)
        benchmark::DoNotOptimize(ComputeStats(player, tables));
}
BENCHMARK(StatRefresh);

/// Only the weapons' rows, each found once by going through the table.
void StatRefresh_WeaponsWithoutIndex(benchmark::State& state)
{
    const auto& [tables, player] = Late();
    // One iteration looks up all the weapons, so its time is to be compared with a whole
    // StatRefresh and not with a single lookup.
    for (auto _ : state)
        for (const GameData::Weapon& weapon : player.weaponList)
            benchmark::DoNotOptimize(tables.weaponInfoData.FindIf(
                [&](const auto& row) { return row.level == weapon.level && row.code == weapon.code; }));
}
BENCHMARK(StatRefresh_WeaponsWithoutIndex);

// The stats are computed once, before the loop, so only the damage itself is timed. The fixed seed
// gives each run the same start, and the generator goes on from one iteration to the next, so the
// time is an average over many different rolls.
void DamageRoll(benchmark::State& state, std::string_view skillCode)
{
    const auto& [tables, player] = Late();
    const CombatStats stats = ComputeStats(player, tables);
    GameRandom random(1);
    for (auto _ : state)
        benchmark::DoNotOptimize(GetDamage({stats, player, tables, random}, skillCode, 3));
}
BENCHMARK_CAPTURE(DamageRoll, BaseAttack, SkillCode::BaseAttack);
BENCHMARK_CAPTURE(DamageRoll, Skill, SkillCode::XCut);
BENCHMARK_CAPTURE(DamageRoll, SkillWithTargetBonus, SkillCode::Clipping);

void DamageRoll_BareDraws(benchmark::State& state)
{
    Random random(1);
    for (auto _ : state) {
        double damage = 1000;
        // At least one and at most three numbers are drawn, since the first that fails ends the
        // loop. Damage goes from 1000 to 2500, 6250 and 15625 when all three succeed.
        for (int roll = 0; roll < 3 && random.Next() % 100 < 70; ++roll)
            damage *= 2.5;
        benchmark::DoNotOptimize(damage);
    }
}
BENCHMARK(DamageRoll_BareDraws);

} // namespace
