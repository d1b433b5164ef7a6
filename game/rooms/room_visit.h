#pragma once

#include "game/core/event_bus.h"

// What town, raid, chat and the settings page know of each other's rooms.

namespace game {

constexpr int TownChannelCount = 19;
constexpr int TownChannelPlayerCount = 30;
constexpr std::string_view TownRoomPrefix = "Town_";
constexpr std::string_view RaidRoomPrefix = "OnlineRaid_";
constexpr std::string_view OfflineRoomName = "SingleMode";

/// The numbers between these two are the town's channels.
enum class ChannelChoiceType { None = 0, Single = TownChannelCount + 1 };

constexpr bool GetChannelValidation(ChannelChoiceType channel)
{
    return channel > ChannelChoiceType::None && channel < ChannelChoiceType::Single;
}

/// `Service<RoomVisit>()`; it outlasts the scenes.
struct RoomVisit {
    ChannelChoiceType currentChannel = ChannelChoiceType::None; ///< Of the town room joined last.
    ChannelChoiceType choiceChannel = ChannelChoiceType::None;  ///< Asked for.
    bool isCreateOrJoinRoom = false;                            ///< In a raid room, or on the way to one.
    bool raidRoomEnter = false;                                 ///< In a raid's waiting room.
    bool raidEnterSound = false; ///< The town keeps its music off for the waiting room's.
};

enum class ChannelType {
    ChoiceUI, ///< The player has picked a channel.
    ChatJoin, ///< The chat follows into a channel, or with a text into the raid room's chat of that id.
};

enum class MultiRefresh { ReadyPlayerList };

} // namespace game

CHANNEL(game::EventBus<game::ChannelType, game::ChannelChoiceType>);
CHANNEL(game::EventBus<game::ChannelType, std::string>);
CHANNEL(game::EventBus<game::MultiRefresh>);
