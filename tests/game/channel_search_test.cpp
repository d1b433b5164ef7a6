/*
 * Checks which town channel a player is led to, given the rooms that are open, the channel he is
 * in and the one he has chosen. Two helpers build the room lists, and one table of cases feeds
 * them to FindRoom, whose answer is compared by channel and by the exact notices.
 */
#include "game/town/channel_search.h"

#include <gmock/gmock.h>

using namespace game;

namespace {

RoomInfo Channel(int number, int players = TownChannelPlayerCount)
{
    return {fmt::format("Town_{}", number), players, TownChannelPlayerCount};
}

// With 0 no number matches, so the whole lobby is full and only the offline room is left.
std::vector<RoomInfo> AllFullBut(int free)
{
    std::vector<RoomInfo> rooms;
    for (int number = 1; number <= TownChannelCount; ++number)
        rooms.push_back(Channel(number, number == free ? 29 : 30));
    return rooms;
}

} // namespace

TEST(ChannelSearch, LeadsToAChannelWithRoomAndTellsWhyItIsNotTheChosenOne)
{
    constexpr int None = 0, Offline = 20;
    constexpr std::string_view CannotChange = "접속인원 초과로 인하여 채널 변경이 불가능합니다.";
    constexpr std::string_view CannotEnter = "접속인원 초과로 인하여 채널 입장이 불가능합니다.";
    const struct {
        const char* what;
        std::vector<RoomInfo> rooms;
        // A room with company wins over an unopened lower number: with 1 full and 3 holding four
        // players the answer is 3, not 2. If the open ones are full, the lowest unopened number is
        // taken.
        int current, choice, expected;
        // CannotChange stands for a choice that was refused, CannotEnter for a player who also
        // could not stay where he was.
        std::vector<std::string_view> notices;
    } cases[] = {
        {"an empty lobby", {}, None, None, 1},
        {"company before a lower number", {Channel(1), Channel(3, 4)}, None, None, 3},
        {"all that are open are full", {Channel(1), Channel(2)}, None, None, 3},
        {"raid rooms are no channels", {{"OnlineRaid_07130509_4821", 1, 4}}, None, None, 1},
        {"a closed channel", {{"Town_1", 1, 30, false}}, None, None, 2},
        {"a lowered limit", {{"Town_1", 2, 2}}, None, None, 2},
        {"the last place", AllFullBut(12), None, None, 12},
        {"no place at all", AllFullBut(None), None, None, Offline, {CannotEnter}},
        {"a chosen channel is opened", {Channel(1, 5)}, 7, 7, 7},
        {"back from a full one", {Channel(1, 5), Channel(5)}, 2, 5, 2, {CannotChange}},
        {"that is full too", {Channel(2), Channel(5), Channel(9, 1)}, 2, 5, 9, {CannotChange, CannotEnter}},
        {"the own has filled up", {Channel(4)}, 4, 4, 1, {CannotEnter}},
        {"from the offline room to a full one", {Channel(4)}, Offline, 4, 1, {CannotEnter}},
    };
    for (const auto& [what, rooms, current, choice, expected, notices] : cases) {
        const ChannelSearch found = FindRoom(rooms, ChannelChoiceType{current}, ChannelChoiceType{choice});
        EXPECT_EQ(static_cast<int>(found.channel), expected) << what;
        EXPECT_EQ(found.notices, notices) << what;
    }
}
