/*
 * Turns clients' requests into changes of rooms, and what comes of them into notices. A batch goes
 * through Receive into the inbox; ReadInbox unpacks it, charges each request and hands it to an
 * Obey overload. Entering, leaving and changes of access run inside Change, which informs the
 * lobby and drops a room that has become empty. Tell only gathers notices, and SendWhatWaits
 * passes them to the wires once the work is done. The hub's lists hold plain pointers, so a
 * connection has to be out of them before it is gone.
 */
#include "game/rooms/room_hub.h"

#include <algorithm>
#include <utility>

namespace game {
namespace {

using namespace room_notice;

// The seconds for which a client may be silent. One in the foreground speaks every second unless it is loading.
constexpr double SilenceInForeground = 20;
constexpr double SilenceInBackground = 300;
constexpr double SilenceOfMasterInBackground = 5;

constexpr size_t MostRooms = 500; ///< Of one audience; the town's channels can be opened beyond it.
constexpr size_t MostConnectionsOfPlayer = 4;
constexpr size_t LongestGameVersion = 32;

/// A few bytes can ask for a whole list, so a batch must not be able to ask without end.
constexpr size_t MostUnsentBytes = 512 << 10;

/// Of full size. An honest client never has so much more to say than its share.
constexpr size_t MostWaitingBatches = 64;

} // namespace

RoomHub::Connection::Connection(RoomHub& hub, std::string userId, Wire wire, std::string applicationId)
    : hub(hub), wire(std::move(wire)), audience{std::move(applicationId)}, longestSilence(SilenceInForeground)
{
    member.userId = std::move(userId);
    if (const auto older = hub.ConnectionsOf(member.userId); older.size() >= MostConnectionsOfPlayer)
        older.front()->HangUp(DisconnectCause::Other);
    hub.connections.push_back(this);
    hub.ForgetWholeAllowances();
    hub.SendWhatWaits();
}

RoomHub::Connection::~Connection()
{
    std::erase(hub.connections, this);
    LeaveRoom();
    // The waiting list may still name this connection, so it has to be emptied before the memory
    // goes.
    hub.SendWhatWaits();
}

void RoomHub::Connection::Receive(std::string_view batch)
{
    if (hasEnded)
        return;
    // Small batches are joined, so that tiny ones do not use up the limit on waiting batches. A
    // batch is just packed requests end to end, so the joined text still unpacks.
    if (!inbox.empty() && inbox.back().size() + batch.size() <= MostRoomBatchBytes)
        inbox.back() += batch;
    else
        inbox.emplace_back(batch);
    ReadInbox();
}

void RoomHub::Connection::Tick(double silentSeconds)
{
    if (silentSeconds > longestSilence)
        HangUp(DisconnectCause::ServerTimeout);
    else if (!inbox.empty())
        ReadInbox();
}

/// As far as the member's share of the room's relays lasts. The rest waits, so nothing is lost or overtaken.
void RoomHub::Connection::ReadInbox()
{
    // Found by user id, so all connections of a player draw on one allowance. The reference holds
    // while requests are obeyed, since entries are erased only when a connection is made.
    RoomAllowance& allowance = hub.allowances[member.userId];
    allowance.Refill(hub.clock());
    relays.Refill(hub.clock());

    for (; !inbox.empty(); inbox.pop_front()) {
        const std::optional<std::vector<RoomRequest>> requests = UnpackRequests(inbox.front());
        if (!requests || inbox.size() > MostWaitingBatches)
            return HangUp(DisconnectCause::Other);
        for (auto request = requests->begin(); request != requests->end(); ++request) {
            // Relays are charged before the allowance, so a request that has to wait has cost
            // nothing there yet. It goes back with all that follow: if the third of five finds too
            // little left, the batch becomes requests three to five, and the next Receive or Tick
            // tries again.
            if (room && !relays.Spend(RelayedBytes(*request))) {
                inbox.front().clear();
                for (; request != requests->end(); ++request)
                    inbox.front() += PackRequest(*request);
                return hub.SendWhatWaits();
            }
            const bool isHello = std::holds_alternative<room_request::Hello>(*request);
            if (isHello == hasSaidHello || unsent.size() > MostUnsentBytes ||
                !allowance.Spend(*request, room && room->Kind() == RoomKind::Raid))
                return HangUp(DisconnectCause::Other);
            std::visit([this](const auto& wish) { Obey(wish); }, *request);
        }
    }
    hub.SendWhatWaits();
}

void RoomHub::Connection::Tell(std::string_view notices)
{
    if (unsent.empty())
        hub.waiting.push_back(this);
    unsent += notices;
}

void RoomHub::Connection::Obey(const room_request::Hello& hello)
{
    hasSaidHello = true;
    audience.gameVersion = hello.gameVersion.substr(0, LongestGameVersion);
    Tell(PackNotice(Welcome{}));
}

void RoomHub::Connection::Obey(const room_request::Ping&)
{
    Tell(PackNotice(Pong{}));
}

void RoomHub::Connection::Obey(const room_request::Describe& description)
{
    const bool wasBackground = std::exchange(member.isBackground, description.isBackground);
    const std::string oldNickName = std::exchange(member.nickName, PlainNickName(description.nickName));
    // The limit is chosen at the step into the background: 5 seconds for the master of a room, 300
    // for others. A further description from the background leaves it alone, even if the master
    // has changed since.
    if (!member.isBackground)
        longestSilence = SilenceInForeground;
    else if (!wasBackground)
        longestSilence = room && room->IsMaster(*this) ? SilenceOfMasterInBackground : SilenceInBackground;
    if (room && (wasBackground != member.isBackground || oldNickName != member.nickName))
        room->Describe(*this, wasBackground);
}

void RoomHub::Connection::Obey(const room_request::JoinLobby&)
{
    if (room)
        return;
    isInLobby = true;
    RoomList list{.isFirst = true};
    if (const auto found = hub.roomsByAudience.find(audience); found != hub.roomsByAudience.end())
        for (const auto& [name, listed] : found->second)
            if (listed.IsListed())
                list.rooms.push_back(listed.Listing());
    Tell(PackNotice(list));
}

void RoomHub::Connection::Obey(const room_request::Enter& wish)
{
    if (room)
        return;
    isInLobby = false;
    // A player is in one room at a time. One who is back after a broken connection takes its own place.
    for (Connection* earlier : hub.ConnectionsOf(member.userId))
        if (earlier->room)
            earlier->HangUp(DisconnectCause::Other);

    // Looked up only now, because hanging up an earlier connection may free a place or erase the
    // very room, and a pointer from before would dangle.
    room = hub.FindOrOpen(audience, wish);
    if (room)
        hub.Change(audience, *room, [this] { room->Admit(*this); });
    else
        Tell(PackNotice(JoinFailed{}));
}

void RoomHub::Connection::Obey(const room_request::Leave&)
{
    if (room)
        Tell(PackNotice(Left{}));
    LeaveRoom();
}

void RoomHub::Connection::Obey(const room_request::SetAccess& access)
{
    if (room)
        hub.Change(audience, *room, [&] { room->Obey(*this, access); });
}

void RoomHub::Connection::Obey(const room_request::PutOut& wish)
{
    if (!room || !room->IsRuledBy(*this))
        return;
    // Those put out get a Left as if they had asked for it, and keep their connection.
    for (Connection* other : hub.connections)
        if (other != this && other->room == room && other->member.actorNumber == wish.actorNumber)
            other->Obey(room_request::Leave{});
}

// Runs outside Change, so a request that can alter what the lobby sees needs an overload of its
// own, as SetAccess has.
void RoomHub::Connection::Obey(const auto& request)
{
    if (room)
        room->Obey(*this, request);
}

void RoomHub::Connection::LeaveRoom()
{
    // The pointer is cleared first, because Change may erase the room, and because a second call
    // must do nothing.
    if (Room* left = std::exchange(room, nullptr))
        hub.Change(audience, *left, [&] { left->Remove(*this); });
}

// Only the first call counts. The Farewell is told after leaving and sent before the wire closes,
// so it is the last notice the client gets.
void RoomHub::Connection::HangUp(DisconnectCause cause)
{
    if (std::exchange(hasEnded, true))
        return;
    inbox.clear();
    std::erase(hub.connections, this);
    LeaveRoom();
    Tell(PackNotice(Farewell{cause}));
    hub.SendWhatWaits();
    wire.close();
}

Room* RoomHub::FindOrOpen(const RoomAudience& audience, const room_request::Enter& wish)
{
    const std::optional<RoomKind> kind = KindOfRoom(wish.name);
    if (!kind || (kind == RoomKind::Offline) != (serves == Serves::OfflineRoom))
        return nullptr;

    if (const auto rooms = roomsByAudience.find(audience); rooms != roomsByAudience.end()) {
        if (const auto found = rooms->second.find(wish.name); found != rooms->second.end())
            return wish.mayJoin && found->second.HasPlace() ? &found->second : nullptr;
        if (kind == RoomKind::Raid && rooms->second.size() >= MostRooms)
            return nullptr;
    }
    const std::optional<RoomOptions> options = AcceptedOptions(wish.name, wish.options);
    if (!wish.mayCreate || !options)
        return nullptr;
    // Reached only when the checks have passed, so a refusal leaves no empty map behind. A map
    // keeps its entries in place, so the pointers held by connections last until the room is
    // erased.
    return &roomsByAudience[audience].try_emplace(wish.name, wish.name, *kind, *options).first->second;
}

void RoomHub::Change(const RoomAudience& audience, Room& room, const std::function<void()>& change)
{
    const bool wasListed = room.IsListed();
    const RoomInfo before = room.Listing();
    change();
    const RoomInfo after = room.Listing();
    // A room that has just been hidden is still told of this once.
    if ((wasListed || room.IsListed()) && !SameFields(before, after)) {
        const std::string update = PackNotice(RoomList{.rooms = {after}});
        for (Connection* connection : connections)
            if (connection->isInLobby && connection->audience == audience)
                connection->Tell(update);
    }

    // The caller must not use the room after this, as it may be gone.
    if (room.IsEmpty()) {
        Rooms& rooms = roomsByAudience.at(audience);
        rooms.erase(after.name);
        if (rooms.empty())
            roomsByAudience.erase(audience);
    }
}

std::vector<RoomHub::Connection*> RoomHub::ConnectionsOf(std::string_view userId) const
{
    std::vector<Connection*> found = connections;
    std::erase_if(found, [&](const Connection* connection) { return connection->member.userId != userId; });
    return found;
}

void RoomHub::ForgetWholeAllowances()
{
    const UtcTime now = clock();
    // Allowances are otherwise refilled only when their player's requests are read, so without
    // this those of absent players would never become whole and be dropped.
    for (auto& [userId, allowance] : allowances)
        allowance.Refill(now);
    std::erase_if(allowances, [](const auto& entry) { return entry.second.IsWhole(); });
}

void RoomHub::SendWhatWaits()
{
    // Each unsent text is emptied as it is sent, so the next Tell lists its connection anew. A
    // call back into the hub from here could alter the list under the loop.
    for (Connection* connection : waiting)
        connection->wire.send(std::exchange(connection->unsent, {}));
    waiting.clear();
}

} // namespace game
