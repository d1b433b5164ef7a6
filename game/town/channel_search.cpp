/*
 * Settles which town channel to join and gathers the texts that explain a detour. `FindRoom` may
 * first swap a full choice for the current channel, and searches through `AnyChannelWithRoom` only
 * if that one is full too or nothing was asked for.
 */
#include "game/town/channel_search.h"

#include "game/rooms/town_channels.h"

namespace game {
namespace {

constexpr std::string_view CannotChange = "접속인원 초과로 인하여 채널 변경이 불가능합니다.";
constexpr std::string_view CannotEnter = "접속인원 초과로 인하여 채널 입장이 불가능합니다.";

ChannelChoiceType AnyChannelWithRoom(std::span<const RoomInfo> rooms)
{
    std::vector<ChannelChoiceType> candidates;
    for (const RoomInfo& room : rooms)
        candidates.push_back(ChannelOfRoom(room.name));
    // Listed channels come up a second time here, which does no harm: a full one just fails the
    // same test again.
    for (int number = 1; number <= TownChannelCount; ++number)
        candidates.push_back(ChannelChoiceType{number});

    for (const ChannelChoiceType channel : candidates)
        if (GetChannelValidation(channel) && !IsChannelFull(rooms, channel))
            return channel;
    return ChannelChoiceType::Single;
}

} // namespace

ChannelSearch FindRoom(std::span<const RoomInfo> rooms, ChannelChoiceType current, ChannelChoiceType choice)
{
    std::vector<std::string_view> notices;
    if (GetChannelValidation(choice) && IsChannelFull(rooms, choice) && GetChannelValidation(current) &&
        current != choice) {
        notices.push_back(CannotChange);
        choice = current;
    }
    if (choice != ChannelChoiceType::None && !IsChannelFull(rooms, choice))
        return {choice, notices};

    const ChannelChoiceType found = AnyChannelWithRoom(rooms);
    // If choice and current channel are both full, this text follows `CannotChange`, so two
    // notices go back.
    if (choice != ChannelChoiceType::None || found == ChannelChoiceType::Single)
        notices.push_back(CannotEnter);
    return {found, notices};
}

} // namespace game
