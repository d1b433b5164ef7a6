/*
 * Moves the monster: strolling, chasing, going home and being carried by a tornado. These routines
 * share the one action slot, and Act clears it along with the agent's walk and the side steps of
 * IdleMove, so that two of them never steer together. The flags isChasing and isPulled keep
 * JoinChase from restarting a chase or breaking a pull. Speeds go through ApplyMoveSpeed, where a
 * fixed speed or a stun outranks what the routine asked for.
 */
#include "engine/motion/collider.h"
#include "game/battle/fighter.h"
#include "game/battle/monster.h"
#include "game/battle/monster_places.h"
#include "game/core/rand_util.h"

namespace game {
namespace {

constexpr double BossStartDelay = 2;
constexpr float LongestStartDelay = 2;

// In units a second.
constexpr float SlowestStroll = 0.6f;
constexpr float FastestStroll = 0.9f;
constexpr float ChaseSpeed = 1;
constexpr float PullSpeed = 6.5f;
constexpr float ChainEndSpeed = 3; ///< Within `ChainEndRange` of the hero.
constexpr float ChainEndRange = 2;

// This close to a goal, it is there.
constexpr float GoalGap = 0.2f;
constexpr float HomeGap = 0.1f;
constexpr float LeastTurnDistance = 0.01f;

// Around the hero it crosses from one side of him to the other.
constexpr float IdleMoveReach = 0.3f;
constexpr double IdleMoveSeconds = 2;
constexpr float ShortestIdlePause = 0.1f;
constexpr float LongestIdlePause = 0.3f;

/// From the middle of a tornado to the feet of those it carries.
constexpr Vec2 TornadoFoot{0, -1};

} // namespace

double Monster::RoundedWait(float limit)
{
    // A whole 3 gives 2.5, and 0 gives 0 instead of -0.5.
    return std::max(std::ceil(limit) - 0.5, 0.0);
}

void Monster::SetMoveSpeed(float speed)
{
    moveSpeed = speed;
    ApplyMoveSpeed();
}

void Monster::ApplyMoveSpeed()
{
    const bool isFrozen = isShock && !traits.fixedSpeed;
    agent->speed = traits.fixedSpeed.value_or(isFrozen ? 0 : moveSpeed);
    skeleton->timeScale = isFrozen ? 0 : 1;
}

void Monster::Face(Vec2 point)
{
    // Almost level with the point it keeps its side, which saves it from flickering when it stands
    // on its goal. Unflipped, it faces left.
    if (const float ahead = point.x - Position().x; std::abs(ahead) >= LeastTurnDistance)
        skeleton->flipped = ahead > 0;
}

void Monster::WalkTowards(Vec2 goal)
{
    Face(goal);
    agent->SetDestination(NearestWalkable(goal));
}

void Monster::WalkUnder(const Collider& tornado)
{
    WalkTowards(tornado.Bounds().Center() + TornadoFoot);
}

void Monster::Act(Routine routine)
{
    idleMove.Stop();
    agent->Stop();
    action.Restart(std::move(routine));
}

Routine Monster::Navigate()
{
    if (!isBoss)
        co_return co_await StrollRoutine();
    co_await Seconds(BossStartDelay);
    co_await TargetTrackingRoutine();
}

Routine Monster::WalkTo(Vec2 goal, float gap)
{
    WalkTowards(goal);
    // The agent heads for the nearest walkable point, which may lie further than the gap from the
    // goal itself; HasArrived ends the walk in that case.
    co_await Until([this, goal, gap] { return agent->HasArrived() || Distance(Position(), goal) <= gap; });
    agent->Stop();
}

Routine Monster::StrollRoutine()
{
    actionState = ActionState::Idle;
    // Rounding turns nearly every draw into 0.5 or 1.5 s, so monsters that appear together do not
    // all set off together.
    co_await Seconds(RoundedWait(RandUtil::Range(0.0f, LongestStartDelay)));
    while (true) {
        SetMoveSpeed(RandUtil::Range(SlowestStroll, FastestStroll));
        co_await WalkTo(MonsterPlaces::Instance()->GetMapRandomSpawn(), GoalGap);
        co_await Seconds(RoundedWait(traits.fixedPause.value_or(RandUtil::Range(waitingMinTime, waitingMaxTime))));
    }
}

void Monster::TargetTrackingStart()
{
    // A running chase reads this every frame, so a further hit prolongs it without a restart. An
    // escapeTime of 3 gives 2.5 s.
    givesUpAt = Time().Seconds() + RoundedWait(escapeTime);
    JoinChase();
}

void Monster::JoinChase()
{
    if (traits.navigates && !traits.isShared && !traits.isDontTracking && !isChasing && !isPulled)
        Act(TargetTrackingRoutine());
}

/// The chase, and when it has been given up, the way home.
Routine Monster::TargetTrackingRoutine()
{
    {
        isChasing = true;
        // It ends with this block, before the way home, so a hit on the way can start a new chase.
        const ScopeGuard over([this] { isChasing = false; });
        while (Fighter::Local() && (isBoss || Fighter::IsAggro() || Time().Seconds() < givesUpAt)) {
            const Vec2 hero = Fighter::Local()->Position();
            if (const float distance = Distance(Position(), hero); distance > trackingRange) {
                idleMove.Stop();
                actionState = ActionState::Tracking;
                // Chained, it rushes at 6.5 from 3 units away and slows to 3 at 1.5 units;
                // unchained it walks at 1.
                SetMoveSpeed(!isActiveChain ? ChaseSpeed : distance > ChainEndRange ? PullSpeed : ChainEndSpeed);
                WalkTowards(hero);
            } else {
                Face(hero);
                // A boss stands still in reach. Others sidestep, begun only when not yet running,
                // since a restart each frame would never let IdleMove finish a side.
                if (isBoss)
                    agent->Stop();
                else if (!idleMove.IsRunning())
                    idleMove.Restart(IdleMove());
            }
            co_await NextFrame();
        }
    }
    idleMove.Stop();
    hpBar->Hide();
    actionState = ActionState::Return;
    co_await WalkTo(startPosition, HomeGap);
    co_await StrollRoutine();
}

Routine Monster::IdleMove()
{
    for (bool toTheRight = RandUtil::LuckyDraw();;) {
        const Vec2 side{toTheRight ? IdleMoveReach : -IdleMoveReach, 0};
        for (const double until = Time().Seconds() + IdleMoveSeconds; Time().Seconds() < until;) {
            // The goal follows the hero each frame. Facing is left to the chase, which turns the
            // monster to him meanwhile.
            if (const Fighter* hero = Fighter::Local())
                agent->SetDestination(NearestWalkable(hero->Position() + side));
            co_await NextFrame();
        }
        co_await Seconds(RandUtil::Range(ShortestIdlePause, LongestIdlePause));
        // With the hero on its right it stands on his left, so it crosses to his right next.
        toTheRight = Fighter::Local() && Fighter::Local()->Position().x - Position().x >= LeastTurnDistance;
    }
}

/// It takes one of the tornado's places for as long as it is carried.
Routine Monster::TornadoTracking(Ref<Collider> tornado)
{
    // EnterTornado has checked that there is an arena. Holding it here returns the place to the
    // arena it was taken from, if that still exists.
    const Ref<Arena> arena = Arena::Current();
    ++arena->tornadoCount;
    isPulled = true;
    const ScopeGuard letGo([this, arena] {
        isPulled = false;
        if (arena)
            arena->tornadoCount = std::max(arena->tornadoCount - 1, 0);
    });

    while (tornado && tornado->IsActive()) {
        // Set again each frame, because the end of a stun or chain puts the speed back to 1.
        SetMoveSpeed(PullSpeed);
        WalkUnder(*tornado);
        co_await NextFrame();
    }
}

} // namespace game
