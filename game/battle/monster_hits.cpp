/*
 * Turns hits into lost hit points, marks and timed effects. Damage is the way in, also for the
 * skill contacts handled below: DamageProcess rolls, a hit goes through LeaveMarks and Land to
 * TakeHit, and only then does Damage choose between death and a chase. Marks and a stun left by
 * one hit count in the roll of the next. Each timed effect is a routine in a group, and those that
 * change the monster's state undo it with a scope guard, so stopping one cleans up like its
 * natural end.
 */
#include "engine/motion/collider.h"
#include "game/battle/damage_manager.h"
#include "game/battle/effect_object.h"
#include "game/battle/fighter.h"
#include "game/battle/hit_feedback.h"
#include "game/battle/monster.h"
#include "game/battle/skill_book.h"
#include "game/core/sleep_state.h"
#include "game/data/stats/attribute.h"
#include "game/data/stats/damage.h"
#include "game/hud/boss_bar.h"
#include "game/hud/ui_control_manager.h"

namespace game {
namespace {

constexpr double ShockSeconds = 3;
constexpr double ChainSeconds = 0.6;
constexpr double TornadoTickSeconds = 0.2;
constexpr double LightningSeconds = 1.39;
/// All that is left of the cooldown of a lunge that has killed.
constexpr double XlungeKillCoolTime = 0.2;

// The flash starts at its brightest, and pulses down and up again.
constexpr double FlashSeconds = 0.5;
constexpr float HitMaxFillPhase = 0.8f;
constexpr float FlashStep = 0.05f;
constexpr int FlashFramesOneWay = 8;
/// How white a full flash is. Whoever is under attack flashes without pause, and must still be known by its colours.
constexpr float FlashWhiteness = 0.45f;

/// From its feet.
constexpr Vec2 AuraOffset{0, 0.3f};

// The boss who must not be touched takes this share of the clock, at once and then again and again.
constexpr float TouchPenalty = 0.1f;
constexpr double TouchPenaltySeconds = 1;

} // namespace

void Monster::Damage(std::string_view skillCode, int hitCount, bool isHelperAttack)
{
    if (!IsActive() || actionState == ActionState::Die)
        return;
    // At zero hit points nothing is rolled, yet the call goes on: a boss whose death was held back
    // while the hero realigns dies of the first hit after that.
    if (currentHp > 0)
        DamageProcess(skillCode, hitCount, isHelperAttack);

    Fighter* hero = Fighter::Local();
    // Asked again, because the hit has meanwhile gone through Land and the arena, and either may
    // have ended this life.
    if (!IsActive() || (isBoss && hero && hero->isRealignTime))
        return;
    if (currentHp <= 0) {
        if (hero && skillCode == SkillCode::XLunge)
            hero->skillBook.SetSkillCoolTime(skillCode, XlungeKillCoolTime);
        Die();
    } else if (!isBoss && skillCode != SkillCode::Tornado) {
        // A boss is left out, as its Navigate chases anyway. Tornado ticks are left out too;
        // LeaveTornado calls this once the monster is outside.
        TargetTrackingStart();
    }
}

Strike Monster::StrikeOf(std::string_view skillCode, int hitCount, bool isHelperAttack) const
{
    const FighterBuffs buffs = Fighter::Local() ? Fighter::Local()->buffs : FighterBuffs{};
    return {.skillCode = skillCode,
            .hitCount = hitCount,
            .isHelperAttack = isHelperAttack,
            .isActiveAtkSpeedUp = buffs.isActiveAtkSpeedUp,
            .isAtkBuff = buffs.isAtkBuff,
            .isAggro = buffs.isAggro,
            .currentHp = currentHp,
            .maxHp = maxHp,
            .isBoss = isBoss || traits.isDungeonBoss,
            .isLinoleumDebuff = linoleumMark->IsActiveSelf()};
}

void Monster::DamageProcess(std::string_view skillCode, int hitCount, bool isHelperAttack)
{
    // This comes before the roll, so a miss flashes as well.
    if (!traits.isShared && IsShownInFight(PrefsKey::EffectVisible))
        hitEffect.Restart(Flash());

    const Strike strike = StrikeOf(skillCode, hitCount, isHelperAttack);
    const MonsterGuard guard{traits.evasion, isShock, draclawMark->IsActiveSelf(), xlungeMark->IsActiveSelf(),
                             traits.hitRules};

    if (const std::optional<MonsterHit> hit = RollMonsterHit(LocalStriker(), strike, guard)) {
        // The roll has already read the old marks into strike and guard, so the first Draclaw hit
        // gains nothing from the mark it leaves.
        LeaveMarks(skillCode);
        if (hit->stuns)
            SpawnShock();
        Land(skillCode, *hit, hitCount);
    } else if (IsShownInFight(PrefsKey::DamageVisible)) {
        DamageManager::ShowMiss(damageHUDPoint->WorldPosition());
        ShowAttackEffect(AttackType::Basic);
    }
}

void Monster::LeaveMarks(std::string_view skillCode)
{
    // A further hit of the claws does not make their mark last longer; a further lunge does.
    if (skillCode == SkillCode::Draclaw)
        Start(Marked(draclawMark, SkillRow(skillCode).keepSkillTime), Step::Frame, EndsOn::Deactivation);
    else if (skillCode == SkillCode::XLunge)
        xlunge.Restart(Marked(xlungeMark, SkillRow(skillCode).keepSkillTime));
    else if (skillCode == SkillCode::Chain && !traits.isShared)
        chain.StartUnlessRunning(Chained());
    else if (skillCode == SkillCode::Lightning)
        ShowLightning();
}

void Monster::Land(std::string_view skillCode, const MonsterHit& hit, int hitCount)
{
    // The loss is taken first, so that the arena finds the reduced hit points when it is told.
    TakeHit(skillCode, hit);
    if (Arena* arena = Arena::Current())
        arena->OnMonsterHurt(*this, hit.loss, hitCount);
}

void Monster::TakeHit(std::string_view skillCode, const MonsterHit& hit)
{
    // A loss of 50 from 30 leaves 0, while Land still reports the full 50. The number shown below
    // is the hit's damage, which is kept apart from its loss.
    currentHp = std::max(currentHp - hit.loss, 0.0);

    if (!GameUtil::IsPetSkill(skillCode))
        ShowAttackEffect(hit.type);
    DamageManager::ShowDamage(hit.type, hit.damage, damageHUDPoint->WorldPosition());
    if (traits.showsHpBar)
        hpBar->Show(HpShare());
    GameUtil::MonsterHitSound(skillCode, hit.type);
}

void Monster::ShowAttackEffect(AttackType type) const
{
    if (IsShownInFight(PrefsKey::EffectVisible))
        GameUtil::ShowAttackEffect(type, HitPoint() + Vec2{GameUtil::RandInterval(), GameUtil::RandInterval()});
}

Vec2 Monster::HitPoint() const
{
    return Position() + AuraOffset;
}

void Monster::ShowLightning()
{
    if (Service<SleepState>().sleepMode || Time().Seconds() < nextLightningAt)
        return;
    nextLightningAt = Time().Seconds() + LightningSeconds;
    SpawnEffect("VFXLightning", Position());
}

Routine Monster::Flash()
{
    const ScopeGuard recover([this] { skeleton->flash = 0; });
    const double until = Time().Seconds() + FlashSeconds;
    for (int frame = 1; Time().Seconds() <= until; ++frame) {
        // A triangle wave over 16 frames: 1 step down at frame 1, 8 at frame 8, 0 at frame 16. The
        // flash thus falls to (0.8 - 0.4) * 0.45 = 0.18 and climbs back to 0.36. The pulse counts
        // frames but its end is timed, so the frame rate decides how many pulses fit.
        const int stepsDown = FlashFramesOneWay - std::abs(frame % (2 * FlashFramesOneWay) - FlashFramesOneWay);
        skeleton->flash = (HitMaxFillPhase - FlashStep * stepsDown) * FlashWhiteness;
        co_await NextFrame();
    }
}

void Monster::SpawnShock()
{
    if (!traits.isShared)
        shock.Restart(Stunned());
}

Routine Monster::Stunned()
{
    isShock = true;
    // Only applied, not set: moveSpeed stays as it was, and speeds asked for during the stun are
    // stored without moving the monster.
    ApplyMoveSpeed();
    const ScopeGuard recover([this] {
        // The flag must fall first, or SetMoveSpeed would still apply the frozen speed of 0. A
        // chase sets its own speed again in its next frame; a stroll goes on at 1 until its next
        // goal.
        isShock = false;
        SetMoveSpeed(1);
    });
    co_await Marked(electricShock, ShockSeconds);
}

Routine Monster::Chained()
{
    // This moves nothing by itself. The chase reads the flag and rushes in while it is up.
    isActiveChain = true;
    const ScopeGuard release([this] {
        isActiveChain = false;
        SetMoveSpeed(1);
    });
    co_await Seconds(ChainSeconds);
}

Routine Monster::Marked(View<> mark, double seconds)
{
    mark.SetActive(true);
    // The mark is held by value in the routine, so the guard's reference stays good. Runs side by
    // side share one mark, and the first to end clears it: two of 3 s, begun at 0 and 1, show it
    // until 3.
    const ScopeGuard clear([&] { mark.SetActive(false); });
    co_await Seconds(seconds);
}

void Monster::OnContactEnter(Collider& other)
{
    const std::string& tag = other.Owner().tag;
    if (tag == SkillCode::Linoleum) {
        // Here skillValue3 is the time between ticks and skillValue2 how long each mark lasts.
        // Without a period there are no ticks.
        if (const TableData::SkillInfo& row = SkillRow(tag); row.skillValue3 > 0)
            linoleumTicks.StartBeside(LinoleumTicks(row.skillValue3, row.skillValue2));
    } else if (tag == SkillCode::Tornado) {
        EnterTornado(other);
    } else if (tag == SkillCode::DefaultDragon) {
        Damage(SkillCode::DefaultDragon, 1, false);
    } else if (tag == "player" && traits.hitRules.isForceTimeBoss) {
        // Each new touch starts the routine over, so letting go and touching again costs a share
        // at once.
        heroContact.Restart(TriggerForceTimeBossHit());
    }
}

void Monster::OnContactExit(Collider& other)
{
    const std::string& tag = other.Owner().tag;
    if (tag == SkillCode::Linoleum) {
        linoleumTicks.Stop();
        // Stopping the routine runs its guard, which takes the frost mark off without waiting for
        // its time.
        linoleum.Stop();
    } else if (tag == SkillCode::Tornado) {
        tornadoTicks.Stop();
        if (IsLive() && !traits.isShared)
            LeaveTornado();
    } else if (tag == "player") {
        heroContact.Stop();
    }
}

Routine Monster::LinoleumTicks(float period, float markSeconds)
{
    while (true) {
        co_await Seconds(period);
        // The hit comes before the mark. With a period of 1 s and a mark of 2 s, the hit at 1 s is
        // rolled without the debuff and those at 2 s and 3 s with it.
        Damage(SkillCode::Linoleum, 1, false);
        linoleum.Restart(Marked(linoleumMark, markSeconds));
    }
}

void Monster::EnterTornado(Collider& tornado)
{
    const bool canBePulled = traits.navigates && !traits.isShared && !traits.fixedSpeed && !isPulled;
    // The row's skillTarget limits how many are carried at once in the arena. One too many stays
    // on its feet but still takes the ticks.
    if (canBePulled && Arena::Current() && Arena::Current()->tornadoCount < SkillRow(SkillCode::Tornado).skillTarget)
        Act(TornadoTracking(tornado));
    tornadoTicks.StartBeside(TornadoTicks());
}

void Monster::LeaveTornado()
{
    // One that never chases goes back to its wandering.
    if (isPulled)
        Act(Navigate());
    // JoinChase refuses while isPulled is up. Replacing the action above ends TornadoTracking,
    // whose guard lowers it, so the order matters.
    TargetTrackingStart();
}

Routine Monster::TornadoTicks()
{
    co_await NextFrame();
    while (true) {
        // The first tick falls one frame after the contact, the next ones 0.2 s apart, about five
        // a second.
        Damage(SkillCode::Tornado, 1, false);
        co_await Seconds(TornadoTickSeconds);
    }
}

Routine Monster::TriggerForceTimeBossHit()
{
    while (true) {
        BossBar& bar = Hud<BossBar>();
        // The timer is read anew each time, since it may have changed during the wait: 0.85
        // becomes 0.75 at the touch.
        bar.SetCurrentAdventTimer(bar.CurrentAdventTimer() - TouchPenalty);
        co_await Seconds(TouchPenaltySeconds);
    }
}

} // namespace game
