/*
 * Runs a member's hero in a room: the own one moves as a player does and tells its turns, while a
 * copy follows the positions that its RoomView receives. On activation an avatar learns from that
 * view whose it is and joins a shared list, which the lookups search until it is deactivated.
 * After that `isMine` decides in each tick whether it acts or follows.
 */
#include "game/avatar/network_player.h"

#include "engine/draw/camera.h"
#include "engine/motion/body.h"
#include "game/avatar/avatar_look.h"
#include "game/avatar/speech_bubble.h"
#include "game/rooms/room_client.h"
#include "game/rooms/room_visit.h"
#include "game/skills/skill_manager.h"

namespace game {
namespace {

constexpr float LeastAttackSpeed = 0.2f;
constexpr float MostAttackSpeed = 20;

struct Avatars {
    std::vector<NetworkPlayer*> active;
};

} // namespace

COMPONENT(NetworkPlayer);

std::vector<NetworkPlayer*> NetworkPlayer::All()
{
    // The caller gets a copy of the list and may go through it while avatars come or go.
    return Service<Avatars>().active;
}

NetworkPlayer* NetworkPlayer::Own()
{
    // The local fighter need not be a room's avatar; the cast then gives null.
    return dynamic_cast<NetworkPlayer*>(Local());
}

NetworkPlayer* NetworkPlayer::OfActor(int actorNumber)
{
    const std::vector<NetworkPlayer*>& all = Service<Avatars>().active;
    const auto found = std::ranges::find(all, actorNumber, &NetworkPlayer::ActorNumber);
    return found == all.end() ? nullptr : *found;
}

NetworkPlayer* NetworkPlayer::OfUser(std::string_view userId)
{
    // A member without an avatar gives null, just as an unknown user does.
    for (const RoomMember& member : RoomClient::Main().Members())
        if (member.userId == userId)
            return OfActor(member.actorNumber);
    return nullptr;
}

void NetworkPlayer::OnActivated()
{
    view = Owner().Get<RoomView>();
    viewId = view->ViewId();
    ownerNumber = view->ControllerNumber();
    isInRoom = true;
    isMine = view->IsMine();
    Owner().Get<Body>()->staysInWalkArea = isMine;

    Service<Avatars>().active.push_back(this);
    if (isMine)
        BecomeLocal();
    Publish(MultiRefresh::ReadyPlayerList);
}

void NetworkPlayer::OnStarted()
{
    if (isMine) {
        Player::OnStarted();
        TellWhatHeDoes();
    }
}

void NetworkPlayer::OnDeactivated()
{
    std::erase(Service<Avatars>().active, this);
    Publish(MultiRefresh::ReadyPlayerList);
}

void NetworkPlayer::PhysicsTick()
{
    // Until `followsAgainAt` a copy is given its own position, so it stays where its lunge took
    // it. If the wait for the lunge's point ends at 10 seconds, it follows again from 10.25.
    if (isMine)
        Player::PhysicsTick();
    else
        FollowOwner(Time().Seconds() >= followsAgainAt ? view->receivedPosition : Position());
}

void NetworkPlayer::LateTick()
{
    // A lunge may have turned a copy the other way than its owner, who is always right.
    if (!isMine)
        return figure->SetFlipX(toldFlipX);
    TellFacing();

    // How far he may zoom out depends on the map.
    const Camera* camera = Camera::Main();
    // Either the camera or its bounds may change while the avatar lives. Before one has been
    // taken, the first camera counts as new.
    if (camera && (takenCamera.Get() != &camera->Owner() || takenBounds != camera->bounds)) {
        takenCamera = camera->Owner();
        takenBounds = camera->bounds;
        TakeCamera();
    }
}

std::string NetworkPlayer::NickName() const
{
    const RoomMember* member = RoomClient::Main().Member(ownerNumber);
    return member ? member->nickName : "";
}

bool NetworkPlayer::IsInitSetting() const
{
    return Owner().Get<AvatarLook>()->IsInitSetting();
}

void NetworkPlayer::ShowSpeechBubble(std::string_view text)
{
    Owner().Find<SpeechBubble>()->Show(text);
}

void NetworkPlayer::PlaceAt(Vec2 position)
{
    StandAt(position);
    // Without this the next PhysicsTick would lead the copy back towards the position received
    // before.
    if (!isMine)
        view->receivedPosition = position;
}

void NetworkPlayer::CancelContinueBuffSkill()
{
    Owner().Get<SkillManager>()->CancelContinueBuffSkill();
}

float NetworkPlayer::AttackSpeed() const
{
    return isMine ? Player::AttackSpeed() : attackSpeed;
}

void NetworkPlayer::SetFlipX(bool isFlipped)
{
    // On a copy LateTick sets the figure to this value again in each frame, so a turn made on the
    // figure alone wouldn't last.
    toldFlipX = isFlipped;
    figure->SetFlipX(isFlipped);
}

void NetworkPlayer::SetAttackSpeed(float speed)
{
    // A told 0 becomes 0.2, and a told 50 becomes 20.
    attackSpeed = std::clamp(speed, LeastAttackSpeed, MostAttackSpeed);
}

} // namespace game
