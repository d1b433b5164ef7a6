#pragma once

#include "engine/scene/view.h"
#include "engine/widget/graphic.h"
#include "game/game.h"

namespace game {

/// The HP bar over a monster's head, which is of one size on the screen, whatever the zoom. A hit shows it; it hides
/// when it is empty or has left the screen.
class FollowHpBarControlPanel : public Component {
public:
    /// A row's offset counts twice, for the panel and for the bar on it: it is half the way from the monster's feet.
    void SetElementPosition(Vec2 offset) { Owner().position = offset * 2; }
    /// Nothing under the sleep screen.
    void Show(double share);
    void Hide() { Owner().SetActive(false); }

    VIEWS(hpGauge)

private:
    void LateTick() override;
    void KeepSize();

    View<Gauge> hpGauge;
};

} // namespace game
