#pragma once

#include "engine/widget/button.h"
#include "game/hud/hud_panel.h"

namespace game {

/// The top of the HUD while no boss is out: where the player is, and on a stage his record of kills a minute there.
class StageName : public HudPanel {
public:
    /// Without a record, as in the town. A long name then has that line too.
    void SetPlace(Text name);
    /// Shows the record of this stage, as it is now.
    void SetOfflineKillInfo(int64_t stageNo);
    void SetShown(bool isShown) { lines.SetActive(isShown); }

    void Setup(bool isRetry) override;

    VIEWS(lines, shade, stageNameTxt, stageKillTxt, killInfoBtn)

private:
    void OnCreated() override;
    void ShowRecordLine(bool isShown);

    View<> lines;
    View<Rect> shade;
    View<Label> stageNameTxt;
    View<Label> stageKillTxt;
    View<Button> killInfoBtn; ///< The line of the record.
};

} // namespace game
