#include "game/town/town_network_manager.h"

#include "game/battle/battle_manager.h"
#include "game/battle/battle_messages.h"
#include "game/data/data_manager.h"
#include "game/flow/load_manager.h"
#include "game/hud/hud_messages.h"
#include "game/raid/multi_manager.h"
#include "game/rooms/town_channels.h"
#include "game/server/server_errors.h"
#include "game/ui/shown_indicator.h"
#include "game/ui/ui_manager.h"

namespace game {
namespace {

constexpr double ConnectTimeSeconds = 120;
/// A short outage is over by then; after a longer one the player may choose.
constexpr double SecondsBeforeOffer = 10;
constexpr int MaxFailConnectCount = 2;
/// Between two attempts, so that a service that refuses at once is not asked in every frame.
constexpr double RetrySeconds = 2;
constexpr double ResumeIndicatorSeconds = 0.5;
constexpr double SameChannelPanelSeconds = 1;

constexpr std::string_view TryLater = "잠시 후에 이용할 수 있습니다.";

/// For so long, unless it is stopped before.
Routine ShowIndicator(double seconds)
{
    const ShownIndicator indicator;
    co_await Seconds(seconds);
}

bool IsConnected()
{
    const ClientState state = RoomClient::Main().State();
    return state != ClientState::NeverConnected && state != ClientState::Disconnected;
}

} // namespace

void TownNetworkManager::OnStarted()
{
    RoomClient& client = RoomClient::Main();
    client.onConnectedToMaster.Listen(*this, [this] { OnConnectedToMaster(); });
    client.onDisconnected.Listen(*this, [this](DisconnectCause cause) { OnDisconnected(cause); });
    client.onRoomListUpdate.Listen(*this, [this](const std::vector<RoomInfo>& rooms) { OnRoomList(rooms); });
    client.onJoinRoomFailed.Listen(*this, [this] { OnJoinRoomFailed(); });
    client.onCreatedRoom.Listen(*this, [this] { MakeRoomObject(); });
    client.onMasterClientSwitched.Listen(*this, [this](const RoomMember&) { MakeRoomObject(); });
    client.onJoinedRoom.Listen(*this, [this] { OnJoinedRoom(); });
    client.onLeftRoom.Listen(*this, [this] { OnLeftRoom(); });

    Subscribe<ChannelChoiceType>(*this, ChannelType::ChoiceUI,
                                 [this](ChannelChoiceType channel) { EnterRoom(channel); });
    Subscribe(*this, HudEvent::LeavingRoom, [this] { Terminate(); });
    const auto tellName = [] { RoomClient::Main().SetNickName(DataManager::Instance()->account.nick); };
    Subscribe(*this, PlayerInfoChange::NickName, tellName);
    tellName();

    ShowMap();
    Connect();
}

void TownNetworkManager::Terminate()
{
    if (std::exchange(isTerminate, true))
        return;
    for (RoutineGroup* group : {&watchdog, &retry, &indicator, &loadingClose})
        group->Stop();
    if (!Service<RoomVisit>().isCreateOrJoinRoom)
        RoomClient::Main().Disconnect();
}

/// Every way to a room starts from a new connection; one that stands is closed first, and that leads back here.
void TownNetworkManager::Connect()
{
    if (isTerminate)
        return;
    retry.Stop();
    watchdog.StartUnlessRunning(ConnectTimeCheck());

    const RoomVisit& visit = Service<RoomVisit>();
    if (IsConnected())
        RoomClient::Main().Disconnect();
    else if ((hasGivenUp || visit.choiceChannel == ChannelChoiceType::Single) && !visit.isCreateOrJoinRoom)
        RoomClient::Main().GoOffline();
    else
        RoomClient::Main().Connect();
}

Routine TownNetworkManager::ConnectTimeCheck()
{
    co_await Seconds(SecondsBeforeOffer);
    OfferOfflineRoom();
    co_await Seconds(ConnectTimeSeconds - SecondsBeforeOffer);
    GiveUp();
}

/// The indicator keeps him from everything else, so he is told what it waits for, and need not wait with it.
void TownNetworkManager::OfferOfflineRoom()
{
    if (Service<RoomVisit>().isCreateOrJoinRoom || IsGameEndingOnError())
        return;
    UIManager::Instance()->ShowMessageBox(
        {.text = Tr("마을 채널에 연결하고 있습니다. 기다리지 않고 싱글채널로 이동하시겠습니까?"),
         .type = SystemMessageType::OKCANCEL,
         .onOk = [this] { EnterRoom(ChannelChoiceType::Single); },
         .isMoot = [town = Ref<TownNetworkManager>(this)] { return !town || !town->watchdog.IsRunning(); }},
        true);
}

void TownNetworkManager::OnConnectedToMaster()
{
    if (isTerminate)
        return;
    if (RoomClient& client = RoomClient::Main(); !client.IsOffline())
        JoinLobby();
    else if (Service<RoomVisit>().isCreateOrJoinRoom)
        Connect();
    else
        client.JoinOrCreateRoom(std::string(OfflineRoomName), {.maxPlayers = TownChannelPlayerCount});
}

void TownNetworkManager::OnLeftRoom()
{
    Publish(PoolDespawn::All);
    RoomClient::Main().Disconnect();
}

void TownNetworkManager::OnDisconnected(DisconnectCause cause)
{
    using enum DisconnectCause;
    if (isTerminate || IsGameEndingOnError())
        return;

    const RoomVisit& visit = Service<RoomVisit>();
    if (visit.raidRoomEnter)
        return LeaveRaid(cause == ByClient ? "방장에 의해 내보내기 됐습니다." : LostRaidNotice(cause));

    if (visit.isCreateOrJoinRoom) {
        if (cause != ByClient)
            return GiveUp();
        UIManager::Instance()->ShowingLoadingPanel(true);
        return Connect();
    }

    // An attempt that is under way shows a loading panel or the indicator already.
    if (!watchdog.IsRunning())
        indicator.Restart(ShowIndicator(ConnectTimeSeconds));
    if (cause == ByClient)
        return Connect();
    if (cause == Exception || cause == Other)
        UIManager::Instance()->ShowToast(Tr(TryLater));

    const bool wasInItsChannel =
        GetChannelValidation(visit.currentChannel) && visit.currentChannel == visit.choiceChannel;
    if (cause == Exception ? ++failConnectCount > MaxFailConnectCount : !wasInItsChannel)
        GiveUp();
    else if (watchdog.IsRunning())
        retry.Restart(Retry());
    else
        Connect();
}

/// This can go on for minutes, so a loading panel makes way for the indicator, under which the back key works.
Routine TownNetworkManager::Retry()
{
    indicator.StartUnlessRunning(ShowIndicator(ConnectTimeSeconds));
    BattleManager::RevealScene();
    co_await Seconds(RetrySeconds);
    Connect();
}

void TownNetworkManager::EnterRoom(ChannelChoiceType channel)
{
    LoadManager::Instance()->ShowSimpleLoadingPanel();
    if (const RoomInfo* room = RoomClient::Main().CurrentRoom(); room && room->name == RoomOfChannel(channel)) {
        UIManager::Instance()->ShowToast(Tr("이미 입장된 채널입니다."));
        return LoadManager::Instance()->CloseSimpleLoadingPanel(SameChannelPanelSeconds);
    }
    Service<RoomVisit>().choiceChannel = GetChannelValidation(channel) ? channel : ChannelChoiceType::Single;
    hasGivenUp = false;
    Connect();
}

/// The town goes on in the offline room; a raid cannot.
void TownNetworkManager::GiveUp()
{
    if (Service<RoomVisit>().isCreateOrJoinRoom)
        return LeaveRaid(TryLater);
    hasGivenUp = true;
    Connect();
}

void TownNetworkManager::LeaveRaid(std::string_view notice)
{
    Terminate();
    MultiManager::Instance()->LeaveForStage(notice);
}

/// The room client tells the room of it by itself.
void TownNetworkManager::OnPaused(bool isPaused)
{
    if (!isPaused && !isTerminate)
        indicator.StartBeside(ShowIndicator(ResumeIndicatorSeconds));
}

} // namespace game
