/*
 * Turns one button into several offers and hands each press on as an event. Show sets the offer
 * and the views that go with it; OnPressed reads the offer to choose the event, and a withdrawal
 * is asked about first. ShowSummon starts no countdown: that takes AutoBossCountStart, called from
 * outside or by the toggle. Cool time, countdown and question run in groups of their own, so each
 * can be stopped alone.
 */
#include "game/hud/boss_button.h"

#include "engine/scene/template.h"
#include "engine/scene/tween.h"
#include "game/core/audio_manager.h"
#include "game/hud/boss_bar.h"
#include "game/hud/hud_messages.h"
#include "game/ui/ask.h"
#include "game/ui/goods_icons.h"

namespace game {
namespace {

constexpr double PressPause = 1;
/// After the start and the end of a fight.
constexpr double BossCoolTime = 0.9;
constexpr int AutoBossSeconds = 5;

} // namespace

COMPONENT(BossButton);

void BossButton::OnCreated()
{
    bossSpawnBtn->OnBusyClick(*this, PressPause, [this] { OnPressed(); });
    autoBoss->onChanged.Listen(*this, [this](bool) { AutoBossCountStart(); });
    Subscribe(*this, HudEvent::AutoBossOff, [this] { ExitAutoBoss(); });
}

void BossButton::AllDispose()
{
    // This hides the toggle but does not switch it off, so the player's choice is not reset here.
    Show(Offer::Nothing, {});
    SetInteractable(true);
    countdown.Stop();
    coolTime.Stop();
    question.Stop();
}

void BossButton::Show(Offer newOffer, Text caption)
{
    offer = newOffer;
    bossSpawnBtn.SetActive(offer != Offer::Nothing);
    bossSpawnBtnText->SetText(std::move(caption));
    bossSpawnBtnEffect.SetActive(offer == Offer::Summon);
    bossSpawnBtnLock.SetActive(offer != Offer::Summon);
    bossSpawnBtnAvatar.SetActive(offer != Offer::Withdrawal);
    autoBoss.SetActive(offer == Offer::Summon || offer == Offer::GiveUp);
}

void BossButton::ShowSummon(const TableData::MonsterInfo* boss)
{
    if (boss)
        LoadImage(*bossSpawnBtnAvatar, PortraitOf(*boss));
    // Must come before Show overwrites the offer: only the way back from a fight starts the cool
    // time, not the first offer of a scene.
    if (offer == Offer::GiveUp)
        coolTime.Restart(BossCoolTimeRoutine());
    if (offer != Offer::Summon)
        Show(Offer::Summon, offer == Offer::GiveUp ? Tr("보스 소환") : Tr("보스소환"));
}

void BossButton::ShowGiveUp()
{
    Show(Offer::GiveUp, Tr("포기 하기"));
    countdown.Stop();
    coolTime.Restart(BossCoolTimeRoutine());
}

void BossButton::ShowWithdrawal(Text asked)
{
    withdrawalQuestion = std::move(asked);
    Show(Offer::Withdrawal, Tr("포기 하기"));
    ExitAutoBoss();
}

void BossButton::OnPressed()
{
    if (coolTime.IsRunning())
        return;
    // A summons leaves before the click sound, which the other offers play.
    if (offer == Offer::Summon)
        return onSummon();

    PlaySound(Sfx::Click);
    if (offer == Offer::GiveUp)
        onGiveUp();
    else
        question.StartUnlessRunning(AskToWithdraw());
}

Routine BossButton::AskToWithdraw()
{
    const SystemMessage message{.text = withdrawalQuestion, .type = SystemMessageType::OKCANCEL};
    if (co_await Ask(message, true))
        onWithdraw();
}

Routine BossButton::BossCoolTimeRoutine()
{
    // The guard empties the gauge when the routine's frame goes, whether or not the animation has
    // finished.
    const ScopeGuard over([this] { bossCoolTime->SetValue(0); });
    co_await Animate(BossCoolTime, Ease::Linear, [this](float share) { bossCoolTime->SetValue(1 - share); });
}

void BossButton::AutoBossCountStart()
{
    countdown.Stop();
    if (autoBoss->IsOn() && offer == Offer::Summon)
        countdown.Restart(AutoBossCount());
}

Routine BossButton::AutoBossCount()
{
    const ScopeGuard over([this] { autoBossCountText->SetText(Tr("자동소환")); });
    // Shows 5, 4, 3, 2 and 1 for a second each, so the summons comes 5 seconds after the start.
    for (int left = AutoBossSeconds; left > 0; --left) {
        autoBossCountText->SetText(Tr("자동소환 (") + Raw(fmt::format("{})", left)));
        co_await Seconds(1);
    }
    onSummon();
}

void BossButton::ExitAutoBoss()
{
    // Nobody is notified, so the toggle's listener does not run and the countdown has to be
    // stopped here.
    autoBoss->SetOn(false, Notify::Nobody);
    countdown.Stop();
}

} // namespace game
