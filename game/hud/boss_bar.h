#pragma once

#include "engine/app/event.h"
#include "engine/widget/image.h"
#include "engine/widget/label.h"
#include "game/hud/hud_panel.h"

namespace game {

namespace TableData {
struct MonsterInfo;
}

SpriteName PortraitOf(const TableData::MonsterInfo& monster);

struct BossBarLook {
    Text name;
    SpriteName portrait;         ///< None if empty.
    bool mirrorsPortrait = true; ///< Monsters are drawn looking left, and the gauge is to their right.
    bool showsHp = true;
    bool showsTime = true;
};

struct TimeLimit {
    float seconds = 0;
    bool isLinear = false; ///< Else the last tenth of the gauge lasts twice as long.
};

/// The top of the HUD during a boss fight or a dungeon run: a name, an HP gauge with a trail, and the fight's clock.
/// It only shows and counts. What an empty gauge means is up to the arena, which is told once when the time is over.
class BossBar : public HudPanel {
public:
    /// With all its gauges full and its clock at rest. The menus and the stage's name make way for it.
    void Open(const BossBarLook& look);
    /// Stops the clock, and brings back what the scene usually shows.
    void CloseBossBar();
    void SetBossGaugeUpdate(double amount) { bossHpGauge->SetValue(amount); }

    /// In place of a clock that runs. It stays full for a moment before it drains, and ends with `owner`.
    void StartAdventTimer(TimeLimit limit, RoutineOwner& owner, std::function<void()> onTimeOut);
    void StopBossAdventTimer() { adventTime.Stop(); }
    /// The share of the time that is left.
    float CurrentAdventTimer() const { return currentAdventTimer; }
    void SetCurrentAdventTimer(float share);
    void MinusAdventTimer(float seconds);
    /// Time that has passed. Unlike what is taken off, it passes more slowly in the end.
    void PassAdventTime(float seconds);

    void Setup(bool) override { AllDispose(); }
    void AllDispose() override;

    VIEWS(bossHpPanel, bossNameText, bossHpAvatarPanel, bossHpBarAvatar, hpRow, bossHpGauge, bossHpSubGauge,
          bossAdventTimer)

private:
    Routine AdventTimer(std::function<void()> onTimeOut);
    Routine BossHpbarSubGauge();

    View<> bossHpPanel;
    View<Label> bossNameText;
    View<> bossHpAvatarPanel;
    View<Image> bossHpBarAvatar;
    View<> hpRow;
    View<Gauge> bossHpGauge;
    View<Gauge> bossHpSubGauge;
    View<Gauge> bossAdventTimer;

    TimeLimit timeLimit;
    float restSeconds = 0; ///< Until the clock drains.
    float currentAdventTimer = 1;
    RoutineGroup adventTime;
    RoutineGroup trail{this, Step::Physics};
};

} // namespace game
