/*
 * Keeps one monster alike on the screens of all members of a room. A hit rolled by `Damage`
 * reaches `Land`, which only sends it; the loss is applied when the call arrives in
 * `RPC_MultiInputDamage`, which hands it to the derived class. That class calls `Fall` on the last
 * hit, and `DieHere` then runs the death once on each copy. Between hits the master's copy walks
 * by its agent, while the others move towards the position they received.
 */
#include "game/battle/shared_monster.h"

#include "game/battle/room_objects.h"
#include "game/core/rand_util.h"
#include "game/rooms/room_client.h"

namespace game {
namespace {

// A copy glides after the master's position, and jumps if it has fallen far behind.
constexpr float FollowRate = 10;
constexpr float JumpDistance = 10;
constexpr float ArrivalDistance = 0.01f;

/// No map reaches this far from the origin.
constexpr float MapReach = 1000;

Vec2 Scatter(Vec2 reach)
{
    return {RandUtil::Range(-reach.x, reach.x), RandUtil::Range(-reach.y, reach.y)};
}

} // namespace

// A hit is accepted from any member, but a death only from the controller.
const RoomCall<SharedMonster, int, std::string, int, double> SharedMonster::hitCall{
    "RPC_MultiInputDamage", To::All, From::Anyone, &SharedMonster::RPC_MultiInputDamage};
const RoomCall<SharedMonster> SharedMonster::dieCall{"Die", To::All, From::Controller, &SharedMonster::DieHere};

void SharedMonster::OnCreated()
{
    Monster::OnCreated();
    view = Owner().Get<RoomView>();
}

void SharedMonster::OnActivated()
{
    // The id is set before the monster is listed, because `RoomObjects` finds it by that id.
    viewId = view ? view->ViewId() : 0;
    Service<RoomObjects>().AddRoomObj(*this);
}

void SharedMonster::OnDeactivated()
{
    Service<RoomObjects>().RemoveRoomObj(*this);
    Monster::OnDeactivated();
}

void SharedMonster::Tick()
{
    if (actionState == ActionState::Die)
        return;
    // On a follower's copy the agent must not move it too, or it would work against
    // `FollowTheMaster`.
    agent->updatesPosition = IsMine();
    if (view && !IsMine())
        FollowTheMaster();
    if (!isPosing)
        Monster::Tick();
}

Vec2 SharedMonster::OnTheMap(Vec2 point)
{
    return NearestWalkable({std::clamp(point.x, -MapReach, MapReach), std::clamp(point.y, -MapReach, MapReach)});
}

void SharedMonster::FollowTheMaster()
{
    const Vec2 goal = OnTheMap(view->receivedPosition);
    const float distance = Distance(Position(), goal);
    const bool glides = distance > ArrivalDistance && distance < JumpDistance;
    // It turns before it moves, since after a jump it already stands on the goal and has no
    // direction left.
    Face(goal);
    // At 0.02 s a frame it covers 0.2 of the gap; the limit of 1 keeps a frame longer than 0.1 s
    // from overshooting.
    Owner().SetWorldPosition(glides ? Position() + (goal - Position()) * std::min(FollowRate * Time().Delta(), 1.0f)
                                    : goal);
}

void SharedMonster::Damage(std::string_view skillCode, int hitCount, bool isHelperAttack)
{
    if (IsLive())
        DamageProcess(skillCode, hitCount, isHelperAttack);
}

void SharedMonster::Land(std::string_view skillCode, const MonsterHit& hit, int)
{
    // An infinite loss becomes the largest finite number before it is sent.
    const double damage = std::min(hit.loss, std::numeric_limits<double>::max());
    hitCall.Send(*this, RoomClient::Main().LocalActorNumber(), std::string(skillCode), static_cast<int>(hit.type),
                 damage);
}

void SharedMonster::RPC_MultiInputDamage(int, std::string skillCode, int attackType, double finalDamage)
{
    const bool isKnownType = attackType >= 0 && attackType <= static_cast<int>(AttackType::WardAtk);
    if (!IsLive() || !isKnownType || finalDamage < 0)
        return;
    const Vec2 numbersPoint = damageHUDPoint->position;
    // The point is moved only while this hit is handled and then put back, so the scatter does not
    // add up.
    damageHUDPoint->position += Scatter(numbersSpread);
    OnSharedHit(RoomCallBase::Sender(), skillCode, {static_cast<AttackType>(attackType), finalDamage, finalDamage});
    damageHUDPoint->position = numbersPoint;
}

Vec2 SharedMonster::HitPoint() const
{
    return Position() + auraOffset + Scatter({auraSpread, auraSpread});
}

void SharedMonster::Fall()
{
    if (actionState != ActionState::Die && IsMine())
        dieCall.Send(*this);
    DieHere();
}

void SharedMonster::DieHere()
{
    // Whoever calls `Fall` may also receive the master's call, so a second death ends here.
    if (std::exchange(actionState, ActionState::Die) == ActionState::Die)
        return;
    currentHp = 0;
    hpBar->Hide();
    Act(Remove());
    OnFallen();
}

/// A member who becomes the master removes what the one before him has left lying.
Routine SharedMonster::Remove()
{
    co_await Seconds(removalDelay);
    co_await NextFrame();
    // On a follower this waits for as long as another member is the master.
    co_await Until([this] { return IsMine(); });
    RoomClient::Main().Destroy(*view);
}

} // namespace game
