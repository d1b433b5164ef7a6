#pragma once

#include "engine/widget/label.h"
#include "game/hud/hud_panel.h"
#include "game/raid/contribution_list.h"

namespace game {

/// The HUD in the raid's scene: the wave, and each member's share of the damage, which it watches by itself. Also the
/// notice of who is being waited for, which shows in the waiting room too.
class RaidPanel : public HudPanel {
public:
    void ShowOnlineRaidStagePanel();
    void OnlineRaidWaveNumber(int number);

    /// Without names the notice is hidden.
    void ShowAbsent(const std::vector<std::string>& nickNames);
    void SetPauseCount(int seconds);

    void AllDispose() override;

    VIEWS(onlineRaidStageObj, waveStateText, contributions, onlineRaidPausePanel, pauseCount, pauseMessage)

private:
    Routine WatchContributions();

    View<> onlineRaidStageObj;
    View<Label> waveStateText;
    View<OnlineRaidContributionAdapter> contributions;
    View<> onlineRaidPausePanel;
    View<Label> pauseCount;
    View<Label> pauseMessage;

    RoutineGroup watching{this, Step::Slow};
};

} // namespace game
