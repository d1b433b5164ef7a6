#include "engine/scene/template.h"
#include "engine/widget/label.h"
#include "engine/widget/toggle.h"
#include "game/core/audio_manager.h"
#include "game/core/game_manager.h"
#include "game/rooms/room_client.h"
#include "game/rooms/town_channels.h"
#include "game/ui/ui_manager.h"

namespace game {
namespace {

/// Fetches the lobby's rooms with a connection of its own, as the town's is in a room or not there at all.
class RoomListPuller : public Mortal {
public:
    /// `receive` is called once, or never if the service cannot be reached.
    explicit RoomListPuller(std::function<void(const std::vector<RoomInfo>&)> receive)
    {
        client.onConnectedToMaster.Listen(*this, [this] { client.JoinLobby(); });
        client.onRoomListUpdate.Listen(*this, [this, receive](const std::vector<RoomInfo>& rooms) {
            client.onRoomListUpdate.Forget(*this);
            receive(rooms);
            client.Disconnect();
        });
        client.Connect();
    }

private:
    RoomClient client;
};

/// The settings' tab with a toggle for each of the town's channels, and a last one for the offline room.
class ChannelList : public Component {
    void OnCreated() override
    {
        selector = Owner().Get<ToggleGroup>();
        selector->onChanged.Listen(*this, [this](int index) { Choose(ChannelChoiceType{index + 1}); });
        SubscribeWhileShown(*this, UI::ChannelRefresh, [this] { ChannelRefresh(); });
        ShowPlayerCounts();
    }

    void OnActivated() override { Start(RefreshOnceShown(), Step::Frame, EndsOn::Deactivation); }
    void OnDeactivated() override { roomPoller.reset(); }

    /// The page shows all its tabs for a moment while it is made.
    Routine RefreshOnceShown()
    {
        ShowCurrentChannel();
        co_await NextFrame();
        ChannelRefresh();
    }

    void ChannelRefresh()
    {
        ShowCurrentChannel();
        roomPoller.emplace([this](const std::vector<RoomInfo>& rooms) {
            roomInfos = rooms;
            ShowPlayerCounts();
        });
    }

    void ShowCurrentChannel()
    {
        const ChannelChoiceType current = Service<RoomVisit>().currentChannel;
        selector->Select(static_cast<int>(GetChannelValidation(current) ? current : ChannelChoiceType::Single) - 1,
                         Notify::Nobody);
    }

    void ShowPlayerCounts()
    {
        const std::vector<Toggle*> toggles = selector->Toggles();
        for (int number = 1; number <= TownChannelCount; ++number) {
            const int count = ChannelPlayerCount(roomInfos, ChannelChoiceType{number});
            toggles.at(number - 1)
                ->Owner()
                .Get<Label>()
                ->SetText(Raw(fmt::format("Ch. {}\n[{}/{}]", number, count, TownChannelPlayerCount)));
        }
    }

    /// Empty if the player may go there.
    std::string_view Refusal(ChannelChoiceType channel) const
    {
        if (!GameManager::Instance()->IsTownScene())
            return "스테이지에서는 채널변경이 불가합니다.";
        if (RoomClient::Main().State() != ClientState::InRoom || Service<RoomVisit>().isCreateOrJoinRoom)
            return "채널 변경중 입니다";
        return IsChannelFull(roomInfos, channel) ? "유저수 초과로 입장하실 수 없습니다." : "";
    }

    void Choose(ChannelChoiceType channel)
    {
        PlaySound(Sfx::Click);
        const std::string_view refusal = Refusal(channel);
        if (refusal.empty())
            return Publish(ChannelType::ChoiceUI, channel);
        UIManager::Instance()->ShowToast(Tr(refusal));
        ShowCurrentChannel();
    }

    ToggleGroup* selector = nullptr;
    std::vector<RoomInfo> roomInfos;
    std::optional<RoomListPuller> roomPoller;
};

} // namespace

COMPONENT(ChannelList);

} // namespace game
