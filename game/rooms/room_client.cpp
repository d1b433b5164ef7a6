/*
 * Turns the game's calls into requests on the connection's line, and answers its questions from
 * the state and the visit that the connection keeps. Requests only wait in the line until it is
 * flushed or ticked, so those that should not wait are followed by Flush. The visit lasts until
 * the connection has raised the end of it, which can be later than the change of state.
 */
#include "game/rooms/room_client.h"

#include "engine/app/world.h"
#include "game/rooms/room_connection.h"

namespace game {

RoomClient& RoomClient::Main()
{
    return Service<RoomClient>();
}

RoomClient::RoomClient() : connection(std::make_unique<Connection>(*this)) {}

// Defined here because unique_ptr needs the complete Connection to delete it.
RoomClient::~RoomClient() = default;

void RoomClient::Connect()
{
    // A visit offline is closed first, so that onLeftRoom and onDisconnected are still raised for
    // it. Without a visit the offline line is just replaced, and an online one is left as it is.
    if (IsOffline() && connection->visit)
        Disconnect();
    if (!connection->line || IsOffline())
        connection->Open(false);
}

void RoomClient::GoOffline()
{
    if (!connection->line)
        connection->Open(true);
}

void RoomClient::Disconnect()
{
    if (!connection->line)
        return;
    // Has to come before Close, which destroys the line with all that still waits in it.
    Flush();
    connection->Close(DisconnectCause::ByClient);
}

ClientState RoomClient::State() const
{
    return connection->state;
}

bool RoomClient::IsOffline() const
{
    return connection->line && connection->line->IsOffline();
}

const RoomTraffic& RoomClient::Traffic() const
{
    return connection->traffic;
}

Ticks RoomClient::EventTime() const
{
    return connection->eventTime.value_or(Time().real);
}

void RoomClient::SetNickName(std::string nickName)
{
    // Cleaned before it is compared, so a name that comes out the same sends nothing.
    nickName = PlainNickName(nickName);
    if (std::exchange(connection->nickName, nickName) == nickName)
        return;
    connection->Describe();
    // The own entry changes at once, without waiting for the room's MemberChanged.
    if (connection->visit)
        for (RoomMember& member : connection->visit->members)
            if (member.actorNumber == LocalActorNumber())
                member.nickName = nickName;
}

void RoomClient::SetBackground(bool isBackground)
{
    if (std::exchange(connection->isBackground, isBackground) == isBackground)
        return;
    connection->Describe();
    // The room can hand on the master's role only when it has heard of this, so it doesn't wait
    // for the next sending.
    Flush();
}

void RoomClient::Flush()
{
    if (connection->line)
        connection->line->Flush();
}

void RoomClient::JoinLobby()
{
    // The line is open in both states, so it needs no check of its own.
    if (State() != ClientState::OnMasterServer && State() != ClientState::InLobby)
        return;
    connection->line->Queue(room_request::JoinLobby{});
    Flush();
}

void RoomClient::CreateRoom(std::string name, RoomOptions options)
{
    connection->Enter({.name = std::move(name), .mayCreate = true, .options = std::move(options)});
}

void RoomClient::JoinRoom(std::string name)
{
    connection->Enter({.name = std::move(name), .mayJoin = true});
}

void RoomClient::JoinOrCreateRoom(std::string name, RoomOptions options)
{
    connection->Enter({.name = std::move(name), .mayJoin = true, .mayCreate = true, .options = std::move(options)});
}

void RoomClient::LeaveRoom()
{
    if (State() != ClientState::InRoom)
        return;
    // Asked before the state changes, as AskRoom sends nothing outside InRoom. From then on other
    // requests are ignored, though the visit with its objects stays until the room's Left is
    // heard.
    connection->AskRoom(room_request::Leave{});
    connection->state = ClientState::Connecting;
    Flush();
}

const RoomInfo* RoomClient::CurrentRoom() const
{
    return connection->visit ? &connection->visit->info : nullptr;
}

std::span<const RoomMember> RoomClient::Members() const
{
    // This looks into the visit's own list, so it holds only until a member comes or goes or the
    // visit ends.
    return connection->visit ? connection->visit->members : std::span<const RoomMember>();
}

const RoomMember* RoomClient::Member(int actorNumber) const
{
    const std::span<const RoomMember> members = Members();
    const auto found = std::ranges::find(members, actorNumber, &RoomMember::actorNumber);
    return found == members.end() ? nullptr : &*found;
}

int RoomClient::LocalActorNumber() const
{
    return connection->visit ? connection->visit->localNumber : 0;
}

int RoomClient::MasterActorNumber() const
{
    return connection->visit ? connection->visit->masterNumber : 0;
}

void RoomClient::SetRoomAccess(bool isOpen, bool isVisible, int maxPlayers)
{
    connection->AskRoom(room_request::SetAccess{isOpen, isVisible, maxPlayers});
}

void RoomClient::SetMasterClient(int actorNumber)
{
    connection->AskRoom(room_request::SetMaster{actorNumber});
}

void RoomClient::CloseConnection(int actorNumber)
{
    connection->AskRoom(room_request::PutOut{actorNumber});
}

Object* RoomClient::Instantiate(std::string_view templateName, Vec2 position)
{
    return connection->Instantiate(templateName, position, false);
}

Object* RoomClient::InstantiateRoomObject(std::string_view templateName, Vec2 position)
{
    return connection->Instantiate(templateName, position, true);
}

void RoomClient::Destroy(RoomView& view)
{
    // A view that is no longer registered under its id, or belongs to another client, is ignored.
    if (FindView(view.ViewId()) == &view && view.IsMine())
        connection->Destroy(view.ViewId());
}

void RoomClient::DestroyPlayerObjects(int actorNumber)
{
    // IsMasterClient is true only with a visit, so the visit can be read after it.
    const bool rulesRaid = IsMasterClient() && connection->visit->kind == RoomKind::Raid;
    // Number 0 is kept out because ViewIdsOf would take it for the room's own objects. The ids are
    // a list of their own, so destroying doesn't disturb the loop.
    if (actorNumber != 0 && (actorNumber == LocalActorNumber() || rulesRaid))
        for (const int viewId : connection->ViewIdsOf(actorNumber))
            connection->Destroy(viewId);
}

RoomView* RoomClient::FindView(int viewId) const
{
    if (!connection->visit)
        return nullptr;
    const auto found = connection->visit->views.find(viewId);
    // An entry can outlast its object, so even a known id may give null.
    return found == connection->visit->views.end() ? nullptr : found->second.Get();
}

} // namespace game
