#include "game/rooms/room_allowance.h"

namespace game {
namespace {

using namespace room_request;

/// Each is so many a second, and the most that can be saved.
/// A member's relays have to fit through the slowest line of the others, and what is saved into what the service lets
/// wait for them. The savings still cover an honest client whose network stalls for some seconds.
constexpr std::array<Allowance, 4> WholeShares{{
    {5, 50},          // Upheavals: what costs the service or the others much, as a list, a join or a new avatar does.
    {100, 1000},      // Chores: pings, removals, and the making of a raid's monsters.
    {300, 2000},      // Relays in a town: calls and positions.
    {10'000, 20'000}, // Relays in a raid, where one skill hits a whole wave.
}};

/// A larger call counts as several.
constexpr size_t BytesPerRelay = 128;

double CostOf(const RoomRequest& request)
{
    const auto* call = std::get_if<room_request::Call>(&request);
    return call ? 1 + (call->name.size() + ArgumentBytes(*call)) / BytesPerRelay : 1;
}

} // namespace

RoomAllowance::RoomAllowance() : shares(WholeShares) {}

void RoomAllowance::Refill(UtcTime now)
{
    for (Allowance& share : shares)
        share.Refill(now);
}

RoomAllowance::Verdict RoomAllowance::Spend(const RoomRequest& request, bool isInRaid)
{
    const Share share = ShareOf(request, isInRaid);
    if (shares[share].Spend(CostOf(request)))
        return Verdict::Allowed;
    return share == TownRelays || share == RaidRelays ? Verdict::Skipped : Verdict::TooMuch;
}

bool RoomAllowance::IsWhole() const
{
    return std::ranges::all_of(shares, &Allowance::IsWhole);
}

RoomAllowance::Share RoomAllowance::ShareOf(const RoomRequest& request, bool isInRaid)
{
    const Share relays = isInRaid ? RaidRelays : TownRelays;
    return std::visit(Overloaded{
                          [&](const room_request::Call&) { return relays; },
                          [&](const Move&) { return relays; },
                          [](const Ping&) { return Chores; },
                          [](const Destroy&) { return Chores; },
                          [&](const Create& wish) { return isInRaid && wish.isRoomObject ? Chores : Upheavals; },
                          [](const auto&) { return Upheavals; },
                      },
                      request);
}

} // namespace game
