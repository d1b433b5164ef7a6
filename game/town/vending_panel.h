#pragma once

#include "engine/scene/view.h"
#include "engine/widget/button.h"
#include "engine/widget/graphic.h"
#include "game/game.h"

namespace game {

/// The HUD's buttons for the vending machine that the player stands at: it turns inhibitor pieces into a currency.
/// A draw goes on to its message even if he walks away.
class VendingPanel : public Component {
public:
    void SetDraws(int count);

    VIEWS(drawBtn, slotHelpBtn, slotGauge)

private:
    void OnCreated() override;
    void OnActivated() override;
    void OnDeactivated() override;
    void LateTick() override;

    void GetLoadVendingMachine();
    Routine Draw(int count);
    Routine EmptyGaugeLater();

    View<Button> drawBtn;
    View<Button> slotHelpBtn;
    View<Gauge> slotGauge;

    int draws = 1;
    RoutineGroup drawing{this};
    RoutineGroup emptying{this};
};

} // namespace game
