/*
 * Takes the player into a raid's room and out again, by steering the main room client and reacting
 * to its events. `SetOut` marks the player as being in a raid and starts a routine that goes
 * through the town to the lobby and then creates or joins the room. `OnJoinedRoom` takes over from
 * there and watches over the objects the raid needs. Leaving goes by `LeaveForStage`, while
 * `ExitRoom` lets go of the connection. The flags in `RoomVisit` hold all this together: most
 * handlers do nothing unless `isCreateOrJoinRoom` is set, and `ForgetRaid` clears it.
 */
#include "game/raid/multi_manager.h"

#include "game/avatar/network_player.h"
#include "game/chat/chat.h"
#include "game/core/audio_manager.h"
#include "game/core/constants.h"
#include "game/core/game_manager.h"
#include "game/data/data_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/hud/hud_messages.h"
#include "game/hud/scene_moves.h"
#include "game/raid/raid_absences.h"
#include "game/raid/raid_battle_manager.h"
#include "game/raid/raid_result.h"
#include "game/raid/waiting_room.h"
#include "game/rooms/room_visit.h"
#include "game/server/network_manager.h"
#include "game/skills/buffs.h"
#include "game/ui/refusal.h"
#include "game/ui/shown_indicator.h"
#include "game/ui/ui_manager.h"

namespace game {
namespace {

bool IsCreateOrJoinRoom()
{
    return Service<RoomVisit>().isCreateOrJoinRoom;
}

/// The town brings every new connection to the lobby, and leaves it there for the raid.
Task<> ReachLobby()
{
    UIManager::Instance()->CloseAllStack();
    if (GameManager::Instance()->IsTownScene()) {
        // Hanging up makes the town connect anew, and with the raid's flag set that connection
        // stays in the lobby, which is awaited below.
        RoomClient::Main().Disconnect();
    } else {
        // Nothing else may be started while the stage saves.
        const ShownIndicator indicator;
        Publish(HudEvent::AutoBossOff);
        GoingTown();
        co_await Until([] { return GameManager::Instance()->IsTownScene(); });
    }
    co_await Until([] { return RoomClient::Main().State() == ClientState::InLobby; });
}

/// The last member takes the room off the lobby's lists at once.
void BreakRoom()
{
    RoomClient& client = RoomClient::Main();
    if (client.IsMasterClient() && client.Members().size() == 1) {
        client.SetRoomAccess(false, false, 0);
        // Sent at once, because `ExitRoom` disconnects right after this.
        client.Flush();
    }
}

} // namespace

void MultiManager::OnCreated()
{
    RoomClient& client = RoomClient::Main();
    client.onJoinedRoom.Listen(*this, [this] { OnJoinedRoom(); });
    client.onLeftRoom.Listen(*this, [this] { OnLeftRoom(); });
    client.onDisconnected.Listen(*this, [this](DisconnectCause cause) { OnDisconnected(cause); });
    Subscribe(*this, HudEvent::LeavingRoom, [this] { ExitRoom(); });
}

void MultiManager::CreateRoom(RaidRoom room)
{
    SetOut(CreateRoomRoutine(std::move(room)));
}

void MultiManager::JoinRoom(std::string name)
{
    SetOut(JoinRoomRoutine(std::move(name)));
}

// A second press while the first is still under way is dropped without a word. The flag is set
// before the routine starts, since the town looks at it when it connects.
void MultiManager::SetOut(Routine way)
{
    RoomVisit& visit = Service<RoomVisit>();
    if (visit.raidRoomEnter)
        return TellRefusal("이미 접속중인 방입니다.");
    if (std::exchange(visit.isCreateOrJoinRoom, true))
        return;
    visit.raidEnterSound = true;
    entering.Restart(std::move(way));
}

Routine MultiManager::CreateRoomRoutine(RaidRoom room)
{
    co_await ReachLobby();
    const std::string name = room.NameAt(floor<std::chrono::seconds>(World::Current().UtcNow()));
    const auto chat = co_await NetworkManager::API().LoadChatID(name);
    if (!chat) {
        // With the raid given up, the town takes its next connection into a channel.
        ForgetRaid();
        RoomClient::Main().Disconnect();
        AudioManager::Instance()->PlayPlayList("townBGM");
        co_return TellRefusal("방을 만들지 못했습니다. 잠시 후 다시 시도해 주세요.");
    }

    room.chatId = chat->channelId;
    // The connection may have been lost and renewed while the chat's id was on its way, so the
    // lobby is awaited again.
    co_await Until([] { return RoomClient::Main().State() == ClientState::InLobby; });
    RoomClient::Main().CreateRoom(name,
                                  room.Options(TableManager::Instance()->commonData.GetOnlineRaidMaxPlayerCount()));
}

Routine MultiManager::JoinRoomRoutine(std::string name)
{
    co_await ReachLobby();
    RoomClient::Main().JoinRoom(name);
}

// `isLeaving` stays set until `ForgetRaid`, so a disconnection on the way out neither starts a
// second departure nor shows a second notice.
void MultiManager::LeaveForStage(std::string_view notice)
{
    if (!IsCreateOrJoinRoom() || std::exchange(isLeaving, true))
        return;
    entering.Stop();
    ClearAllMutationDeBuff();
    UIManager::Instance()->CloseAllStack();
    // An account at stage 0 goes to stage 1.
    EnterQuickStage(std::max<int64_t>(DataManager::Instance()->account.stage, 1));
    if (!notice.empty())
        UIManager::Instance()->ShowStringMessageBox({.text = Tr(notice), .okText = Tr("닫기")});
}

void MultiManager::ExitOnlineRaid()
{
    PlaySound(Sfx::Click);
    UIManager::Instance()->ShowMessageBox({Tr("이대로 철수하면 보상을 수령할 수 없습니다.\r\n철수하시겠습니까?"),
                                           SystemMessageType::OKCANCEL, [this] { LeaveForStage(); }},
                                          true);
}

void MultiManager::ExitRoom()
{
    if (!IsCreateOrJoinRoom())
        return;
    entering.Stop();
    // The order matters. With the raid forgotten first, `OnDisconnected` finds nothing to leave,
    // and `BreakRoom` needs the connection that the last line gives up.
    ForgetRaid();
    BreakRoom();
    RoomClient::Main().Disconnect();
}

void MultiManager::ForgetRaid()
{
    RoomVisit& visit = Service<RoomVisit>();
    visit.isCreateOrJoinRoom = visit.raidRoomEnter = visit.raidEnterSound = false;
    isLeaving = isKick = false;
}

void MultiManager::SetReady()
{
    if (RaidMember* own = RaidMember::Local(); own && !isLeaving)
        own->SetIsReady();
}

void MultiManager::SendChattingMsg()
{
    const RoomInfo* room = RoomClient::Main().CurrentRoom();
    // Outside a room the test ends before the exchange, so the one invitation is not used up.
    if (!room || !std::exchange(sendChatting, false))
        return TellRefusal("방 홍보는 1회만 가능합니다.");

    const RaidRoom raid = RaidRoom::Of(*room);
    const Text line = raid.entryCode.empty()
                          ? Tr("연합레이드 {0}단계 방으로 초대합니다.", raid.level)
                          : Tr("[입장코드:{0}] 연합레이드 {1}단계 방으로 초대합니다.", raid.entryCode, raid.level);
    ChattingControlManager::Instance()->SendRaidChatText(line.ToString());
}

// The same client joins the town's channels, and those are ignored here.
void MultiManager::OnJoinedRoom()
{
    if (!IsCreateOrJoinRoom() || !RoomClient::Main().CurrentRoom())
        return;
    // Whoever is master at the moment of joining has made the room, so a member who becomes master
    // later gets no invitation to send.
    sendChatting = RoomClient::Main().IsMasterClient();
    ShowOnlineRaidTownPanel();
    watching.StartBeside(HangUpWhenGone(NetworkPlayer::Own));
    watching.StartBeside(HangUpWhenGone(OnlineRaidBattleManager::Instance));
}

/// A master can remove a member's avatar, or the raid itself, and leave him in a room where he can do nothing any more.
Routine MultiManager::HangUpWhenGone(std::function<Component*()> find)
{
    // Waits for the object to appear first, as it may not exist yet right after joining; otherwise
    // its absence would pass for its loss. `OnLeftRoom` stops the watch, so an ordinary departure
    // does not hang up through here.
    co_await Until([&] { return find() != nullptr; });
    const Ref<Component> needed = find();
    co_await Until([&] { return !needed; });
    RoomClient::Main().Disconnect();
}

/// Whoever is put out of a room stays connected. Hanging up leads him the way of a lost connection: here in the raid's
/// scene, and through the town's manager in the waiting room.
void MultiManager::OnLeftRoom()
{
    watching.Stop();
    CloseOnlineRaidTownPanel();
    if (isKick)
        LeaveForStage(AwayFromRaidText);
    else if (GameManager::Instance()->IsMultiBattleSceneMode())
        RoomClient::Main().Disconnect();
}

// Once the raid's result is shown, the player may stay and read it without a connection. A
// disconnection of the client's own making needs no explanation, so the notice stays empty.
void MultiManager::OnDisconnected(DisconnectCause cause)
{
    if (GameManager::Instance()->IsMultiBattleSceneMode() && !IsOnlineRaidClearShown())
        LeaveForStage(cause == DisconnectCause::ByClient ? "" : LostRaidNotice(cause));
}

void MultiManager::OnPaused(bool isPaused)
{
    if (!IsCreateOrJoinRoom())
        return;
    // The service learns of the absence here, and the members through the call below. The raid's
    // object may not exist yet, and then the service's word has to do.
    RoomClient::Main().SetBackground(isPaused);
    if (RaidAbsences* absences = RaidAbsences::Instance())
        absences->PauseGame(isPaused);
    // Both messages must go out now, as the game may not run again for a while once it is in the
    // background.
    RoomClient::Main().Flush();
}

} // namespace game
