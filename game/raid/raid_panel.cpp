/*
 * Fills the raid's part of the HUD. ShowOnlineRaidStagePanel opens it at wave 1 and starts a
 * routine that reads the avatars' damage again and again and gives the list each member's
 * percentage, until AllDispose stops it. The wave number and the waiting notice come from callers.
 */
#include "game/raid/raid_panel.h"

#include "engine/scene/template.h"
#include "game/raid/raid_standings.h"

#include <fmt/ranges.h>

namespace game {
namespace {

/// Hits come by the hundred in a second, and nobody reads numbers that fast.
constexpr double RefreshSeconds = 0.1;

} // namespace

COMPONENT(RaidPanel);

void RaidPanel::ShowOnlineRaidStagePanel()
{
    OnlineRaidWaveNumber(1);
    onlineRaidStageObj.SetActive(true);
    watching.Restart(WatchContributions());
}

void RaidPanel::AllDispose()
{
    watching.Stop();
    onlineRaidStageObj.SetActive(false);
}

void RaidPanel::OnlineRaidWaveNumber(int number)
{
    waveStateText->SetText(Tr("{0} 웨이브", number));
}

Routine RaidPanel::WatchContributions()
{
    // The wait stands in the loop's third clause, so the list is filled once at the start and not
    // a tenth of a second later.
    for (;; co_await Seconds(RefreshSeconds)) {
        const std::vector<RaidShare> shares = RaidShares();
        std::vector<OnlineRaidContributionData> contributionData;
        for (const RaidShare& share : shares)
            contributionData.push_back({share.nickName, ContributionOf(share, shares)});
        contributions->SetListItemTotalCount(contributionData);
    }
}

void RaidPanel::ShowAbsent(const std::vector<std::string>& nickNames)
{
    onlineRaidPausePanel.SetActive(!nickNames.empty());
    pauseMessage->SetText(
        Tr("<color=#ff0000>{0}</color>님을 기다리고있습니다.\r\n인터넷 환경 혹은 게임 이탈등으로 게임이 지연됩니다",
           fmt::to_string(fmt::join(nickNames, ", "))));
}

void RaidPanel::SetPauseCount(int seconds)
{
    pauseCount->SetText(Raw(std::to_string(seconds)));
}

} // namespace game
