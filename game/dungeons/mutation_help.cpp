#include "game/dungeons/mutation_help.h"

#include "game/data/tables/table_manager.h"
#include "game/ui/ui_manager.h"

namespace game {
namespace {

struct TierRanks {
    std::string_view name;
    int firstRank;
};

/// In the order of the table of their rewards. The help has its own list, as it must be whole without the server's.
constexpr TierRanks Tiers[] = {
    {"챌린저1", 1},        {"챌린저2", 6},    {"챌린저3", 11},    {"그랜드마스터1", 16}, {"그랜드마스터2", 26},
    {"그랜드마스터3", 36}, {"마스터1", 46},   {"마스터2", 61},    {"마스터3", 81},       {"다이아1", 101},
    {"다이아2", 131},      {"다이아3", 161},  {"플래티넘1", 191}, {"플래티넘2", 231},    {"플래티넘3", 271},
    {"골드1", 311},        {"골드2", 361},    {"골드3", 421},     {"실버1", 481},        {"실버2", 561},
    {"실버3", 641},        {"브론즈1", 721},  {"브론즈2", 821},   {"브론즈3", 921},      {"아이언1", 1021},
    {"아이언2", 1521},     {"아이언3", 2021},
};

Text RanksOf(size_t place)
{
    const int first = Tiers[place].firstRank;
    return place + 1 < std::size(Tiers) ? Tr("{0:n0}~{1:n0}위", first, Tiers[place + 1].firstRank - 1)
                                        : Tr("{0:n0}위~", first);
}

} // namespace

void ShowMutationHelp()
{
    const Text newLine = Raw("\n");
    Text help = Tr("[푸른 도깨비 보상 기준]") + newLine + Tr("- 티어에 따라 보상 수량에 차이가 있습니다.") + newLine +
                Tr("- 소탕 시 나의 최고 점수에 따른 티어 기준으로 보상이 지급됩니다.") + newLine +
                Tr("- 플레이 시 플레이 점수에 따른 티어 기준으로 보상이 지급됩니다.") + newLine + newLine +
                Tr("[티어 별 보상]");
    const auto& rewards = TableManager::Instance()->raidInfo2Data.Rows();
    for (size_t place = 0; place < std::min(std::size(Tiers), rewards.size()); ++place)
        help += newLine + Tr("- {0}({1}): 각성석 {2}개, 억제기 조각 {3}개", Tr(Tiers[place].name), RanksOf(place),
                             rewards[place].awaken_coin, rewards[place].rouletteGoods);
    UIManager::Instance()->ShowTooltip(Tr("돌연변이"), help, {}, true);
}

} // namespace game
