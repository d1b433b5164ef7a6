/*
 * Rolls equipment, ororas, slot machine prizes and raid items, and answers the requests for them.
 * The handlers check the request, roll through `Pick`, and then say the reply. Drawn equipment and
 * ororas are passed to `Owe` in `HandOut`, whereas a slot machine prize goes straight into the
 * player's money. The counters `draw` and `drawOrora` steer the odds, so an item must be rolled
 * before its own draw is counted. After a thrown refusal these counters stay as they were, since
 * `Handle` in game_server.cpp stores the player only once the handler has returned.
 */
#include "backend/api/draws.h"

#include "backend/api/debts.h"
#include "backend/api/saves.h"
#include "engine/base/numbers.h"
#include "game/core/weighted_draw.h"
#include "game/data/draw_offers.h"
#include "game/data/tables/tables.h"
#include "game/data/wire/replies.h"

namespace backend {
namespace {

using game::BonusBoxItems;
using game::DrawOffer;

struct EquipmentKind {
    std::string_view name;
    std::string_view prefix;
};

// `name` is matched against the request's "cat", and `prefix` goes before what `RollItem` gives:
// "item7" becomes "w_item7" for a weapon.
constexpr EquipmentKind EquipmentKinds[] = {{"weapon", "w_"}, {"hat", "h_"}, {"armor", "d_"}};

struct Chance {
    int value;
    double percent;
};

// Keep the best grade last, as `RollOrora` takes the last row when the best is certain. The
// percents are only weights to `Pick`, so they need not add up to 100, though here they do.
constexpr Chance OroraGrades[] = {{1, 59.9}, {2, 30}, {3, 9}, {4, 1}, {5, 0.1}};
constexpr int OrorasOfGrade = 4;

/// A pull's worth before it is multiplied; gold and magic stones follow what the player's best stage yields.
struct Prize {
    const char* name;
    MoneyType currency;
    double percent;
    double (*worth)(const TableData::StageInfo& stage);

    // The floor of 1 keeps a low stage from paying nothing: a worth of 0.2 would round to 0, and
    // gives 1.
    double BaseAmount(const TableData::StageInfo& stage) const { return std::max(std::round(worth(stage)), 1.0); }
};

constexpr Prize Prizes[] = {
    {"gold", MoneyType::Gold, 45, [](auto& stage) { return 100.0 * stage.acheiveGold; }},
    {"dia", MoneyType::Diamond, 30, [](auto&) { return 5.0; }},
    {"ma", MoneyType::Majang, 25, [](auto& stage) { return 20.0 * stage.acheiveMajang; }},
};
constexpr Chance Multipliers[] = {{2, 50}, {3, 30}, {4, 15}, {5, 5}};
constexpr std::array Pulls{1, 10, 50};

constexpr int MostRewardedWaves = 4;

/// One of `rows`, each as likely as its weight says.
const auto& Pick(Random& random, const auto& rows, auto weightOf)
{
    // The factor 2^-32 turns a 32-bit random number into a fraction below one, so the roll stays
    // below the total weight. With weights 50, 30, 15 and 5, a roll of 60 passes the first row and
    // lands in the second, whose running sum is 80.
    const double roll = game::TotalWeight<double>(rows, weightOf) * random.Next() * 0x1p-32;
    if (const auto* row = game::PickWeighted(rows, weightOf, roll, game::RunningSum::Exceeds))
        return *row;
    throw DataError("a table gives nothing to draw from");
}

DrawOffer OfferFor(const Call& call, std::string_view kind)
{
    // The price comes from the server's own offers, and a count that is not on offer is refused
    // rather than priced.
    const int count = call.Count("count");
    const std::optional<int> price = game::DrawPrice(kind, count);
    if (!price)
        throw Refusal::Invalid();
    return {count, *price};
}

/// Of any of the `kinds`, at the player's draw level.
std::string RollEquipment(Call& call, std::span<const EquipmentKind> kinds)
{
    // The upper bound of `Range` is exclusive, so with a single kind the index can only be 0.
    const EquipmentKind& kind = kinds[call.random.Range(0, static_cast<int>(kinds.size()))];
    return std::string(kind.prefix) + RollItem(call.data.ClientTables(), call.player.user.draw, call.random);
}

void HandOut(Call& call, const std::vector<std::string>& items, int diamonds)
{
    GoodsList goods;
    for (const std::string& code : items)
        goods.push_back({"equip", code, "1"});
    Player& player = call.player;
    // `Owe` must come before the reply, which copies the player's balances and has to show them as
    // they are afterwards. The id that it returns goes along as "gpa_idx".
    call.reply.Add("gpa_idx", Owe(player, goods, "dia", diamonds));
    call.Say(DBData::GachaInfo{.items = items,
                               .draw = player.user.draw,
                               .drawOrora = player.user.drawOrora,
                               .dia = player.money.diamond,
                               .roulette = player.money.roulette});
}

/// Each item counts as a draw, and so changes the odds of the next.
void Sell(Call& call, const DrawOffer& offer, int& drawsMade, auto roll)
{
    // `drawsMade` must refer to the very counter that `roll` reads, otherwise all the items of one
    // offer would be rolled at the odds of the first. The counter stops at the largest int instead
    // of overflowing.
    std::vector<std::string> items(offer.count);
    for (std::string& item : items) {
        item = roll();
        drawsMade = SaturatingAdd(drawsMade, 1);
    }
    HandOut(call, items, offer.diamonds);
}

void DrawForDiamonds(Call& call)
{
    const DrawOffer offer = OfferFor(call, call.Text("cat"));
    // Having a price is not enough: "orora" is priced through `OfferFor` too, but is no kind of
    // equipment and is refused here.
    const EquipmentKind* kind = std::ranges::find(EquipmentKinds, call.Text("cat"), &EquipmentKind::name);
    if (kind == std::end(EquipmentKinds))
        throw Refusal::Invalid();
    Sell(call, offer, call.player.user.draw, [&] { return RollEquipment(call, {kind, 1}); });
}

void DrawForAdvertisement(Call& call)
{
    // `seen.count` is the number of boxes opened today, and so also the index of the next one;
    // `Player::CatchUp` starts it anew each day. The code must end in that number, so a code used
    // once no longer fits after the count has gone up. A negative count becomes huge in the cast
    // and is refused as well. These items do not raise `user.draw`, as they bypass `Sell`.
    DBData::Adrand& seen = call.player.adrand;
    if (static_cast<size_t>(seen.count) >= BonusBoxItems.size() ||
        call.Deciphered("code") != fmt::format("{}_{}", call.request.Header("Authorization"), seen.count))
        throw Refusal::Outdated();
    std::vector<std::string> items(BonusBoxItems[seen.count]);
    std::ranges::generate(items, [&] { return RollEquipment(call, EquipmentKinds); });
    HandOut(call, items, 0);
    // A clock that has stepped back over midnight must not begin the new day once more.
    seen = {seen.count + 1, std::max(seen.last, call.NowText())};
}

const TableData::StageInfo& BestStageOf(const Call& call)
{
    // The stage is held between 1 and the last in the table: who has cleared none yet is paid as
    // for stage 1, and a best stage beyond the table as for its last.
    const auto& stages = call.data.ClientTables().stageInfoData;
    const auto* stage =
        stages.GetStageInfo(std::min<int64_t>(std::max(call.player.user.maxStage, 1), stages.GetStageMaxNo()));
    if (!stage)
        throw DataError("the table of stages has a gap");
    return *stage;
}

} // namespace

std::string RollItem(const game::Tables& tables, int drawsMade, Random& random)
{
    // When no level is found for the number of draws, the odds of level 0 are used. If that has no
    // rows either, `Pick` throws.
    const auto* level = tables.drawLevel.GetLevelOfDraws(drawsMade);
    const auto odds = tables.gachaLevelData.GetGachaLevels(level ? level->level : 0);
    return Pick(random, odds, &TableData::GachaLevel::percent).type;
}

std::string RollOrora(int drawsMade, Random& random)
{
    // `drawsMade` counts the draws before this one. Zero is a multiple of everything, so without
    // the first condition a new player's first draw would be certain to give the best.
    const bool isCertain = drawsMade > 0 && drawsMade % game::DrawsToBestOrora == 0;
    const int grade = isCertain ? std::rbegin(OroraGrades)->value : Pick(random, OroraGrades, &Chance::percent).value;
    // Each grade owns four consecutive numbers: grade 1 gives o_item1 to o_item4, and grade 5
    // gives 5 * 4 - 0..3, which is o_item17 to o_item20.
    return fmt::format("o_item{}", grade * OrorasOfGrade - random.Range(0, OrorasOfGrade));
}

std::vector<double> BaseAmountsOfSlotMachine(const TableData::StageInfo& bestStage)
{
    std::vector<double> amounts;
    for (const Prize& prize : Prizes)
        amounts.push_back(prize.BaseAmount(bestStage));
    return amounts;
}

SlotPrize RollSlotMachine(const TableData::StageInfo& bestStage, int pulls, Random& random)
{
    const Prize prize = Pick(random, Prizes, &Prize::percent);
    const int multiplier = Pick(random, Multipliers, &Chance::percent).value;
    // Ten pulls that roll "dia" with a multiplier of 3 pay 5 * 3 * 10 = 150 diamonds.
    return {prize.name, prize.currency, multiplier, prize.BaseAmount(bestStage) * multiplier * pulls};
}

void DrawEquipment(Call& call)
{
    SaveLists(call);
    if (call.Text("type") == "rand")
        DrawForDiamonds(call);
    else if (call.Text("type") == "adrand")
        DrawForAdvertisement(call);
    else
        throw Refusal::Invalid();
}

void DrawOrora(Call& call)
{
    int& drawsMade = call.player.user.drawOrora;
    Sell(call, OfferFor(call, "orora"), drawsMade, [&] { return RollOrora(drawsMade, call.random); });
}

void PullSlotMachine(Call& call)
{
    const int pulls = call.Count("count");
    if (call.Text("type") != "ven" || std::ranges::count(Pulls, pulls) == 0)
        throw Refusal::Invalid();
    // The purse from the request is taken over first, so that the price in keys and then the prize
    // are reckoned on top of it. No goods are owed here, only the price is given.
    AcceptPurse(call.player, call.Purse("money"));
    Owe(call.player, {}, "roul_key", pulls);

    const TableData::StageInfo& stage = BestStageOf(call);
    const SlotPrize prize = RollSlotMachine(stage, pulls, call.random);
    DBData::Goods& money = call.player.money;
    Currency::Of(prize.currency)->Add(money, prize.amount);
    call.Say(DBData::VendingMachineInfo{
        .formula = {prize.name, prize.multiplier, prize.amount, std::to_string(stage.stageNo)},
        .gold = fmt::format("{:.0f}", money.gold),
        .dia = fmt::format("{:.0f}", money.diamond),
        .ma = std::to_string(money.majang),
        .roulette = std::to_string(money.roulette)});
}

void DrawRaidItems(Call& call)
{
    using Reward = TableData::MultiRaidrewardInfo;
    const Tables& tables = call.data.ClientTables();
    const auto* level = tables.multiRaidInfoData.GetMultiRaidInfo(call.Count("level"));
    if (!level)
        throw Refusal::Invalid();
    // Both numbers come from the client, so they only count up to what the level can yield. With a
    // reward of 2, a clear reward of 1 and a contribution reward of 1, six waves count as four and
    // allow 2 + 1 * 4 + 1 = 7 items; asking for ten gives seven, asking for five gives five.
    const int waves = std::min(call.Count("raidwave"), MostRewardedWaves);
    const int count =
        std::min(call.Count("count"), level->reward + level->clearReward * waves + level->contributionReward);
    // Every mode other than "single" gets the common drop rate.
    const auto weight = call.Text("mode") == "single" ? &Reward::dropRateSingle : &Reward::dropRate;

    const auto rewards = tables.multiRaidrewardInfoData.Where(&Reward::raidLevel, level->index);
    std::vector<std::string> items(count);
    for (std::string& item : items)
        item = std::to_string(Pick(call.random, rewards, weight).index);
    // Nothing is noted in the player. That a raid is not rolled twice rests on `HandleOnce`, which
    // knows the request by its "raidid".
    call.Say(DBData::RaidItem{.items = items, .level = std::to_string(level->index), .count = count});
}

} // namespace backend
