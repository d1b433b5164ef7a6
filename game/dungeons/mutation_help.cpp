/*
 * Puts together the help text for the mutation bosses and opens it as a tooltip. General rules
 * come first, followed by one line of pay for each tier if there are tiers.
 */
#include "game/dungeons/mutation_help.h"

#include "game/core/amount_text.h"
#include "game/data/tables/table_manager.h"
#include "game/ui/ui_manager.h"

namespace game {

void ShowMutationHelp(std::span<const DBData::DayTier> tiers)
{
    const Text newLine = Raw("\n");
    Text help = Tr("- 10회 소탕 중 억제기 조각이 한 번 나오면 끝까지 나옵니다.") + newLine + newLine +
                Tr("[푸른 도깨비 보상 기준]") + newLine + Tr("- 티어에 따라 보상 수량에 차이가 있습니다.") + newLine +
                Tr("- 소탕 시 나의 최고 점수에 따른 티어 기준으로 보상이 지급됩니다.") + newLine +
                Tr("- 플레이 시 플레이 점수에 따른 티어 기준으로 보상이 지급됩니다.");
    if (!tiers.empty())
        help += newLine + newLine + Tr("[티어 별 보상]");
    const auto& rewards = TableManager::Instance()->raidInfo2Data.Rows();
    // Tiers and reward rows are paired by position without a check, so the caller must not pass
    // more tiers than the table has rows.
    for (size_t place = 0; place < tiers.size(); ++place)
        help += newLine + Tr("- {0}({1}): 각성석 {2}개, 억제기 조각 {3}개", Tr(tiers[place].tier),
                             Tr("{0} 이상", GameUtil::GetDamageFormat(tiers[place].max)), rewards[place].awaken_coin,
                             rewards[place].rouletteGoods);
    UIManager::Instance()->ShowTooltip(Tr("돌연변이"), help, {}, true);
}

} // namespace game
