/*
 * Moves a fighter and keeps his animation in step with it. Every physics tick drops a target that
 * is gone, advances the skill book and turns the steering into a velocity. Dashes, steps of an
 * attack and skills share that velocity with the steering; flags and the time in attackMoveEndsAt
 * tell who may write it and whether a looping animation may start. Timed calls end dashes, shocks
 * and jamming.
 */
#include "game/battle/fighter.h"

#include "engine/motion/body.h"
#include "game/battle/battle_messages.h"

namespace game {
namespace {

/// Times the length of a physics step, which makes one unit a second.
constexpr float UnitSpeed = 50;
constexpr float SpeedBuffFactor = 2.7f;

constexpr double DashSeconds = 0.13;
constexpr int DashSteps = 7;
constexpr float DashTimeScale = 3.5f;
constexpr float RoomDashTimeScale = 3;
constexpr float HuntDashTimeScale = 1.5f; ///< Of his stride.
constexpr double DashRecovery = 0.2;

// A copy makes up this share of the gap to its owner in a second, jumps a gap that is too wide, and stands at ease
// when it is nearly there.
constexpr float FollowRate = 10;
// A copy 2 units behind moves at 20 units a second; from 10 units on it is set down at its owner's
// place.
constexpr float FollowJump = 10;
constexpr float FollowRest = 0.05f;

} // namespace

Fighter* Fighter::Local()
{
    Fighter* local = Service<Ref<Fighter>>().Get();
    // An inactive hero counts as none, so callers must be ready for null even after his arrival.
    return local && local->IsActive() ? local : nullptr;
}

bool Fighter::IsAggro()
{
    const Fighter* hero = Local();
    return hero && hero->buffs.isAggro;
}

void Fighter::BecomeLocal()
{
    // Set before the message, so that its listeners already find the reference.
    Service<Ref<Fighter>>() = *this;
    Publish(LocalFighter::Arrived);
}

const FightRules& Fighter::Rules()
{
    static const FightRules usual;
    return Arena::Current() ? Arena::Current()->rules : usual;
}

void Fighter::OnCreated()
{
    body = &Owner().GetOrAdd<Body>();
    figure->onHitMoment.Listen(*this, [this] { isPlayerAttackDone = true; });
}

void Fighter::PhysicsTick()
{
    // Forgotten at once, or it would be his target again when it comes back from its pool.
    target = Target();
    skillBook.Advance(PhysicsStep);
    Steer();
}

Character* Fighter::Target() const
{
    const bool isBoss = target && Arena::Current() && target.Get() == Arena::Current()->Boss();
    // The arena's boss stays the target even while it is not live; anyone else is dropped then.
    return isBoss || (target && target->IsLive()) ? target.Get() : nullptr;
}

void Fighter::Steer()
{
    steering = ReadSteering();
    // Standing still is enforced in each tick. The steering has been read before, so others can
    // still ask for it.
    if (isAttackSkillRunning || isShock) {
        MoveStop();
        if (figure->Playing() == HeroAnimation::Run)
            figure->Loop(HeroAnimation::Idle);
        return;
    }

    if (steering != Vec2{}) {
        // Kept up to date during a dash too. Push reads it at every step, so steering bends the
        // dash.
        savedDirection = steering;
        if (!isMoveSkillRunning && Time().Seconds() >= attackMoveEndsAt)
            body->velocity = VelocityAt(steering, RunSpeedFactor());
        Stir();
        AniStateChange(body->velocity != Vec2{});
        figure->FaceAlong(steering.x);
    } else if (IsManualMode()) {
        // Reached only under the player's hand; while he hunts without steering, his velocity is
        // left to the hunt.
        MoveStop();
        ComeToRest();
    }
}

void Fighter::ComeToRest()
{
    if (!isMoveSkillRunning && actionState != ActionState::Attack)
        AniStateChange(false);
}

void Fighter::FollowOwner(Vec2 position)
{
    // The step of a replayed attack moves the copy itself and would be overwritten here.
    if (atkMove.IsRunning())
        return;
    const Vec2 gap = position - Position();
    const bool jumps = gap.Length() >= FollowJump;
    if (jumps)
        Owner().SetWorldPosition(position);
    body->velocity = jumps ? Vec2{} : gap * FollowRate;
    if (!isAttackSkillRunning)
        gap.Length() > FollowRest ? AniStateChange(true) : ComeToRest();
}

Task<std::optional<Vec2>> Fighter::SharedAim(std::string, Vec2 own, double)
{
    // Outside a room there is nobody to agree with, so the fighter's own aim is the answer at
    // once.
    co_return own;
}

float Fighter::RunSpeedFactor() const
{
    return buffs.isActiveAtkSpeedUp ? SpeedBuffFactor : 1;
}

Vec2 Fighter::VelocityAt(Vec2 direction, float speedFactor) const
{
    // The step cancels UnitSpeed: a factor of 1 gives one unit a second, the speed buff 2.7. The
    // direction is not normalized, so the keys' (1, 1) is about 1.4 times as fast.
    return direction * (UnitSpeed * speedFactor * PhysicsStep);
}

Routine Fighter::Push(float speedFactor, int steps)
{
    for (int step = 0; step < steps; ++step) {
        // Written at every step, because Steer stops a fighter who is not steered. The direction
        // must be set before Push is called.
        body->velocity = VelocityAt(*savedDirection, speedFactor);
        co_await NextPhysicsStep();
    }
}

void Fighter::MoveStop()
{
    body->velocity = {};
    // Also ends the hold of an attack's step, so that steering and looping animations are free
    // again at once.
    attackMoveEndsAt = 0;
}

void Fighter::StandAt(Vec2 position)
{
    MoveStop();
    Owner().SetWorldPosition(position);
    figure->SetFlipX(false);
}

void Fighter::Stir() const
{
    if (Arena* arena = Arena::Current(); arena && !isRealignTime)
        arena->OnHeroStirred();
}

void Fighter::Dash()
{
    atkMove.Stop();
    attackMoveEndsAt = 0;
    figure->ShowDash();
    dashSkill.Restart(DashMovement());
    // This call ends the state of the dash after 0.13 seconds, while the routine goes on through
    // its recovery.
    CallLater("end of the dash", DashSeconds, [this] { MoveSkillAnimationDone(); });
}

Routine Fighter::DashMovement()
{
    if (isInRoom) {
        figure->Play(HeroAnimation::Dash, RoomDashTimeScale);
        // An avatar keeps the way he last moved in, and only without one takes the side he faces.
        savedDirection = savedDirection.value_or(figure->Facing());
        co_await Push(DashSpeedFactor, DashSteps);
    } else if (IsManualMode() || steering != Vec2{}) {
        figure->Play(HeroAnimation::Dash, DashTimeScale);
        savedDirection = steering != Vec2{} ? steering : figure->Facing();
        co_await Push(DashSpeedFactor, DashSteps);
    } else {
        // The hunt needs no push: while the dash lasts, it carries him to his target at that speed.
        figure->SetStride(HuntDashTimeScale);
    }
    co_await Seconds(DashRecovery);
    // A blow or skill begun during the recovery must not be cut off by the idle animation.
    if (!isAttackSkillRunning && actionState != ActionState::Attack)
        BecomeIdle();
}

void Fighter::MoveSkillAnimationDone()
{
    // Cleared before BecomeIdle, because no looping animation starts while it is set.
    isMoveSkillRunning = false;
    figure->SetStride(1);
    ResetCombo();
    if (!isAttackSkillRunning)
        BecomeIdle();
}

void Fighter::SkillAnimationDone()
{
    isAttackSkillRunning = isAttackMoveSkillRunning = false;
    if (isInRoom)
        ResetCombo();
    BecomeIdle();
}

void Fighter::SkillMoveAnimationDone()
{
    isAttackMoveSkillRunning = false;
    // In a room it has held nothing back, so he may be in the middle of something else.
    if (!isInRoom)
        BecomeIdle();
    else if (actionState == ActionState::Skill_Attack_Move)
        actionState = ActionState::Idle;
}

void Fighter::ResetCombo()
{
    // Forgets a swing that is still on its way; the next attack begins the combo at hit 0.
    hasBaseAttack = false;
    baseAttackCount = 0;
}

void Fighter::BecomeIdle()
{
    actionState = ActionState::Idle;
    StartInfiniteAnimation(HeroAnimation::Idle);
}

void Fighter::AniStateChange(bool isWalk)
{
    // Neither walking nor resting may replace a swing that has not landed or, in a room, a skill
    // that is playing.
    if (hasBaseAttack || (isInRoom && isAttackSkillRunning))
        return;
    if (isWalk)
        StartInfiniteAnimation(HeroAnimation::Run);
    else if (figure->Playing() != HeroAnimation::Idle)
        BecomeIdle();
}

void Fighter::StartInfiniteAnimation(std::string_view animation)
{
    if (Time().Seconds() >= attackMoveEndsAt && !isMoveSkillRunning)
        figure->Loop(animation);
}

void Fighter::StartShock(double duration)
{
    // Without this the older call would end the new shock too early: 3 seconds, renewed for 3
    // after 2, have to end at 5 and not at 3.
    CancelCalls("EndShock");
    CallLater("EndShock", duration, [this] { EndShock(); });
    isShock = true;
    ShowDebuffs();
}

void Fighter::EndShock()
{
    isShock = false;
    ShowDebuffs();
}

void Fighter::StartJamming(double duration)
{
    // The name differs from that of the shock, so the two run out independently.
    CancelCalls("EndJamming");
    CallLater("EndJamming", duration, [this] { EndJamming(); });
    isJamming = true;
    ShowDebuffs();
}

void Fighter::EndJamming()
{
    isJamming = false;
    ShowDebuffs();
}

void Fighter::SetSkillBan(bool isBanned)
{
    // Has no timer, unlike the other two: it lasts until the caller lifts it.
    isSkillBan = isBanned;
    ShowDebuffs();
}

void Fighter::ShowDebuffs()
{
    // Hands over all three states at every change, so that the end of one does not hide another.
    figure->ShowDebuffs({isShock, isJamming, isSkillBan});
}

} // namespace game
