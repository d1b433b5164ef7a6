/*
 * Takes the player into a town channel or a raid's room and sets the place up around him.
 * JoinLobby asks for the room list, OnRoomList picks a channel from it and asks to join, and the
 * answer ends in OnJoinedRoom or OnJoinRoomFailed. A failed channel is remembered in `refused` and
 * the round starts again, until a join succeeds or the choice falls on Single. RoomVisit carries
 * the chosen and the current channel between these steps, and its isCreateOrJoinRoom tells a raid
 * from the town throughout.
 */
#include "game/avatar/network_player.h"
#include "game/battle/battle_manager.h"
#include "game/battle/map_binding.h"
#include "game/battle/monster_places.h"
#include "game/chat/chat.h"
#include "game/core/game_manager.h"
#include "game/data/data_manager.h"
#include "game/hud/stage_name.h"
#include "game/hud/ui_control_manager.h"
#include "game/raid/raid_battle_manager.h"
#include "game/raid/raid_rooms.h"
#include "game/rooms/town_channels.h"
#include "game/town/channel_search.h"
#include "game/town/town_battle_manager.h"
#include "game/town/town_elements.h"
#include "game/town/town_network_manager.h"
#include "game/ui/ui_manager.h"

namespace game {
namespace {

/// The offline room is there at once, and would else be shown before its figures have settled.
constexpr double OfflineLoadingSeconds = 1;

// Single mode hides the entry code. A room "A" of level 3 with the code 77 reads "A 3단계 [입장코드 :
// 77]"; a room without a title yields an empty text.
Text RaidRoomTitle(const RaidRoom& room)
{
    if (room.title.empty())
        return {};
    const Text title = Raw(room.title + " ") + Tr("{0}단계", room.level);
    if (room.isSingle)
        return title + Tr(" [싱글모드]");
    return room.entryCode.empty() ? title : title + Tr(" [입장코드 : {0}]", room.entryCode);
}

Text ChannelTitle(ChannelChoiceType channel)
{
    return GetChannelValidation(channel) ? Tr("강남역 본부 - {0}채널", static_cast<int>(channel))
                                         : Tr("강남역 본부 - 싱글채널");
}

// The popups are waited for first, and the offline second counts only from then on.
Routine WaitLoadingClose(bool isOfflineMode)
{
    co_await Until([] { return GameManager::Instance()->isDoneShowingPopup; });
    co_await Seconds(isOfflineMode ? OfflineLoadingSeconds : 0);
    BattleManager::RevealScene();
}

} // namespace

// Null while no map is enabled, or when the map has no town elements; callers must check.
TownElementControl* TownNetworkManager::TownElements() const
{
    const Loan& map = BattleManager::Instance()->enableMap;
    return map ? map->Get<TownElementControl>() : nullptr;
}

void TownNetworkManager::ShowMap()
{
    const std::string wanted = Service<RoomVisit>().isCreateOrJoinRoom ? RaidLobbyMap : TownMap;
    // The map is spawned only if it differs from the one last asked for, so moving between
    // channels keeps the town standing.
    if (std::exchange(shownMap, wanted) != wanted && !BattleManager::Instance()->MapSpawn(wanted))
        LogError("{} is no map", wanted);
}

void TownNetworkManager::JoinLobby()
{
    // Raised before the request, so that the list it brings finds the flag set.
    awaitsRoomList = true;
    RoomClient::Main().JoinLobby();
}

void TownNetworkManager::OnRoomList(std::vector<RoomInfo> rooms)
{
    RoomVisit& visit = Service<RoomVisit>();
    // The flag is lowered by the first list, whatever else holds. Later lists therefore cannot
    // start a second join.
    if (!std::exchange(awaitsRoomList, false) || visit.isCreateOrJoinRoom || isTerminate)
        return;
    // Channels that failed in this round are entered as closed rooms, ahead of the service's own
    // entries.
    for (const ChannelChoiceType channel : refused)
        rooms.insert(rooms.begin(), {.name = RoomOfChannel(channel), .isOpen = false});

    const auto [channel, notices] = FindRoom(rooms, visit.currentChannel, visit.choiceChannel);
    for (const std::string_view notice : notices)
        UIManager::Instance()->ShowToast(Tr(notice));
    if (channel == ChannelChoiceType::Single)
        return GiveUp();

    // Kept for the answer: OnJoinedRoom makes it the current channel, and OnJoinRoomFailed adds it
    // to the refused ones.
    visit.choiceChannel = channel;
    // The service opens every channel with the same options.
    RoomClient::Main().JoinOrCreateRoom(RoomOfChannel(channel), {});
}

void TownNetworkManager::OnJoinRoomFailed()
{
    if (isTerminate)
        return;
    // A raid is one particular room, so there is no other to try as there is among channels.
    if (Service<RoomVisit>().isCreateOrJoinRoom)
        return LeaveRaid("인원이 가득 차 입장할 수 없습니다.");
    refused.push_back(Service<RoomVisit>().choiceChannel);
    JoinLobby();
}

/// The room's creator does so. A room can outlast him, so any later master makes up for an object that is missing.
void TownNetworkManager::MakeRoomObject()
{
    const bool isRaid = Service<RoomVisit>().isCreateOrJoinRoom;
    // The check for an existing instance keeps a later master from making a second one.
    if (isRaid ? !OnlineRaidBattleManager::Instance() : !TownBattleManager::Instance())
        RoomClient::Main().InstantiateRoomObject(isRaid ? "OnlineRaidBattleManager" : "TownBattleManager", {});
}

void TownNetworkManager::OnJoinedRoom()
{
    RoomClient& client = RoomClient::Main();
    if (isTerminate || !client.CurrentRoom())
        return;
    // A successful join ends the round: the refused channels may be tried again next time, and
    // neither the watchdog nor the indicator goes on.
    failConnectCount = 0;
    refused.clear();
    watchdog.Stop();
    indicator.Stop();

    // Comes before TownElements, which reads the spawn points from the enabled map. A map without
    // town elements gets its spawn from MonsterPlaces instead.
    ShowMap();
    const TownElementControl* town = TownElements();
    client.Instantiate(NetworkPlayer::TemplateName,
                       town ? town->GetRandomSpawn() : MonsterPlaces::Instance()->GetMapRandomSpawn());
    loadingClose.Restart(WaitLoadingClose(client.IsOffline()));

    if (RoomVisit& visit = Service<RoomVisit>(); visit.isCreateOrJoinRoom) {
        const RaidRoom room = RaidRoom::Of(*client.CurrentRoom());
        Hud<StageName>().SetPlace(RaidRoomTitle(room));
        Publish(ChannelType::ChatJoin, room.chatId);
    } else {
        // Offline no channel was really joined, so the title and the chat must go by Single and
        // not by the choice.
        visit.currentChannel = client.IsOffline() ? ChannelChoiceType::Single : visit.choiceChannel;
        Hud<StageName>().SetPlace(ChannelTitle(visit.currentChannel));
        Publish(ChannelType::ChatJoin, visit.currentChannel);
    }
    ChattingControlManager::Instance()->SetChatDefaultMsg();
    Publish(UI::ChannelRefresh);
    DataManager::Instance()->InitializeAttr();
}

} // namespace game
