/*
 * Applies entries, departures and requests to a room's state and sends each outcome to the guests
 * as packed notices. A request is checked against the sender's role and the room's limits before
 * it changes anything. The objects, their order of age and the kept calls have to agree with each
 * other, as a newcomer is brought up to date from them. The master is chosen anew when a guest
 * enters, leaves or changes.
 */
#include "game/rooms/room.h"

#include "game/rooms/room_visit.h"

namespace game {
namespace {

using namespace room_notice;

// Together these keep what a newcomer is sent far below what the service lets wait for one client.
constexpr int MostBufferedCallsOfObject = 8;
// With at most 256 bytes for each, this comes to 128 KiB. At 8 calls for one object, it takes 64
// objects to fill it.
constexpr size_t MostBufferedCalls = 512;
constexpr size_t LargestBufferedCall = 256;

} // namespace

// One share for each place: in a room for 4, each is 32 KiB a second. Shares only move between
// freeShares and the guests, so together they stay as many as the places at the start.
Room::Room(std::string name, RoomKind kind, RoomOptions options)
    : kind(kind),
      info{std::move(name), 0, options.maxPlayers, options.isOpen, options.isVisible, std::move(options.properties)},
      lobbyKeys(std::move(options.lobbyKeys)),
      freeShares(options.maxPlayers, ShareOfRelays(options.maxPlayers))
{}

bool Room::HasPlace() const
{
    // This has to hold before Admit, which takes a free share without looking. Actor numbers are
    // not given out twice, so a room that has used the last one takes nobody else.
    return info.isOpen && info.playerCount < info.maxPlayers && lastActorNumber < LastActorNumber;
}

void Room::Admit(RoomGuest& guest)
{
    // Read before the guest is added. Whoever enters a room that has emptied counts as its creator
    // too.
    const bool isCreator = guests.empty();
    guest.member.actorNumber = ++lastActorNumber;
    if (isCreator)
        masterNumber = lastActorNumber;
    // Sent while the newcomer is not in the list yet, as he finds himself in Joined.
    TellAll(MemberEntered{guest.member});
    guests.push_back(&guest);
    ++info.playerCount;
    guest.relays = freeShares.front();
    freeShares.pop_front();

    // Joined has to come before the objects and calls, which a client outside a room drops. The
    // master is chosen last, so that the newcomer hears of a switch: if 1 is in the background and
    // 2 is not, 2 first learns that 1 is the master and then that he is.
    Joined joined{isCreator, info, {}, lastActorNumber, masterNumber};
    for (const RoomGuest* present : guests)
        joined.members.push_back(present->member);
    guest.Tell(PackNotice(joined));
    TellObjects(guest);
    SwitchMaster(FittestMaster());
}

void Room::Remove(RoomGuest& guest)
{
    const int leaver = std::exchange(guest.member.actorNumber, 0);
    std::erase(guests, &guest);
    --info.playerCount;
    freeShares.push_back(guest.relays);

    // The room's own objects have owner 0 and stay.
    std::erase_if(objects, [&](const auto& entry) { return entry.second.ownerNumber == leaver; });
    std::erase_if(viewIdsByAge, [&](int viewId) { return !objects.contains(viewId); });
    // The calls kept for a member's object are all its owner's, so this clears them along with
    // what a leaving master has called on the room's objects.
    std::erase_if(bufferedCalls, [&](const Called& call) { return call.sender == leaver; });
    // Set without SwitchMaster, because MemberLeft carries the new master in the same notice.
    masterNumber = FittestMaster();
    TellAll(MemberLeft{leaver, masterNumber});
}

void Room::Describe(RoomGuest& guest, bool wasBackground)
{
    TellAll(MemberChanged{guest.member});
    SwitchMaster(FittestMaster());
    // Move skips guests in the background, so one who returns has to catch up with the latest
    // position of each object.
    if (wasBackground && !guest.member.isBackground)
        for (const auto& [viewId, object] : objects)
            guest.Tell(PackNotice(Moved{viewId, object.position}));
}

void Room::Obey(RoomGuest& sender, const room_request::SetAccess& access)
{
    // A limit of 0 closes the room for good, as no later request gets past this line.
    if (!IsRuledBy(sender) || info.maxPlayers == 0)
        return;
    info.isOpen = access.isOpen;
    info.isVisible = access.isVisible;
    // Never more than there are shares. In a room for 4 with 3 inside, a wish for 10 gives 4, and
    // a wish for 2 gives 2 but puts nobody out.
    info.maxPlayers = std::clamp<int>(access.maxPlayers, 0, guests.size() + freeShares.size());
    TellAll(AccessChanged{info.isOpen, info.isVisible, info.maxPlayers});
}

void Room::Obey(RoomGuest& sender, const room_request::SetMaster& wish)
{
    const bool takesItInTown = kind == RoomKind::Town && wish.actorNumber == sender.member.actorNumber;
    const RoomGuest* heir = Find(wish.actorNumber);
    // An heir in the background is refused, as the next choice of the fittest could take the role
    // away again.
    if (heir && !heir->member.isBackground && (IsMaster(sender) || takesItInTown))
        SwitchMaster(wish.actorNumber);
}

void Room::Obey(RoomGuest& sender, const room_request::Create& wish)
{
    // A taken id is not answered with Destroyed, since that would name the object that holds it.
    if (objects.contains(wish.viewId))
        return;
    // The sender has made its copy already.
    if (!MayCreate(sender, wish))
        return sender.Tell(PackNotice(Destroyed{wish.viewId}));

    const int ownerNumber = wish.isRoomObject ? 0 : sender.member.actorNumber;
    objects.emplace(wish.viewId, NetworkedObject{ownerNumber, wish.templateName, wish.position});
    viewIdsByAge.push_back(wish.viewId);
    TellAll(Created{wish.viewId, ownerNumber, wish.templateName, wish.position}, &sender);
}

bool Room::MayCreate(const RoomGuest& sender, const room_request::Create& wish) const
{
    const int ownerNumber = wish.isRoomObject ? 0 : sender.member.actorNumber;
    const auto copies = std::ranges::count_if(objects, [&](const auto& entry) {
        return entry.second.ownerNumber == ownerNumber && entry.second.templateName == wish.templateName;
    });
    // Member 3 may use the ids from 3 * ViewIdsPerMember to just below 4 * ViewIdsPerMember, also
    // for the room's objects. Those can outlast him, but nobody gets his number again, so ids
    // don't clash. Copies of the room's objects are counted together, whoever made them.
    return wish.viewId / ViewIdsPerMember == sender.member.actorNumber && (!wish.isRoomObject || IsMaster(sender)) &&
           copies < MostCopies(kind, wish.templateName, wish.isRoomObject) && objects.size() < MostObjectsInRoom &&
           IsWithinWorld(wish.position);
}

void Room::Obey(RoomGuest& sender, const room_request::Destroy& wish)
{
    const auto found = objects.find(wish.viewId);
    if (found == objects.end())
        return;
    // The sender has destroyed its copy already, and needs it back.
    if (ControllerOf(found->second) != sender.member.actorNumber && !IsRuledBy(sender))
        return TellObjects(sender, wish.viewId);

    // All three change together: TellObjects looks up each id of viewIdsByAge with at, which
    // throws if the object is gone.
    objects.erase(found);
    std::erase(viewIdsByAge, wish.viewId);
    std::erase_if(bufferedCalls, [&](const Called& call) { return call.viewId == wish.viewId; });
    TellAll(Destroyed{wish.viewId}, &sender);
}

void Room::Obey(RoomGuest& sender, const room_request::Move& move)
{
    const auto found = objects.find(move.viewId);
    if (found == objects.end() || ControllerOf(found->second) != sender.member.actorNumber ||
        !IsWithinWorld(move.position))
        return;
    found->second.position = move.position;

    // Whoever is in the background gets only the latest positions, when it is back.
    const std::string notice = PackNotice(move);
    for (RoomGuest* guest : guests)
        if (guest != &sender && !guest->member.isBackground)
            guest->Tell(notice);
}

void Room::Obey(RoomGuest& sender, const room_request::Call& call)
{
    const auto found = objects.find(call.viewId);
    if (found == objects.end() || !IsWithinLimits(call))
        return;
    // Judged now and sent along, so a switch of masters on the way doesn't change whose call it
    // was.
    const int controller = ControllerOf(found->second);
    const int senderNumber = sender.member.actorNumber;
    const Called called{call.viewId, call.name, senderNumber, senderNumber == controller, call.arguments};

    // A receiver who is not in the room is passed over. Others and AllAtOnce leave out the sender,
    // while All and AllBuffered reach him too, in the same order as everybody else.
    switch (call.target) {
    case To::Owner:
    case To::Member:
        if (RoomGuest* receiver = Find(call.target == To::Owner ? controller : call.actorNumber))
            receiver->Tell(PackNotice(called));
        break;
    case To::Others:
    case To::AllAtOnce: TellAll(called, &sender); break;
    case To::AllBuffered: Keep(called); [[fallthrough]];
    case To::All: TellAll(called); break;
    }
}

/// Only the controller's calls are kept, so nobody else can push them out.
void Room::Keep(Called call)
{
    if (!call.isFromController || PackNotice(call).size() > LargestBufferedCall)
        return;
    // A repeated call replaces the older one and moves to the end. This comes before the counting,
    // so an object with 8 kept calls can renew one of them, but a ninth name is not kept.
    std::erase_if(bufferedCalls, [&](const Called& old) { return old.viewId == call.viewId && old.name == call.name; });
    if (bufferedCalls.size() < MostBufferedCalls &&
        std::ranges::count(bufferedCalls, call.viewId, &Called::viewId) < MostBufferedCallsOfObject)
        bufferedCalls.push_back(std::move(call));
}

bool Room::IsListed() const
{
    return !IsEmpty() && info.isOpen && info.isVisible && info.maxPlayers > 0;
}

RoomInfo Room::Listing() const
{
    if (IsEmpty())
        return {.name = info.name, .isOpen = false, .isVisible = false};
    RoomInfo listing = info;
    std::erase_if(listing.properties.values,
                  [&](const auto& property) { return std::ranges::count(lobbyKeys, property.first) == 0; });
    if (info.maxPlayers == 0)
        listing.playerCount = 0;
    return listing;
}

RoomGuest* Room::Find(int actorNumber) const
{
    const auto found = std::ranges::find(guests, actorNumber, [](auto* guest) { return guest->member.actorNumber; });
    return found == guests.end() ? nullptr : *found;
}

int Room::ControllerOf(const NetworkedObject& object) const
{
    // Owner 0 marks an object of the room, so its controller changes with the master while the
    // object stays as it is.
    return object.ownerNumber != 0 ? object.ownerNumber : masterNumber;
}

void Room::TellAll(const RoomNotice& notice, const RoomGuest* except)
{
    const std::string packed = PackNotice(notice);
    for (RoomGuest* guest : guests)
        if (guest != except)
            guest->Tell(packed);
}

void Room::TellObjects(RoomGuest& guest, std::optional<int> onlyViewId)
{
    // Without an id, each one is compared with itself, and so all are meant.
    const auto isMeant = [&](int viewId) { return viewId == onlyViewId.value_or(viewId); };
    // In the order of their making, and all before the first call, so that a call finds its
    // object.
    for (const int viewId : viewIdsByAge) {
        if (isMeant(viewId)) {
            const NetworkedObject& object = objects.at(viewId);
            guest.Tell(PackNotice(Created{viewId, object.ownerNumber, object.templateName, object.position}));
        }
    }
    for (const Called& call : bufferedCalls)
        if (isMeant(call.viewId))
            guest.Tell(PackNotice(call));
}

void Room::SwitchMaster(int actorNumber)
{
    if (std::exchange(masterNumber, actorNumber) != actorNumber)
        TellAll(MasterSwitched{actorNumber});
}

int Room::FittestMaster() const
{
    const RoomGuest* master = Find(masterNumber);
    if (master && !master->member.isBackground)
        return masterNumber;
    for (const RoomGuest* guest : guests)
        if (!guest->member.isBackground)
            return guest->member.actorNumber;
    // Here everybody is in the background, or nobody is left. With 2, 3 and 5 in the room and 3 as
    // master, 3 stays; once 3 has left, it is 2. An empty room keeps the old number, as front
    // needs a guest.
    return master || IsEmpty() ? masterNumber : guests.front()->member.actorNumber;
}

} // namespace game
