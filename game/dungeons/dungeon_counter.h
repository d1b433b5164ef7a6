#pragma once

#include "engine/widget/label.h"
#include "game/hud/hud_panel.h"

namespace game {

/// What a run has counted so far, under the boss bar. Each line shows once it is written, until the run is set up anew.
class DungeonCounter : public HudPanel {
public:
    void SetDungeonHUDText(Text text);
    /// Large, and unless `init` with a pulse.
    void SetScore(double score, bool init);

    void Setup(bool) override { AllDispose(); }
    void AllDispose() override;

    VIEWS(dungeonCountTxt, scoreTxt)

private:
    View<Label> dungeonCountTxt;
    View<Label> scoreTxt;
};

} // namespace game
