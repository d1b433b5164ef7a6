#include "game/battle/fighter.h"

#include "engine/motion/body.h"
#include "game/battle/battle_messages.h"

namespace game {
namespace {

/// Times the length of a physics step, which makes one unit a second.
constexpr float UnitSpeed = 50;

constexpr double DashSeconds = 0.13;
constexpr int DashSteps = 7;
constexpr float DashTimeScale = 3.5f;
constexpr double DashRecovery = 0.2;

} // namespace

Fighter* Fighter::Local()
{
    Fighter* local = Service<Ref<Fighter>>().Get();
    return local && local->IsActive() ? local : nullptr;
}

void Fighter::BecomeLocal()
{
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
    return isBoss || (target && target->IsLive()) ? target.Get() : nullptr;
}

void Fighter::Steer()
{
    steering = ReadSteering();
    if (isAttackSkillRunning || isShock) {
        MoveStop();
        if (figure->Playing() == HeroAnimation::Run)
            figure->Loop(HeroAnimation::Idle);
        return;
    }

    if (steering != Vec2{}) {
        savedDirection = steering;
        if (!isMoveSkillRunning && Time().Seconds() >= attackMoveEndsAt)
            body->velocity = VelocityAt(steering, 1);
        Stir();
        AniStateChange(body->velocity != Vec2{});
        figure->FaceAlong(steering.x);
    } else if (IsManualMode()) {
        MoveStop();
        if (!isMoveSkillRunning && actionState != ActionState::Attack)
            AniStateChange(false);
    }
}

Vec2 Fighter::VelocityAt(Vec2 direction, float speedFactor) const
{
    return direction * (UnitSpeed * speedFactor * PhysicsStep);
}

Routine Fighter::Push(float speedFactor, int steps)
{
    for (int step = 0; step < steps; ++step) {
        body->velocity = VelocityAt(*savedDirection, speedFactor);
        co_await NextPhysicsStep();
    }
}

void Fighter::MoveStop()
{
    body->velocity = {};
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
    CallLater("end of the dash", DashSeconds, [this] { MoveSkillAnimationDone(); });
}

Routine Fighter::DashMovement()
{
    // The hunt needs no push: while the dash lasts, it carries him to his target at that speed.
    if (IsManualMode() || steering != Vec2{}) {
        figure->Play(HeroAnimation::Dash, DashTimeScale);
        savedDirection = steering != Vec2{} ? steering : figure->Facing();
        co_await Push(DashSpeedFactor, DashSteps);
    }
    co_await Seconds(DashRecovery);
    if (!isAttackSkillRunning && actionState != ActionState::Attack)
        BecomeIdle();
}

void Fighter::MoveSkillAnimationDone()
{
    hasBaseAttack = isMoveSkillRunning = false;
    baseAttackCount = 0;
    if (!isAttackSkillRunning)
        BecomeIdle();
}

void Fighter::SkillAnimationDone()
{
    isAttackSkillRunning = false;
    SkillMoveAnimationDone();
}

void Fighter::SkillMoveAnimationDone()
{
    isAttackMoveSkillRunning = false;
    BecomeIdle();
}

void Fighter::BecomeIdle()
{
    actionState = ActionState::Idle;
    StartInfiniteAnimation(HeroAnimation::Idle);
}

void Fighter::AniStateChange(bool isWalk)
{
    if (hasBaseAttack)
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
    isSkillBan = isBanned;
    ShowDebuffs();
}

void Fighter::ShowDebuffs()
{
    figure->ShowDebuffs({isShock, isJamming, isSkillBan});
}

} // namespace game
