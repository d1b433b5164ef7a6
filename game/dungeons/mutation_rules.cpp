/*
 * Works out what a mutation score is worth and changes the player's goods accordingly; it saves
 * and shows nothing. A score is matched to a row, the row becomes a MutationReward, and
 * PayMutation turns that into goods and returns a receipt of what the caller must save. Inhibitor
 * works directly on the player it refers to. Neither PayMutation nor Inhibitor::Upgrade checks
 * whether the player can pay, so callers have to ask first.
 */
#include "game/dungeons/mutation_rules.h"

#include "game/core/rand_util.h"
#include "game/dungeons/dungeon_records.h"

namespace game {
namespace {

constexpr double ExtraBarGrowth = 1.5;
// The first letter of a gear code, each as likely as the others.
constexpr std::string_view GearKinds = "wdh";

} // namespace

GradeLadder::GradeLadder(int level, const Tables& tables, std::span<const DBData::DayTier> dayTiers)
{
    if (level == 1) {
        for (const TableData::RaidInfo& row : tables.raidInfoData)
            grades.push_back({row.tier, row.tierValue});
        return;
    }
    // The size before the push is this row's index, so row 0 takes the server's tier 0: both lists
    // must be in the same order. A row past the server's list gets HUGE_VAL, which no finite score
    // reaches.
    for (const TableData::RaidInfo2& row : tables.raidInfo2Data)
        grades.push_back({row.tier, grades.size() < dayTiers.size() ? dayTiers[grades.size()].max : HUGE_VAL});
}

std::string_view GradeLadder::TierOf(double score) const
{
    // The first grade at or below the score wins, which needs the highest first. With 300, 200 and
    // 100, a score of 250 gets the second; 50 falls through to the last.
    for (const MutationGradeData& grade : grades)
        if (grade.tierValue <= score || &grade == &grades.back())
            return grade.tier;
    return {};
}

double MutationBarHp(std::span<const TableData::RaidLevel* const> levels, size_t bar)
{
    // There must be at least one level, or the subtraction wraps round. With three levels and a
    // last value of 100, bar 4 uses row 2 and has 100 * 1.5^2 = 225; within the table the exponent
    // is 0.
    const size_t row = std::min(bar, levels.size() - 1);
    return levels[row]->value * std::pow(ExtraBarGrowth, bar - row);
}

std::vector<std::pair<std::string_view, int64_t>> MutationReward::Currencies() const
{
    std::vector<std::pair<std::string_view, int64_t>> amounts = {{"soul_stone", souls},
                                                                 {"awaken_coin", awakenCoins},
                                                                 {"roul_key", pieces},
                                                                 {"honor_coin", honorCoins},
                                                                 {"honor2_coin", honor2Coins}};
    std::erase_if(amounts, [](const auto& amount) { return amount.second <= 0; });
    return amounts;
}

MutationReward RollGradeReward(const TableData::RaidInfo& grade, int runs, const PlayerData& player,
                               const Tables& tables, GameRandom& random)
{
    // Both ends can come up; the 1 is added because the end of Range is left out.
    const auto between = [&](int least, int most) { return random.Range(least, most + 1); };
    MutationReward reward;
    // Once a run has been lucky, so are the later ones of the same sweep.
    bool paysPieces = false;
    for (int run = 0; run < runs; ++run) {
        // The roll is made for each run, even after a lucky one. A rate of 30 succeeds on 1 to 30,
        // which is 30 in 100.
        paysPieces |= between(1, 100) <= grade.rouletteRate;
        for (int draw = 0; draw < grade.rewardCount; ++draw) {
            reward.souls += between(grade.soulMin, grade.soulMax);
            if (paysPieces)
                reward.pieces += between(grade.rouletteMin, grade.rouletteMax);
            const char kind = GearKinds[between(0, GearKinds.size() - 1)];
            const std::string code = fmt::format("{}_item{}", kind, between(grade.itemGradeMin, grade.itemGradeMax));
            const auto same = std::ranges::find(reward.gear, code, &MutationReward::Gear::code);
            // A new code starts at 0 and is raised to 1 here; one drawn before has its count
            // raised, so it still fills one entry.
            ++(same == reward.gear.end() ? reward.gear.emplace_back(code) : *same).count;
        }
    }
    // The factor is applied once to the whole sum, so that rounding does not add up over the
    // draws: 105 souls at 1.1 make 115.5, paid as 116.
    reward.souls = std::llround(reward.souls * ArtifactFactor(player, tables, "AddDropBoss"));
    return reward;
}

MutationReward TierReward(const TableData::RaidInfo2& tier, bool isSeason)
{
    return {.pieces = tier.rouletteGoods,
            .awakenCoins = tier.awaken_coin,
            .honorCoins = isSeason ? tier.honor_coin : 0,
            .honor2Coins = isSeason ? tier.honor2_coin : 0};
}

const TableData::RaidInfo2* TierOfScore(double score, const Tables& tables, std::span<const DBData::DayTier> dayTiers)
{
    // Needs the server's tiers from the highest down, as the first match is taken and the last one
    // takes every lower score.
    for (const DBData::DayTier& tier : dayTiers)
        if (tier.max <= score || &tier == &dayTiers.back())
            return tables.raidInfo2Data.GetRaidTier(tier.code);
    return nullptr;
}

GoodsReceipt PayMutation(PlayerData& player, const Tables& tables, const MutationReward& reward, int level, int runs)
{
    std::vector<GameData::GoodsItem> lines;
    for (const auto& [currency, amount] : reward.Currencies())
        lines.push_back(GameUtil::RewardLine(currency, "", amount));
    for (const MutationReward::Gear& gear : reward.gear)
        lines.push_back(GameUtil::RewardLine("equip", gear.code, gear.count));
    GoodsReceipt receipt = GameUtil::ReceiveGoodsItems(player, tables, lines);

    SpendKeys(player, runs, receipt);
    if (level == 2) {
        GameData::DailyResetDungeon& entries = DailyRecord(player, SecondMutationCode);
        // One entry for each call, whatever `runs` is, and not below 0.
        entries.playCount = std::max(entries.playCount - 1, 0);
        receipt.lists.insert(Upload::DailyDungeon);
    }
    return receipt;
}

int SecondMutationEntries(const PlayerData& player)
{
    const GameData::DailyResetDungeon* entries = player.dailyDungeonList.Find(SecondMutationCode);
    return entries ? entries->playCount : 0;
}

int Inhibitor::Level() const
{
    return player.inhibitors.empty() ? 0 : player.inhibitors[0].lv;
}

bool Inhibitor::IsMaxLevel() const
{
    // An empty table counts as the top level, so Refusal stops there and no upgrade is offered
    // without a row.
    return !tables.inhibitorInfos.Last() || Level() >= tables.inhibitorInfos.Last()->level;
}

const TableData::InhibitorInfo& Inhibitor::Row() const
{
    static const TableData::InhibitorInfo none;
    // Level 0 reads row 1. A level without a row falls back to the last one, and an empty table to
    // a static blank, so the reference returned stays valid.
    const TableData::InhibitorInfo* row = tables.inhibitorInfos.Find(std::max(Level(), 1));
    row = row ? row : tables.inhibitorInfos.Last();
    return row ? *row : none;
}

std::string_view Inhibitor::Refusal() const
{
    if (IsMaxLevel())
        return "차원 억제기 레벨이 최대치에 도달하였습니다.";
    return player.goods.roulette < Row().cost ? "보유 억제기 조각이 부족합니다." : "";
}

void Inhibitor::Upgrade() const
{
    // The cost is taken before the level rises, because Row depends on the level: going from 3 to
    // 4 costs what row 3 says.
    player.goods.roulette -= Row().cost;
    if (player.inhibitors.empty())
        player.inhibitors.Add({});
    ++player.inhibitors[0].lv;
}

} // namespace game
