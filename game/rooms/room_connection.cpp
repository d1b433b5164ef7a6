/*
 * Runs a client's side of the rooms once a frame: it takes notices from the line, applies them to
 * the visit, raises the events, shares positions and then ticks the line. In a pause only the line
 * is ticked, and the notices wait. Listeners may leave, disconnect or connect anew in the middle
 * of this, so the state is checked again after events. Closing only drops the line and notes the
 * cause; the visit itself ends in the next round of events. The client makes and destroys its own
 * copies at once, and the room's answer may undo that.
 */
#include "game/rooms/room_connection.h"

#include "engine/asset/assets.h"
#include "engine/scene/template.h"
#include "game/server/network_manager.h"

namespace game {
namespace {

using namespace room_notice;

// At 60 frames a second, this shares positions 10 times a second.
constexpr int FramesBetweenPositions = 6;
/// What has piled up in the background is spread over some frames.
constexpr int MostNoticesPerFrame = 1000;

constexpr std::string_view RoomObjectFolder = "RoomObjects/";

} // namespace

// The state of the pause is read here, as the event tells only of later changes.
RoomClient::Connection::Connection(RoomClient& client) : client(client), isBackground(World::Current().IsPaused())
{
    World::Current().onPaused.Listen(*this, [&client](bool isPaused) { client.SetBackground(isPaused); });
    // It runs in real time, because the line has to be ticked during a pause too.
    Start(Serve(), Step::RealTime);
}

Routine RoomClient::Connection::Serve()
{
    while (true) {
        co_await RealSeconds(0);
        const bool isPaused = World::Current().IsPaused();
        if (!isPaused) {
            LogFailureOf([this] { RaiseEvents(); }, [] { return "an event of the rooms"; });
            // Looked at after the events, which may have ended the stay. InRoom means that there
            // is a visit.
            if (state == ClientState::InRoom && Time().frame % FramesBetweenPositions == 0)
                SharePositions();
        }
        if (line)
            line->Tick(isPaused);
    }
}

void RoomClient::Connection::RaiseEvents()
{
    // Clears the time however this ends, also when a listener throws.
    const ScopeGuard raised([this] { eventTime.reset(); });
    // Emptied before the listeners run, so that a new end which one of them causes is not lost.
    // The visit ends first, which puts onLeftRoom before onDisconnected.
    if (const std::optional<DisconnectCause> cause = std::exchange(untoldEnd, {})) {
        EndVisit();
        client.onDisconnected(*cause);
    }
    // A listener may disconnect and connect again, and then there is a new line while the old end
    // is still untold. Stopping here lets that end be raised in the next frame, before the first
    // notice of the new line.
    for (int count = 0; line && !untoldEnd && count < MostNoticesPerFrame; ++count) {
        const std::optional<RoomLine::News> news = line->TakeNotice();
        if (!news)
            return;
        eventTime = news->heardAt;
        std::visit([this](const auto& notice) { Hear(notice); }, news->notice);
    }
}

void RoomClient::Connection::SharePositions()
{
    for (const auto& [viewId, view] : visit->views) {
        if (!view || !view->sharesPosition || !view->IsMine())
            continue;
        const Vec2 position = view->Owner().WorldPosition();
        // The position is noted as it is sent, so an object at rest sends nothing more. One
        // outside the world is neither sent nor noted.
        if (IsWithinWorld(position) && std::exchange(view->receivedPosition, position) != position)
            line->Queue(room_request::Move{viewId, position});
    }
}

void RoomClient::Connection::Open(bool isOffline)
{
    state = ClientState::Connecting;
    // This replaces a line that is still there. Describe is the first request on the new one, so
    // name and background are known before the client asks for a room.
    line.emplace(isOffline, traffic);
    Describe();
    line->Flush();
}

void RoomClient::Connection::Close(DisconnectCause cause)
{
    line.reset();
    state = ClientState::Disconnected;
    // Only noted here, as this may run inside a call of the game. The visit stays readable until
    // RaiseEvents ends it.
    untoldEnd = cause;
}

void RoomClient::Connection::Describe()
{
    if (line)
        line->Queue(room_request::Describe{nickName, isBackground});
}

void RoomClient::Connection::Enter(room_request::Enter wish)
{
    if (state != ClientState::OnMasterServer && state != ClientState::InLobby)
        return;
    // Changed at once, so a second wish is ignored until the first is answered.
    state = ClientState::Connecting;
    line->Queue(wish);
    line->Flush();
}

void RoomClient::Connection::AskRoom(const RoomRequest& request)
{
    if (state == ClientState::InRoom)
        line->Queue(request);
}

Object* RoomClient::Connection::Instantiate(std::string_view templateName, Vec2 position, bool isRoomObject)
{
    // The room checks the same and more. If it refuses, its Destroyed takes away the copy that was
    // returned here.
    if (state != ClientState::InRoom || (isRoomObject && !client.IsMasterClient()) ||
        visit->views.size() >= MostObjectsInRoom || !IsWithinWorld(position))
        return nullptr;
    // The folder is optional: what follows it is the name that the rules and the other clients
    // know.
    if (templateName.starts_with(RoomObjectFolder))
        templateName.remove_prefix(RoomObjectFolder.size());

    Created created{0, isRoomObject ? 0 : visit->localNumber, std::string(templateName), position};
    // Ids come from this member's own range, as the room demands. If the last serial was 4, member
    // 3 tries 3 * ViewIdsPerMember + 5 next; the serial wraps to 0 at the end of the range, and
    // ids in use are skipped.
    do {
        visit->lastSerial = (visit->lastSerial + 1) % ViewIdsPerMember;
        created.viewId = visit->localNumber * ViewIdsPerMember + visit->lastSerial;
    } while (visit->views.contains(created.viewId));

    const Ref<Object> copy = MakeCopy(created);
    if (!copy) {
        LogError("{} is no networked template of this room", templateName);
        return nullptr;
    }
    // The others have to know of it before it sends its first call.
    AskRoom(room_request::Create{created.viewId, isRoomObject, created.templateName, position});
    copy->SetActive(true);
    return copy.Get();
}

Object* RoomClient::Connection::MakeCopy(const Created& created)
{
    // A limit of 0 means that this kind of room doesn't allow the template. It is asked before
    // anything is made, for notices from the service as well.
    if (MostCopies(visit->kind, created.templateName, created.ownerNumber == 0) == 0 ||
        !Service<Assets>().Has<Template>(created.templateName))
        return nullptr;
    // Made inactive, so the view has its client, id and owner before the callers activate it.
    Object& copy = engine::Instantiate(created.templateName, nullptr, false);
    RoomView* view = copy.Get<RoomView>();
    if (!view) {
        copy.Destroy();
        return nullptr;
    }
    // Both are set, so SharePositions doesn't take the starting place for a move.
    copy.position = view->receivedPosition = created.position;
    copy.SurviveSceneLoads();
    view->client = client;
    view->viewId = created.viewId;
    view->ownerNumber = created.ownerNumber;
    visit->views[created.viewId] = view;
    return &copy;
}

void RoomClient::Connection::Destroy(int viewId)
{
    if (state != ClientState::InRoom)
        return;
    AskRoom(room_request::Destroy{viewId});
    // The room doesn't send Destroyed back to the one who asked, so the copy has to go here. If
    // the room refuses, it sends Created again.
    DestroyCopy(viewId);
}

void RoomClient::Connection::DestroyCopy(int viewId)
{
    // The entry is taken out before the object is destroyed, so the view can't be found under its
    // id any more. Unknown ids and objects that are gone already do nothing.
    if (const auto entry = visit->views.extract(viewId); entry && entry.mapped())
        entry.mapped()->Owner().Destroy();
}

std::vector<int> RoomClient::Connection::ViewIdsOf(int ownerNumber) const
{
    std::vector<int> viewIds;
    if (visit)
        for (const auto& [viewId, view] : visit->views)
            if (view && view->ownerNumber == ownerNumber)
                viewIds.push_back(viewId);
    return viewIds;
}

void RoomClient::Connection::EndVisit()
{
    if (!visit)
        return;
    for (const int viewId : ViewIdsOf(visit->localNumber))
        DestroyCopy(viewId);
    // The room's manager was made first and goes last, as the other objects may still ask for it.
    while (!visit->views.empty())
        DestroyCopy(visit->views.rbegin()->first);
    // Reset before the event, so its listeners find no room and no members.
    visit.reset();
    client.onLeftRoom();
}

void RoomClient::Connection::Hear(const Welcome&)
{
    if (visit)
        return;
    // A connection that has succeeded allows the question again after a later end.
    hasAskedWhy = false;
    state = ClientState::OnMasterServer;
    client.onConnectedToMaster();
}

void RoomClient::Connection::Hear(const Farewell& farewell)
{
    // The service gives no reason, and would give none the next time either.
    if (farewell.cause == DisconnectCause::Other && !std::exchange(hasAskedWhy, true))
        InBackground(NetworkManager::API().TellIfShutOut());
    Close(farewell.cause);
}

void RoomClient::Connection::Hear(const RoomList& list)
{
    // While the client is on its way into a room, a list that arrives late must not set it back to
    // the lobby.
    if (list.isFirst && (state == ClientState::OnMasterServer || state == ClientState::InLobby)) {
        state = ClientState::InLobby;
        client.onJoinedLobby();
    }
    // Checked again, as a listener of onJoinedLobby may have asked for a room.
    if (state == ClientState::InLobby)
        client.onRoomListUpdate(list.rooms);
}

void RoomClient::Connection::Hear(const Joined& joined)
{
    const std::optional<RoomKind> kind = KindOfRoom(joined.room.name);
    const auto isMember = [&](int number) {
        return number > 0 && number <= LastActorNumber &&
               std::ranges::count(joined.members, number, &RoomMember::actorNumber) == 1;
    };
    // Both numbers must occur exactly once among the members. The later handlers count on that:
    // the local member is never removed, so the list is never empty, and the master can be looked
    // up.
    if (visit || !kind || !isMember(joined.localNumber) || !isMember(joined.masterNumber))
        return Close(DisconnectCause::Exception);

    visit = Visit{*kind, joined.room, joined.members, joined.localNumber, joined.masterNumber};
    state = ClientState::InRoom;
    if (joined.isCreator)
        client.onCreatedRoom();
    // A listener of onCreatedRoom may have left or disconnected already.
    if (state == ClientState::InRoom)
        client.onJoinedRoom();
}

void RoomClient::Connection::Hear(const JoinFailed&)
{
    if (visit)
        return;
    // This holds for a client that came from the lobby too, so it has to join the lobby again.
    state = ClientState::OnMasterServer;
    client.onJoinRoomFailed();
}

// Takes the notices that have no overload of their own above. Without a visit they are dropped, so
// each HearInRoom can rely on one.
void RoomClient::Connection::Hear(const auto& notice)
{
    if (visit)
        HearInRoom(notice);
}

void RoomClient::Connection::HearInRoom(const Left&)
{
    state = ClientState::Connecting;
    EndVisit();
    // Skipped if a listener of onLeftRoom has disconnected. Otherwise the client is back where a
    // Welcome puts it, which works only because the visit is gone.
    if (!untoldEnd)
        Hear(Welcome{});
}

void RoomClient::Connection::HearInRoom(const MemberEntered& entered)
{
    // Numbers rise, so one that is not above the last is a repetition, or would break the order of
    // the members.
    if (entered.member.actorNumber <= visit->members.back().actorNumber)
        return;
    visit->members.push_back(entered.member);
    visit->info.playerCount = std::ssize(visit->members);
    client.onPlayerEnteredRoom(entered.member);
}

void RoomClient::Connection::HearInRoom(const MemberChanged& changed)
{
    const auto member = std::ranges::find(visit->members, changed.member.actorNumber, &RoomMember::actorNumber);
    if (member == visit->members.end())
        return;
    *member = changed.member;
    client.onMemberChanged(changed.member);
}

void RoomClient::Connection::HearInRoom(const MemberLeft& left)
{
    if (!client.Member(left.actorNumber) || !client.Member(left.masterNumber) ||
        left.actorNumber == visit->localNumber || left.actorNumber == left.masterNumber)
        return;
    // The objects go first, while their owner is still a member.
    for (const int viewId : ViewIdsOf(left.actorNumber))
        DestroyCopy(viewId);

    // A copy, since the entry is erased before the listeners get it.
    const RoomMember leaver = *client.Member(left.actorNumber);
    std::erase_if(visit->members, [&](const RoomMember& member) { return member.actorNumber == left.actorNumber; });
    visit->info.playerCount = std::ssize(visit->members);
    const bool isNewMaster = std::exchange(visit->masterNumber, left.masterNumber) != left.masterNumber;
    client.onPlayerLeftRoom(leaver);
    // Leaving or disconnecting in the listener before this doesn't end the visit at once, so the
    // new master is still found.
    if (isNewMaster)
        client.onMasterClientSwitched(*client.Member(left.masterNumber));
}

void RoomClient::Connection::HearInRoom(const MasterSwitched& switched)
{
    if (const RoomMember* master = client.Member(switched.masterNumber)) {
        visit->masterNumber = switched.masterNumber;
        client.onMasterClientSwitched(*master);
    }
}

void RoomClient::Connection::HearInRoom(const AccessChanged& access)
{
    visit->info.isOpen = access.isOpen;
    visit->info.isVisible = access.isVisible;
    visit->info.maxPlayers = access.maxPlayers;
}

void RoomClient::Connection::HearInRoom(const Created& created)
{
    // A repeated id is ignored, so the copy here is not made twice. An owner must be a member
    // already, or nothing would remove the object when he leaves.
    if (visit->views.contains(created.viewId) || visit->views.size() >= MostObjectsInRoom ||
        !IsWithinWorld(created.position) || (created.ownerNumber != 0 && !client.Member(created.ownerNumber)))
        return;
    if (Object* copy = MakeCopy(created))
        copy->SetActive(true);
}

void RoomClient::Connection::HearInRoom(const Destroyed& destroyed)
{
    DestroyCopy(destroyed.viewId);
}

void RoomClient::Connection::HearInRoom(const Moved& moved)
{
    // Only the received position changes here, not the object's own.
    if (RoomView* view = client.FindView(moved.viewId); view && IsWithinWorld(moved.position))
        view->receivedPosition = moved.position;
}

void RoomClient::Connection::HearInRoom(const Called& called)
{
    // A call for an object that is gone is dropped. Whether it came from the controller is the
    // room's judgement and is not worked out again here.
    if (RoomView* view = client.FindView(called.viewId))
        RoomCallBase::Deliver(view->Owner(), called.name, called.sender, called.isFromController, called.arguments);
}

} // namespace game
