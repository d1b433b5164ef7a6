/*
 * Carries out a fighter's swings and skill casts, from the button or the hunt to the strike in the
 * arena. `BaseAttack` picks the combo hit, lets `Swing` start its picture, sound and timers, aims,
 * and leaves a routine to land the blow once `isPlayerAttackDone` is set. `hasBaseAttack` bars the
 * next swing until `Land` clears it, so a path that aims has to reach `Land`. Skills go through
 * `StartSkill`, whose flags and action state tell the other methods what he may do meanwhile.
 */
#include "engine/motion/body.h"
#include "engine/motion/collider.h"
#include "game/battle/fighter.h"
#include "game/core/audio_manager.h"
#include "game/data/data_manager.h"
#include "game/data/stats/skill_traits.h"

namespace game {
namespace {

// At attack speed 1.
constexpr float BaseAttackSeconds = 0.45f;
constexpr float ComboPatience = 0.6f; ///< Without a further swing in this time, the combo starts over.

constexpr int BaseAttackTargets = 6;
constexpr int MostSwingSounds = 4;
constexpr float AttackMoveSpeedFactor = 4.762f * 0.8f;
constexpr int AttackMoveSteps = 3;

struct ComboHit {
    std::string_view animation;
    float timeScale;   ///< Of the body, times the attack speed.
    float hitDivisor;  ///< The hit lands at the latest after the animation's own time divided by this.
    float effectScale; ///< The time scale of the plain effect, times the attack speed.
    std::string_view sound;
    std::string_view dragonSound;
    AttackPoint AttackPoints::* dragonBox;
};

constexpr ComboHit Combo[] = {
    {HeroAnimation::Attack1, 1.1764705f, 1.4f, 1, "베기", "드래곤디폴트1", &AttackPoints::dragonClaw},
    {HeroAnimation::Attack2, 1.25f, 2, 1.3333334f, "찌르기", "드래곤디폴트2", &AttackPoints::dragonFlight},
    {HeroAnimation::Attack3, 1.0526316f, 1.4f, 0.8f, "베기", "드래곤디폴트1", &AttackPoints::dragonClaw},
};

} // namespace

float Fighter::AttackSpeed() const
{
    // A speed set by the rules goes before the stats, the buff and even jamming.
    if (Rules().attackSpeed)
        return *Rules().attackSpeed;
    const CombatStats& stats = DataManager::Attr();
    const float own = buffs.isActiveAtkSpeedUp ? stats.buffAttackSpeed : stats.attackSpeed;
    // The stats are 0 until they have been worked out.
    return isJamming || own <= 0 ? 1 : own;
}

// The length of one swing: at attack speed 1.5 it is 0.45 / 1.5 = 0.3 seconds.
float Fighter::BaseAttackTerm() const
{
    return BaseAttackSeconds / AttackSpeed();
}

void Fighter::LongTouchAutomaticAttack()
{
    if (isShock)
        return;
    body->velocity = {};
    BaseAttack(true);
}

void Fighter::BaseAttack(bool isManualPlay)
{
    // Outside a town, a manual swing is refused unless he is in manual mode, so that it can't cut
    // into the hunt's own swings.
    const bool huntHasTheSword = isManualPlay && !IsManualMode() && !Rules().isTown;
    if (isShock || isAttackSkillRunning || isRealignTime || hasBaseAttack || huntHasTheSword)
        return;
    skillBook.AddGlobalCoolTime(BaseAttackTerm());

    // Yields the old count and moves on to the next, so the hits run 0, 1, 2, 0.
    const int index = std::exchange(baseAttackCount, (baseAttackCount + 1) % std::size(Combo));
    const bool isDragon = buffs.hasDefaultDragonBuff;
    Swing(index, isDragon);

    // A passive skill of 2 makes 8 targets; a negative one counts as 0.
    const int targets = BaseAttackTargets + std::max(DataManager::Attr().GetPassiveSkill(PassiveCode::AddHitCount), 0);
    const AttackPoint& box = isDragon ? attackPoints.*Combo[index].dragonBox : attackPoints.sword;
    // `Swing` has to come first: it clears `isPlayerAttackDone`, which may still be true from the
    // swing before. The targets are picked here, before the step forward moves him.
    Start(LandBaseAttack(Aim(box, targets, SkillCode::BaseAttack)));
    onAttacked();
    const std::optional<Vec2> step = StepOfAttack(isManualPlay);
    StepForward(step);
    onSwing(index, step);
}

// Only shows a swing: nothing is aimed or struck, and his own combo count stays as it is. The
// index comes from the caller, so it is checked before it reaches into `Combo`.
void Fighter::ReplayBaseAttack(int comboHit, std::optional<Vec2> step, bool isDragon)
{
    if (isShock || isAttackSkillRunning || comboHit < 0 || comboHit >= std::ssize(Combo))
        return;
    Swing(comboHit, isDragon);
    StepForward(step);
}

void Fighter::Swing(int comboHit, bool isDragon)
{
    hasBaseAttack = true;
    isPlayerAttackDone = false;
    actionState = ActionState::Attack;

    const ComboHit& hit = Combo[comboHit];
    const float speed = AttackSpeed();
    AudioManager::Instance()->Play(isDragon ? hit.dragonSound : hit.sound, 0, 0, MostSwingSounds);
    figure->Play(hit.animation, speed * hit.timeScale);
    isDragon ? figure->ShowDragonSlash(comboHit) : figure->ShowSlash(comboHit, speed * hit.effectScale);

    // A call left over from the swing before would end this one too early.
    CancelCalls("PlayerAttackDone");
    // An animation whose event comes at 0.28 seconds, with a divisor of 1.4, is done after 0.2
    // seconds. The attack speed doesn't shorten this wait.
    CallLater("PlayerAttackDone", figure->AttackTiming(hit.animation) / hit.hitDivisor,
              [this] { isPlayerAttackDone = true; });
    CancelCalls("AttackAnimationDone");
    // At speed 1.5 this is 0.4 seconds against a swing of 0.3. Both are divided by the same speed,
    // so steady swings always renew the call before it is due.
    CallLater("AttackAnimationDone", ComboPatience / speed, [this] { AttackAnimationDone(); });
}

/// Whoever stood in the box when the swing began is struck when it ends.
Routine Fighter::LandBaseAttack(HitRequest request)
{
    // With nobody in the box there is nothing to wait for, and `Land` frees him for the next
    // swing.
    if (!request.found.empty())
        co_await Until([this] { return isPlayerAttackDone; });
    Land(std::move(request));
}

void Fighter::AttackAnimationDone()
{
    ResetCombo();
    // A skill that began after the swing keeps its own action state.
    if (!isAttackSkillRunning)
        BecomeIdle();
}

std::optional<Vec2> Fighter::StepOfAttack(bool isManualPlay) const
{
    // Sideways the way he faces, and up or down towards the target: facing right with the target
    // above gives {1, 1}. Without a target the step is level.
    if (!isManualPlay && Rules().stepsWhileHunting)
        return Vec2{figure->Facing().x, !Target() ? 0.0f : Target()->Position().y > Position().y ? 1.0f : -1.0f};
    // The saved direction goes before the steering, which only has to be other than zero.
    if (steering != Vec2{} && (IsManualMode() || isInRoom))
        return savedDirection.value_or(steering);
    return std::nullopt;
}

void Fighter::StepForward(std::optional<Vec2> direction)
{
    attackMoveEndsAt = direction ? Time().Seconds() + BaseAttackTerm() : 0;
    if (!direction)
        return;
    savedDirection = direction;
    // A push that is under way isn't started again, though the saved direction and the end time
    // have been renewed.
    atkMove.StartUnlessRunning(StartAttackMove());
}

Routine Fighter::StartAttackMove()
{
    co_await Push(AttackMoveSpeedFactor, AttackMoveSteps);
    body->velocity = {};
}

// Collects the characters in a box that lies `point` away from the origin, or from himself if none
// is given. The offset is mirrored in both cases: {-1, 0} becomes {1, 0} when he faces right.
// Colliders that belong to no character are passed over, and `onAimed` is told of the box even if
// nobody was found.
HitRequest Fighter::Aim(AttackPoint point, int hitMaxCount, std::string_view skillCode, std::optional<Vec2> origin)
{
    const auto [offset, size] = point;
    const Vec2 center = origin.value_or(Position()) + figure->Mirrored(offset);
    HitRequest request{std::string(skillCode), Box::Around(center, size), hitMaxCount, {}, origin.has_value()};
    for (const Collider* collider : OverlapBox(center, size, Layer("monster"), std::max(hitMaxCount, 0)))
        if (Character* character = collider->Owner().FindAbove<Character>())
            request.found.push_back(character);
    onAimed(request.box);
    return request;
}

// Aims and lands in one go, without waiting for a swing's timer, and only for the fighter that is
// `isMine`.
void Fighter::ArangeAttack(AttackPoint point, int hitMaxCount, std::string_view skillCode, std::optional<Vec2> origin)
{
    if (isMine)
        Land(Aim(point, hitMaxCount, skillCode, origin));
}

void Fighter::Land(HitRequest request)
{
    if (Arena* arena = Arena::Current(); arena && !request.found.empty()) {
        // Told before the strike, and only if there is somebody to strike.
        onHitBegins();
        arena->Strike(*this, std::move(request));
    }
    // Cleared even when nothing was struck, or `BaseAttack` would refuse the next swing.
    hasBaseAttack = false;
}

void Fighter::StartLongTouchAutomaticActiveSkill(int slot)
{
    const bool obeysButtons = IsManualMode() || isInRoom;
    if (obeysButtons && !isRealignTime && !isAttackSkillRunning && !isMoveSkillRunning && skillBook.IsReady(slot))
        StartSkill(slot);
}

void Fighter::StartSkill(int slot)
{
    // `Cast` may give no skill; then neither the flags nor the listeners are touched.
    if (const SkillBook::Skill* skill = skillBook.Cast(slot)) {
        SetSkillType(*skill);
        onAttacked();
    }
}

void Fighter::SetSkillType(const SkillBook::Skill& skill)
{
    skillCode = skill.code;
    const SkillHold hold = TraitsOf(skill.code).hold;
    // Set anew by each cast, so a skill of another kind ends it. In a room it stays false, which
    // is why the branch below asks for `hold` and not for this flag.
    isAttackMoveSkillRunning = hold == SkillHold::Walks && !isInRoom;
    if (hold == SkillHold::Walks) {
        actionState = ActionState::Skill_Attack_Move;
    } else if (hold == SkillHold::Dashes) {
        isMoveSkillRunning = true;
        actionState = ActionState::Skill_Move;
    } else {
        // Holds back base attacks, their replays and long-touch casts for as long as it is set.
        isAttackSkillRunning = true;
        actionState = ActionState::Skill;
    }
    onCast(skill);
}

} // namespace game
