#include "game/rooms/room_allowance.h"

namespace game {
namespace {

using namespace room_request;

// Of all members of a room together. The master of a busy raid needs half of his share, and everybody else far less.
constexpr double RelayedBytesPerSecond = 128 << 10;
constexpr double MostRelayedBytesAtOnce = 384 << 10;

/// At most so much travels with a call beside its name and its arguments.
constexpr size_t FrameBytes = 40;

} // namespace

void RoomAllowance::Refill(UtcTime now)
{
    upheavals.Refill(now);
    chores.Refill(now);
}

bool RoomAllowance::Spend(const RoomRequest& request, bool isInRaid)
{
    return std::visit(
        Overloaded{
            [](const room_request::Call&) { return true; },
            [](const Move&) { return true; },
            [&](const Ping&) { return chores.Spend(); },
            [&](const Destroy&) { return chores.Spend(); },
            [&](const Create& wish) { return (isInRaid && wish.isRoomObject ? chores : upheavals).Spend(); },
            [&](const auto&) { return upheavals.Spend(); },
        },
        request);
}

Allowance ShareOfRelays(int places)
{
    return {RelayedBytesPerSecond / places, MostRelayedBytesAtOnce / places};
}

size_t RelayedBytes(const RoomRequest& request)
{
    if (const auto* call = std::get_if<room_request::Call>(&request))
        return IsWithinLimits(*call) ? FrameBytes + call->name.size() + ArgumentBytes(*call) : 0;
    return std::holds_alternative<Move>(request) ? FrameBytes : 0;
}

} // namespace game
