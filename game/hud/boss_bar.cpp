#include "game/hud/boss_bar.h"

#include "engine/app/world.h"
#include "engine/scene/template.h"
#include "game/data/tables/combat_tables.h"
#include "game/ui/goods_icons.h"

namespace game {
namespace {

constexpr double AdventDelay = 2;
constexpr float SlowShare = 0.1f;
constexpr float TrailSeconds = 0.35f;

} // namespace

COMPONENT(BossBar);

SpriteName PortraitOf(const TableData::MonsterInfo& monster)
{
    return {"AtlasThumnail2", monster.thumbnail};
}

BossBar& BossBar::Get()
{
    if (!Service<Ref<BossBar>>())
        Instantiate("HudBossBar").SetActive(false);
    return *Service<Ref<BossBar>>();
}

void BossBar::OnCreated()
{
    Service<Ref<BossBar>>() = *this;
}

void BossBar::Open(const BossBarLook& look)
{
    StopBossAdventTimer();
    SetCurrentAdventTimer(1);
    bossHpGauge->SetValue(1);
    trail.Restart(BossHpbarSubGauge());

    bossNameText->SetText(look.name);
    bossHpAvatarPanel.SetActive(!look.portrait.name.empty());
    LoadImage(*bossHpBarAvatar, look.portrait);
    hpRow.SetActive(look.showsHp);
    bossAdventTimer.SetActive(look.showsTime);
    bossHpPanel.SetActive(true);
}

void BossBar::CloseBossBar()
{
    StopBossAdventTimer();
    trail.Stop();
    bossHpPanel.SetActive(false);
}

Routine BossBar::BossHpbarSubGauge()
{
    for (float share = 1; bossHpGauge->Value() > 0 && currentAdventTimer > 0;) {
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
    co_await Seconds(AdventDelay);
    for (SetCurrentAdventTimer(1); currentAdventTimer > 0;) {
        co_await NextPhysicsStep();
        const bool isSlow = !timeLimit.isLinear && currentAdventTimer <= SlowShare;
        MinusAdventTimer(isSlow ? PhysicsStep / 2 : PhysicsStep);
    }
    onTimeOut();
}

void BossBar::SetCurrentAdventTimer(float share)
{
    currentAdventTimer = share;
    bossAdventTimer->SetValue(share);
}

void BossBar::MinusAdventTimer(float seconds)
{
    if (timeLimit.seconds > 0)
        SetCurrentAdventTimer(currentAdventTimer - seconds / timeLimit.seconds);
}

} // namespace game
