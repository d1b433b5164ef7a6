#include "game/rooms/room_allowance.h"

namespace game {
namespace {

using namespace room_request;

struct Rate {
    double perSecond;
    double mostSaved;
};

/// A member's relays have to fit through the slowest line of the others, and what is saved into what the service lets
/// wait for them. The savings still cover an honest client whose network stalls for some seconds.
constexpr Rate Rates[] = {
    {5, 50},          // Upheavals: what costs the service or the others much, as a list, a join or a new avatar does.
    {100, 1000},      // Chores: pings, removals, and the making of a raid's monsters.
    {300, 2000},      // Relays in a town: calls and positions.
    {10'000, 20'000}, // Relays in a raid, where one skill hits a whole wave.
};

/// A larger call counts as several.
constexpr size_t BytesPerRelay = 128;

double CostOf(const RoomRequest& request)
{
    const auto* call = std::get_if<room_request::Call>(&request);
    return call ? 1 + (call->name.size() + ArgumentBytes(*call)) / BytesPerRelay : 1;
}

} // namespace

void RoomAllowance::Refill(UtcTime now)
{
    const double seconds = std::chrono::duration<double>(now - std::exchange(refilledAt, now)).count();
    for (int share = 0; share < ShareCount; ++share)
        spent[share] = std::max(spent[share] - std::max(seconds, 0.0) * Rates[share].perSecond, 0.0);
}

RoomAllowance::Verdict RoomAllowance::Spend(const RoomRequest& request, bool isInRaid)
{
    const Share share = ShareOf(request, isInRaid);
    const double total = spent[share] + CostOf(request);
    if (total > Rates[share].mostSaved)
        return share == TownRelays || share == RaidRelays ? Verdict::Skipped : Verdict::TooMuch;
    spent[share] = total;
    return Verdict::Allowed;
}

bool RoomAllowance::IsWhole() const
{
    return std::ranges::max(spent) == 0;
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
