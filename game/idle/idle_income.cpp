/*
 * Turns a number of unfought kills into gold, drops and book entries. A caller sets the kills in
 * an `IdleHunt`, from `KillsWhileAway` or its own count, and passes it to `RollIdleIncome`. The
 * player is not changed until `ReceiveIdleIncome` books the result, so each rolled income has to
 * be received once.
 */
#include "game/idle/idle_income.h"

#include "engine/base/numbers.h"
#include "game/battle/stage_rewards.h"
#include "game/core/rand_util.h"
#include "game/data/kill_record.h"
#include "game/data/tables/tables.h"

#include <random>

namespace game {
namespace {

/// A record up to this many kills a minute is not used.
constexpr float MinKillCount = 70;
constexpr double ShareOfRecord = 0.9f;

/// Without a record: by a monster's hit points in units of the hero's combat power.
struct UsualRate {
    double hpBelow;
    double killsPerMinute;
};
// The first fitting line wins, so they must rise by `hpBelow`. At a combat power of 1000, 2500 hit
// points give 70 kills a minute, and 3000 fall through to `LowestRate`.
constexpr UsualRate UsualRates[] = {{1, 90}, {3, 70}};
constexpr double LowestRate = 45;

/// Behind the sleep screen, each roll for gear is moved up or down by so many points.
constexpr double AsleepRollShift = 10;

// The clamp keeps to what a binomial distribution accepts, as a rate less its shift may be
// negative.
double ShareOf(double percent)
{
    return std::clamp(percent / 100, 0.0, 1.0);
}

/// How many of so many rolls succeed.
int Successes(int rolls, double share, GameRandom& random)
{
    // One number from `random` seeds a local engine, and the whole count is drawn from it at once.
    // `rolls` must not be negative.
    std::mt19937 source(random.Range(0, std::numeric_limits<int>::max()));
    return std::binomial_distribution(rolls, share)(source);
}

/// Asleep, the kills go round the stage's monsters. Away, each of several gets half, even if there are three.
std::vector<std::pair<int, int>> ShareOutKills(const PlayerData& player, const TableData::StageInfo& stage,
                                               IdleHunt hunt)
{
    // Monsters without a book entry are left out. If none is left, the loop below does not run, so
    // nothing is divided by zero.
    std::vector<std::pair<int, int>> shares;
    for (const int code : stage.monsterCode)
        if (player.bookList.Find(int64_t{code}))
            shares.emplace_back(code, 0);

    const int kills = Saturate<int>(hunt.kills);
    const int monsters = static_cast<int>(shares.size());
    for (int turn = 0; turn < monsters; ++turn) {
        // With three monsters, 4 kills and 5 before, the round starts at index 2, which gets 2
        // kills while the others get 1. After these 9 it goes on at index 0.
        int& share = shares[(hunt.killsBefore + turn) % monsters].second;
        if (hunt.kind == IdleHunt::Asleep)
            share = kills / monsters + (turn < kills % monsters);
        else
            share = stage.monsterCode.size() == 1 ? kills : kills / 2;
    }
    return shares;
}

} // namespace

double KillsWhileAway(const PlayerData& player, double combatPower, const TableData::StageInfo& stage, Minutes away)
{
    const double minutes = std::clamp(away, Minutes(0), MostPaidTime).count();
    // 600 minutes at a record of 100 make 54000 kills.
    if (const float record = KillRecordOf(player, stage.stageNo); record > MinKillCount)
        return std::round(minutes * record * ShareOfRecord);
    for (const UsualRate& rate : UsualRates)
        if (stage.normalMonHp < rate.hpBelow * combatPower)
            return minutes * rate.killsPerMinute;
    return minutes * LowestRate;
}

IdleIncome RollIdleIncome(const PlayerData& player, const CombatStats& stats, const Tables& tables,
                          const TableData::StageInfo& stage, IdleHunt hunt, GameRandom& random)
{
    const int kills = Saturate<int>(hunt.kills);
    IdleIncome income{.gold = hunt.kills * hunt.goldOfKill, .kills = ShareOutKills(player, stage, hunt)};

    const DropRates rates = DropRatesOn(stage, player, stats, tables);
    const double shift = hunt.kind == IdleHunt::Asleep ? AsleepRollShift : 0;
    // Each side is clamped before the mean, so the shift matters near the ends: a rate of 4 gives
    // 0 and 0.14, hence 0.07, while 30 stays 0.3.
    int drops = Successes(kills, (ShareOf(rates.gear - shift) + ShareOf(rates.gear + shift)) / 2, random);
    const auto codes = GearDroppedOn(stage);
    for (size_t kind = 0; kind < codes.size(); ++kind) {
        // Shares of 1/3, 1/2 and 1 of what is left split three kinds evenly, and the last takes
        // the rest, so no drop is lost.
        const int count = Successes(drops, 1.0 / static_cast<double>(codes.size() - kind), random);
        income.gear[kind] = {codes[kind], count};
        drops -= count;
    }

    income.magicStones = int64_t{stage.acheiveMajang} * Successes(kills, ShareOf(rates.magicStones), random);
    income.eventCoins = Successes(kills, ShareOf(rates.eventCoin), random);
    // Asleep, the last second's coins may pass the limit.
    if (hunt.kind == IdleHunt::Away && income.eventCoins > 0)
        income.eventCoins = std::min(income.eventCoins, MostEventCoins - player.goods.eventCoin);
    return income;
}

GoodsReceipt ReceiveIdleIncome(PlayerData& player, const Tables& tables, const IdleIncome& income)
{
    GoodsReceipt receipt;
    const auto receive = [&](std::string_view type, std::string_view code, double count) {
        // Also stops a negative count of event coins, which arises if the purse is already over
        // the limit.
        if (count > 0)
            GameUtil::ReceiveGoodsItem(player, tables, GameUtil::RewardLine(type, code, count), receipt);
    };
    receive("gold", "", income.gold);
    receive("magic_stone", "", static_cast<double>(income.magicStones));
    receive("event_coin", "", static_cast<double>(income.eventCoins));
    for (const auto& [code, count] : income.gear)
        receive("equip", code, count);

    // Added in 64 bits and then saturated, so a full counter does not wrap around.
    for (const auto& [monster, count] : income.kills)
        if (GameData::Book* entry = player.GetBookInfo(monster))
            entry->count = Saturate<decltype(entry->count)>(int64_t{entry->count} + count);
    return receipt;
}

} // namespace game
