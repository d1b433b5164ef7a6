/*
 * Turns presses of the attack button, the skill slots and AUTO into orders for the local fighter.
 * A held button runs a routine that repeats its order, and the times of the next attack and the
 * next tries lie in fields, so they outlast a release. The play mode is followed by a routine of
 * its own that waits for a fighter. Covering the panel stops what is held.
 */
#include "game/battle/fight_controls.h"

#include "engine/scene/template.h"
#include "game/battle/fighter.h"
#include "game/battle/play_mode.h"
#include "game/core/audio_manager.h"
#include "game/flow/mode_spec.h"
#include "game/hud/log_manager.h"

namespace game {
namespace {

constexpr char AttackKey = ' ';
constexpr char FirstSlotKey = '1';
constexpr char AutoKey = 'q';

/// The least time between two tries of a held slot, and how often it looks whether that is over.
constexpr double LongTouchTerm = 0.3;
// With a look every 0.1 seconds, a held slot is tried again about 0.3 to 0.4 seconds after the
// last try.
constexpr double LongTouchPause = 0.1;

constexpr std::string_view PlayModeCall = "GetPlayModeStatus";

// Asks for the hero and the seal at every try, as either can change while the button is held.
void TrySlot(int number)
{
    if (Fighter* hero = Fighter::Local(); hero && !hero->skillBook.IsSealed(number))
        hero->StartLongTouchAutomaticActiveSkill(number);
}

} // namespace

COMPONENT(FightControls);

void FightControls::OnCreated()
{
    attack->SetKey(AttackKey);
    attack->onPress.Listen(*this, [this] { attacking.Restart(LongTouchIntervalAttackProc()); });
    // While the first blow is still owed, the routine is left running; it strikes, finds the
    // button released and ends by itself.
    attack->onRelease.Listen(*this, [this] {
        if (!owesBlow)
            attacking.Stop();
    });

    for (int number = 1; number <= SkillSlotCount; ++number) {
        HeldButton& button = *slot[number - 1];
        button.SetKey(static_cast<char>(FirstSlotKey + number - 1));
        button.onPress.Listen(*this, [this, number] { PressSlot(number); });
        button.onRelease.Listen(*this, [this, number] { ReleaseSlot(number); });
    }

    // This button listens for its key alone. Clicks come through the toggle's own event, and both
    // ways end in the same call.
    HeldButton& autoKey = autoButton.Owner().GetOrAdd<HeldButton>();
    autoKey.SetKey(AutoKey);
    autoKey.onKeyPress.Listen(*this, [this] { OnClickChangePlayMode(); });
    autoButton->onChanged.Listen(*this, [this](bool) { OnClickChangePlayMode(); });
}

void FightControls::Setup(bool)
{
    AllDispose();
    const HudSpec& hud = CurrentHud();
    // Comes before the toggle is set, which shows the mode as it is then.
    if (CurrentMode().lendsSkills)
        Service<PlayMode>().SetPlayModeManual();
    autoButton.SetActive(hud.autoButton);
    // Nobody is told, because the toggle's listener would take this for a click and change the
    // mode.
    autoButton->SetOn(Service<PlayMode>().IsAutoMode(), Notify::Nobody);
    if (hud.playModeDelay)
        CallLater(std::string(PlayModeCall), *hud.playModeDelay, [this] { GetPlayModeStatus(); });
}

void FightControls::AllDispose()
{
    CancelCalls(PlayModeCall);
    switching.Stop();
    Service<PlayMode>().forThisScene.reset();
    SetCovered(false);
}

void FightControls::SetCovered(bool isCovered)
{
    enterTown = isCovered;
    Owner().opacity = isCovered ? 0 : 1;
    if (isCovered)
        LetGo();
}

void FightControls::LetGo()
{
    attacking.Stop();
    for (SlotHold& hold : holds) {
        hold.repeating.Stop();
        // Without this, releasing a slot after the panel was covered would still make its last
        // try.
        hold.isAccepted = false;
    }
}

void FightControls::OnClickChangePlayMode()
{
    PlaySound(Sfx::Click);
    Service<PlayMode>().SetChangePlayMode();
    GetPlayModeStatus();
}

void FightControls::SetAutoMode(bool isAuto)
{
    Service<PlayMode>().forThisScene = isAuto;
    GetPlayModeStatus();
}

Routine FightControls::FollowPlayMode()
{
    PlayMode& mode = Service<PlayMode>();
    // An arena played by hand overrides the mode before the toggle shows it.
    if (Arena::Current() && Arena::Current()->rules.isManualOnly)
        mode.forThisScene = false;
    autoButton->SetOn(mode.IsAutoMode(), Notify::Nobody);

    co_await Until(Fighter::Local);
    // The mode is asked again here, since it may have changed during the wait for a fighter.
    mode.IsAutoMode() ? Fighter::Local()->StartAutoMode() : Fighter::Local()->StopAutoMode();
}

/// Tapping is no faster than holding: a press that comes early waits until the last attack's time is over. It gets its
/// blow then, even if it was let go meanwhile.
Routine FightControls::LongTouchIntervalAttackProc()
{
    // With 0.5 seconds between attacks and the last one at 10.0, a tap from 10.2 to 10.25 waits
    // 0.3 seconds, strikes at 10.5 and ends the loop.
    for (owesBlow = true; Fighter::Local() && !enterTown && (owesBlow || attack->IsHeld()); owesBlow = false) {
        if (const double early = nextAttackAt - Time().Seconds(); early > 0)
            co_await Seconds(early);
        // Fetched after the wait, during which the hero may have gone.
        Fighter* hero = Fighter::Local();
        if (!hero)
            break;
        nextAttackAt = Time().Seconds() + hero->BaseAttackTerm();
        hero->LongTouchAutomaticAttack();
    }
}

void FightControls::PressSlot(int number)
{
    const Fighter* hero = Fighter::Local();
    if (enterTown || !hero)
        return;
    // A sealed slot is not marked as accepted, so its release tries nothing either.
    if (hero->skillBook.IsSealed(number))
        return ShowLog(Tr("스킬이 봉인돼 사용할 수 없습니다."));
    holds[number - 1].isAccepted = true;
    holds[number - 1].repeating.Restart(SkillSlotIntervalProcess(number), {{this}});
}

/// Letting go is one more try, which catches a skill that has become ready since the last.
void FightControls::ReleaseSlot(int number)
{
    holds[number - 1].repeating.Stop();
    if (std::exchange(holds[number - 1].isAccepted, false))
        TrySlot(number);
}

Routine FightControls::SkillSlotIntervalProcess(int number)
{
    // A reference to the slot's field, not a copy: a new press starts a new routine but keeps the
    // old waiting time, so fast tapping does not shorten it. The try on release does not look at
    // it.
    for (double& nextTryAt = holds[number - 1].nextTryAt;; co_await Seconds(LongTouchPause))
        if (Time().Seconds() >= nextTryAt) {
            nextTryAt = Time().Seconds() + LongTouchTerm;
            TrySlot(number);
        }
}

} // namespace game
