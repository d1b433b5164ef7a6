/*
 * Times one large player record being packed to MessagePack and read back, first through the
 * engine's typed conversion, then through the general JSON library as a yardstick. LatePlayer
 * fills the record, and both benchmarks set out from what ToMessagePack makes of it. Building the
 * record stays outside the timed loops, so a change to its lists alters the amount of work in
 * both.
 */
#include "engine/record/json.h"
#include "engine/record/msgpack.h"
#include "game/data/wire/player_replies.h"

#include <benchmark/benchmark.h>
#include <nlohmann/json.hpp>

using namespace game;
using namespace game::DBData;

namespace {

/// Someone who has played for months: every list at its full length.
UserInfo LatePlayer()
{
    UserInfo player{.money = Goods{.gold = 1e24}, .user = Account{.nick = "문지기", .level = "90"}};
    for (std::vector<Gear>* gear : {&player.weapon, &player.armor, &player.hat, &player.orora})
        gear->assign(28, {"w_item28", 250, false, true, 1200});
    const Ring::Option option{"bossAddDmg", 21, 12.5};
    // Each ring carries six options, one by itself and five in its list, so the 60 rings bring 360
    // of them.
    player.ring.assign(60, {std::string(32, 'f'), "r_item6", true, true, option, std::vector(5, option)});
    player.stats.assign(7, {"blessDmg", 70000, true});
    player.skill.assign(20, {"shadow_alter", true, 50, 1, 2, 3, 9});
    player.petSkill.assign(6, {true, "missile", 5});
    player.book.assign(300, {1000, 10, 2'000'000});
    player.connect.assign(7, {"conect6", 50, 30});
    player.opening.assign(26, {6, "potential", true});
    player.systemOpening.assign(10, {"extraAddDmg", true, 100});
    player.job.assign(41, {"authority", 4, 6, "bossAddDmg", 6, 123.45});
    // Must come after the jobs are filled, because it copies the first of them.
    player.jobStack.assign(181, {player.job[0]});
    player.systemAbility.data.assign(30, {4, 5, "bossAddDmg", 6, 123.45});
    player.artifact.assign(24, {1, "basic", "AddDropSupply", 100, 5000, 500, 50});
    player.costume.assign(40, {"weapon", "costume_weapon10", 10, true, true});
    // The assignments run from right to left, so all three lists get the same 11 quests.
    player.infqu = player.infquToday = player.event2User = std::vector(11, Quest{"q_11", 9'000'000, 8'000'000, 900});
    player.passUser = player.seasonUser = player.eventUser = {{PassGoals{}, std::vector(40, PassState{"season", 40})}};
    player.tutorial.assign(100, {"34", "guide", true, true, 100});
    player.eventAttend.assign(28, {28, "2026-01-02 23:59:50", true, true});
    player.dungeon.assign(8, {"building", 300, 300, 1e12, 1e9, true});
    player.resetDungeon.assign(4, {"day", "mutation2", 3, 20});
    player.defaultConfig.assign(100, {"offline_rewards", "400", "2026-01-02 23:59:50", "", 120});
    return player;
}

void PlayerPackedAndUnpacked(benchmark::State& state)
{
    const UserInfo player = LatePlayer();
    for (auto _ : state)
        benchmark::DoNotOptimize(FromMessagePack<UserInfo>(ToMessagePack(player)));
    // Packs once more after the loop, so finding the size costs the measurement nothing.
    state.counters["bytes"] = ToMessagePack(player).size();
}
BENCHMARK(PlayerPackedAndUnpacked);

/// The same bytes to and from a tree of values that knows nothing of records.
void PlayerPackedAndUnpacked_JsonLibrary(benchmark::State& state)
{
    // The tree is read before the loop, so a timed turn starts with packing, as in the typed
    // benchmark.
    const Json player = Json::from_msgpack(ToMessagePack(LatePlayer()));
    for (auto _ : state)
        benchmark::DoNotOptimize(Json::from_msgpack(Json::to_msgpack(player)));
}
BENCHMARK(PlayerPackedAndUnpacked_JsonLibrary);

} // namespace
