/*
 * Fills and drains the bars of a boss fight. Opening it starts the trail behind the HP, while the
 * clock rests until StartAdventTimer runs a routine that spends each physics step through
 * PassAdventTime. Changes of the time meet in SetCurrentAdventTimer, so the share that can be read
 * and the gauge on screen agree.
 */
#include "game/hud/boss_bar.h"

#include "engine/app/world.h"
#include "engine/scene/template.h"
#include "game/data/tables/combat_tables.h"
#include "game/flow/mode_spec.h"
#include "game/hud/main_menu.h"
#include "game/hud/side_menu.h"
#include "game/hud/stage_name.h"
#include "game/hud/ui_control_manager.h"
#include "game/ui/goods_icons.h"

namespace game {
namespace {

constexpr float AdventDelay = 2;
constexpr float SlowShare = 0.1f;
constexpr float TrailSeconds = 0.35f;

void ShowMenus(bool isShown)
{
    Hud<MainMenu>().SetShown(isShown);
    Hud<StageName>().SetShown(isShown);
}

} // namespace

COMPONENT(BossBar);

SpriteName PortraitOf(const TableData::MonsterInfo& monster)
{
    return {"AtlasThumnail2", monster.thumbnail};
}

void BossBar::Open(const BossBarLook& look)
{
    StopBossAdventTimer();
    SetCurrentAdventTimer(1);
    bossHpGauge->SetValue(1);
    // The HP and the time are filled first, since the trail's loop ends once either is at zero.
    trail.Restart(BossHpbarSubGauge());

    bossNameText->SetText(look.name);
    bossHpAvatarPanel.SetActive(!look.portrait.name.empty());
    LoadImage(*bossHpBarAvatar, look.portrait);
    bossHpBarAvatar.Owner().scale.x = look.mirrorsPortrait ? -1 : 1;
    hpRow.SetActive(look.showsHp);
    bossAdventTimer.SetActive(look.showsTime);
    bossHpPanel.SetActive(true);
    Hud<SideMenu>().EndSideView(true);
    ShowMenus(false);
}

void BossBar::CloseBossBar()
{
    AllDispose();
    ShowMenus(CurrentHud().menus);
}

void BossBar::AllDispose()
{
    StopBossAdventTimer();
    trail.Stop();
    bossHpPanel.SetActive(false);
}

Routine BossBar::BossHpbarSubGauge()
{
    for (float share = 1; bossHpGauge->Value() > 0 && currentAdventTimer > 0;) {
        // Each step closes the same part of the gap, so the trail starts fast and slows down as it
        // nears the HP.
        share = std::lerp(share, bossHpGauge->Value(), PhysicsStep / TrailSeconds);
        bossHpSubGauge->SetValue(share);
        co_await NextPhysicsStep();
    }
    bossHpSubGauge->SetValue(0);
}

void BossBar::StartAdventTimer(TimeLimit limit, RoutineOwner& owner, std::function<void()> onTimeOut)
{
    timeLimit = limit;
    adventTime.Restart(AdventTimer(std::move(onTimeOut)), {{&owner, Step::Physics}});
}

Routine BossBar::AdventTimer(std::function<void()> onTimeOut)
{
    restSeconds = AdventDelay;
    do {
        co_await NextPhysicsStep();
        PassAdventTime(PhysicsStep);
    } while (restSeconds > 0 || currentAdventTimer > 0);
    onTimeOut();
}

void BossBar::PassAdventTime(float seconds)
{
    if (restSeconds > 0) {
        restSeconds -= seconds;
        if (restSeconds > 0)
            return;
        // Refills what was taken off during the rest. What the step had left over is then spent on
        // the clock.
        SetCurrentAdventTimer(1);
        seconds = -restSeconds;
    }
    const float slowShare = timeLimit.isLinear ? 0 : SlowShare;
    // Splits the step where the slow tenth begins. With a limit of 60 seconds, a share of 0.105
    // and a step of 0.5, 0.3 seconds count in full and the other 0.2 count as 0.1.
    const float atFullSpeed = std::clamp((currentAdventTimer - slowShare) * timeLimit.seconds, 0.0f, seconds);
    MinusAdventTimer(atFullSpeed + (seconds - atFullSpeed) / 2);
}

void BossBar::SetCurrentAdventTimer(float share)
{
    currentAdventTimer = share;
    bossAdventTimer->SetValue(share);
}

void BossBar::MinusAdventTimer(float seconds)
{
    // A limit of zero takes nothing off, which also avoids dividing by it.
    if (timeLimit.seconds > 0)
        SetCurrentAdventTimer(currentAdventTimer - seconds / timeLimit.seconds);
}

} // namespace game
