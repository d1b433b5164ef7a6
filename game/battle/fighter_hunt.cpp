#include "engine/motion/body.h"
#include "game/battle/fighter.h"
#include "game/core/constants.h"

namespace game {
namespace {

// In tracking ranges.
constexpr float DashRange = 1.5f;
constexpr float DefenseReach = 2;
constexpr float SoulSwordReach = 2; ///< Of his reach.

constexpr double EmptySearchPause = 1;
constexpr double DashTryPause = 0.195;
constexpr double DefenseSearchPause = 0.195;
constexpr double SkillChoicePause = 0.1;
/// A runner no further ahead of him than this is passing by.
constexpr float PassingDistance = 0.1f;
/// He doesn't turn for a target that is nearly level with him.
constexpr float LeastTurnDistance = 0.01f;
/// After so many tries, a base attack that never lands is given up.
constexpr int MostAttackCancels = 5;

/// These carry him to his target, so they are cast first and from any distance.
constexpr std::string_view Lunges[] = {SkillCode::Lunge, SkillCode::XLunge};

/// True at most once in `pause` seconds.
bool IsDue(double& dueAt, double pause)
{
    if (Time().Seconds() < dueAt)
        return false;
    dueAt = Time().Seconds() + pause;
    return true;
}

} // namespace

void Fighter::StartAutoMode()
{
    hasBaseAttack = false;
    MoveStop();
    Stir();
    hunt.Restart(AutomaticHuntRoutine());
    hunt.StartBeside(AutoAttackSkill());
}

void Fighter::StopAutoMode()
{
    hunt.Stop();
    target = nullptr;
    hasBaseAttack = false;
    AniStateChange(false);
}

void Fighter::FindTarget()
{
    target = Arena::Current() ? Arena::Current()->ChooseTarget(Position()) : nullptr;
}

float Fighter::Reach() const
{
    return trackingRange * (Rules().isDefense ? DefenseReach : 1) + (Target() ? Target()->girth : 0);
}

Routine Fighter::AutomaticHuntRoutine()
{
    co_await NextPhysicsStep();
    while (true)
        co_await (IsAutoTarget() ? Engage() : Seek());
}

/// Looks for a target if he may hunt. Until he has one he stands still.
Routine Fighter::Seek()
{
    const bool mayHunt = !isRealignTime && !isAttackSkillRunning;
    if (mayHunt)
        FindTarget();

    const double until = Time().Seconds() + (mayHunt && !isInRoom ? EmptySearchPause : 0);
    do {
        if (steering == Vec2{} && !isAttackSkillRunning) {
            body->velocity = {};
            AniStateChange(false);
        }
        co_await NextPhysicsStep();
    } while (!Target() && Time().Seconds() < until);
}

/// One swing at the target, or one step towards it.
Routine Fighter::Engage()
{
    const Vec2 toTarget = Target()->Position() - Position();
    if (toTarget.Length() <= Reach()) {
        body->velocity = {};
        if (std::abs(toTarget.x) >= LeastTurnDistance)
            figure->FaceAlong(toTarget.x);
        AutomaticPlay();
        co_await Seconds(BaseAttackTerm());
        co_return;
    }

    const float girthOfTarget = Target()->girth;
    if (Rules().isDefense && toTarget.x >= Reach() && IsDue(nextDefenseSearchAt, DefenseSearchPause))
        FindTarget();
    if (!isAttackSkillRunning && !isShock && steering == Vec2{}) {
        const bool dashes = toTarget.Length() > trackingRange * DashRange + girthOfTarget && HasDashSkill();
        const bool isPassing = Rules().isDefense && toTarget.x <= PassingDistance;
        if (!dashes && isPassing && !isAttackMoveSkillRunning && IsDue(nextPassingAttackAt, BaseAttackTerm()))
            ValidBaseAttack();
        TargetTracking();
    }
    co_await NextPhysicsStep();
}

void Fighter::AutomaticPlay()
{
    if (!hasBaseAttack) {
        attackCancelCount = 0;
        ValidBaseAttack();
    } else if (++attackCancelCount >= MostAttackCancels) {
        hasBaseAttack = false;
    }
}

void Fighter::ValidBaseAttack()
{
    if (isAttackSkillRunning || isAttackMoveSkillRunning || isMoveSkillRunning)
        return;
    AniStateChange(false);
    BaseAttack(false);
}

bool Fighter::HasDashSkill()
{
    const int slot = skillBook.SlotOf(SkillCode::Move);
    const bool isBusy = actionState == ActionState::Skill || actionState == ActionState::Attack || isMoveSkillRunning;
    if (!IsDue(nextDashTryAt, DashTryPause) || isBusy || !skillBook.IsReady(slot))
        return false;
    StartSkill(slot);
    return true;
}

void Fighter::SetAutoMoveSkill(bool isOn)
{
    if (isOn)
        autoMove.Restart(AutoMoveSkill());
    else
        autoMove.Stop();
}

Routine Fighter::AutoMoveSkill()
{
    while (true)
        co_await Until([this] { return !isRealignTime && !isAttackSkillRunning && HasDashSkill(); });
}

void Fighter::TargetTracking()
{
    actionState = ActionState::Tracking;
    if (!Target())
        return;
    savedDirection = (Target()->Position() - Position()).Normalized();
    body->velocity = VelocityAt(*savedDirection, isMoveSkillRunning ? DashSpeedFactor : RunSpeedFactor());
    Stir();
    figure->FaceAlong(savedDirection->x);
    AniStateChange(true);
}

Routine Fighter::AutoAttackSkill()
{
    while (true) {
        co_await Seconds(SkillChoicePause);
        co_await Until([this] { return IsAutoTarget() && !isAttackSkillRunning; });
        CastWhatIsReady();
    }
}

/// The lunges, and the first of the other skills that reaches the target.
void Fighter::CastWhatIsReady()
{
    // In a defense "xlunge" would take him to the entrance, and others would slip past him while it cools down.
    const auto leavesTheLine = [this](std::string_view lunge) {
        const Vec2 runner = Target()->Position();
        return Rules().isDefense && lunge == SkillCode::XLunge && runner.x > Position().x &&
               Distance(Position(), runner) > Reach();
    };
    for (const std::string_view lunge : Lunges)
        if (const int slot = skillBook.SlotOf(lunge); skillBook.IsReady(slot) && Target() && !leavesTheLine(lunge))
            StartSkill(slot);

    for (const int slot : skillBook.SlotsByOrder()) {
        const SkillBook::Skill& skill = *skillBook.InSlot(slot);
        if (!Target() || skill.skillSubType == "M" || !skillBook.IsReady(slot))
            continue;
        const float reach = skill.code == SkillCode::SoulSword ? Reach() * SoulSwordReach : Reach();
        if (Distance(Position(), Target()->Position()) <= reach)
            return StartSkill(slot);
    }
}

} // namespace game
