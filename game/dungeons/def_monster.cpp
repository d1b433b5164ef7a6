#include "game/dungeons/def_monster.h"

#include "engine/motion/collider.h"
#include "engine/scene/template.h"
#include "game/battle/fighter.h"
#include "game/battle/skill_book.h"
#include "game/core/constants.h"
#include "game/core/rand_util.h"

namespace game {
namespace {

// In units a second.
constexpr float SlowestRun = 1.6f;
constexpr float FastestRun = 2.3f;
constexpr float ChainSpeed = 6.5f;
constexpr float PullSpeed = 5;

/// It always heads for a point so far to one side.
constexpr float LookAhead = 5;
/// It is drawn no closer to the hero.
constexpr float ChainEndRange = 2;
constexpr std::string_view TauntAnimation = "attack1";

bool MayMove()
{
    return Fighter::Local() && !Fighter::Local()->isRealignTime;
}

} // namespace

COMPONENT(DefMonster);

void DefMonster::SetOut(double hp, float evasion, float goal, std::function<void()> onArrived)
{
    goalX = goal;
    arrived = std::move(onArrived);
    defaultSpeed = RandUtil::Range(SlowestRun, FastestRun);
    isTaunting = false;
    // It has none of the other monsters' ways: no hit makes it chase, and tornados hold it by its own rule.
    Setup({.hp = hp, .evasion = evasion, .navigates = false});
    Act(Navigate());
}

void DefMonster::Taunt()
{
    if (isTaunting || !skeleton->HasAnimation(TauntAnimation))
        return;
    isTaunting = true;
    agent->Stop();
    skeleton->Play(TauntAnimation, Repeat::Loop);
}

void DefMonster::Tick()
{
    if (!isTaunting)
        Monster::Tick();
}

void DefMonster::Damage(std::string_view skillCode, int hitCount, bool)
{
    if (IsLive())
        DamageProcess(skillCode, hitCount, false);
    Monster::Damage(skillCode, hitCount, false);
}

bool DefMonster::IsLured() const
{
    return isActiveChain || Fighter::IsAggro();
}

Routine DefMonster::Navigate()
{
    while (MayMove()) {
        if (IsLured())
            co_await Chase();
        else if (Position().x > goalX)
            co_await Stroll();
        else {
            // One that was dragged over the line has not broken through.
            Taunt();
            co_await NextFrame();
        }
    }
}

Routine DefMonster::Stroll()
{
    isTaunting = false;
    SetMoveSpeed(defaultSpeed);
    for (bool wasShocked = false; MayMove() && !IsLured();) {
        if (std::exchange(wasShocked, isShock) && !isShock && shakesOffStuns)
            SetMoveSpeed(RandUtil::Range(SlowestRun, FastestRun));
        if (Position().x <= goalX)
            co_return arrived();
        WalkTowards(Position() - Vec2{LookAhead, 0});
        co_await NextFrame();
    }
}

Routine DefMonster::Chase()
{
    isTaunting = false;
    while (MayMove() && IsLured()) {
        const Vec2 hero = Fighter::Local()->Position();
        if (const float distance = Distance(Position(), hero); distance > trackingRange) {
            SetMoveSpeed(distance <= ChainEndRange ? 0 : isActiveChain ? ChainSpeed : defaultSpeed);
            WalkTowards(Position() + Vec2{hero.x < Position().x ? -LookAhead : LookAhead, 0});
        }
        Face(hero);
        co_await NextFrame();
    }
}

/// The tornado's place is not given back: each tornado carries only its first few.
void DefMonster::OnContactEnter(Collider& other)
{
    Arena* arena = Arena::Current();
    if (arena && other.Owner().tag == SkillCode::Tornado &&
        arena->tornadoCount < SkillRow(SkillCode::Tornado).skillTarget) {
        ++arena->tornadoCount;
        Act(TornadoPull(other));
    }
    Monster::OnContactEnter(other);
}

Routine DefMonster::TornadoPull(Ref<Collider> tornado)
{
    while (MayMove() && tornado && tornado->IsActive()) {
        SetMoveSpeed(PullSpeed);
        WalkUnder(*tornado);
        co_await NextFrame();
    }
    agent->Stop();
    co_await Navigate();
}

/// The mark comes with the first touch and lasts its time, however soon the runner is through the frost.
Routine DefMonster::LinoleumTicks(float period, float markSeconds)
{
    Start(Marked(linoleumMark, markSeconds), Step::Frame, EndsOn::Deactivation);
    while (true) {
        co_await Seconds(period);
        Damage(SkillCode::Linoleum, 1, false);
    }
}

} // namespace game
