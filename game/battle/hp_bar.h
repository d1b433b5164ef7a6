#pragma once

#include "engine/scene/view.h"
#include "engine/widget/graphic.h"
#include "game/game.h"

namespace game {

/// A canvas in the world with any widget on it, which follows the fighter that carries it and is of one size on the
/// screen, whatever the zoom. It hides when it has left the screen, until it is shown again.
class HudScreenSpacePanel : public Component {
public:
    /// A row's offset counts twice, for the panel and for the widget on it: it is half the way from the fighter's feet.
    void SetElementPosition(Vec2 offset) { Owner().position = offset * 2; }
    /// Nothing under the sleep screen.
    void Show();
    void Hide() { Owner().SetActive(false); }

private:
    void OnCreated() override { element = Owner().Find<Rect>(); }
    void LateTick() override;
    void KeepSize();

    View<Rect> element;
};

/// The HP bar over a monster's head. A hit shows it; it also hides when it is empty.
class FollowHpBarControlPanel : public HudScreenSpacePanel {
public:
    void Show(double share);

    VIEWS(hpGauge)

private:
    View<Gauge> hpGauge;
};

} // namespace game
