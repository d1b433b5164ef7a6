#pragma once

#include "game/rooms/room_allowance.h"

#include <deque>

namespace game {

/// A client as a room sees it.
class RoomGuest {
public:
    /// Takes packed notices.
    virtual void Tell(std::string_view notices) = 0;

    RoomMember member; ///< The room gives it its actor number.
    /// Of what its room relays. Whoever sends the calls and positions to the room keeps to it.
    Allowance relays{0, 0};

protected:
    ~RoomGuest() = default;
};

/// One room on the service's side: its members, its master, its objects, and the one order of all that happens in it.
/// What a member may not ask for is ignored, as an honest one can lose its role while its request is on the way.
class Room {
public:
    Room(std::string name, RoomKind kind, RoomOptions options);

    bool HasPlace() const;
    void Admit(RoomGuest& guest);
    void Remove(RoomGuest& guest);
    /// Tells the room that its `member` has changed.
    void Describe(RoomGuest& guest, bool wasBackground);

    void Obey(RoomGuest& sender, const room_request::SetAccess& access);
    void Obey(RoomGuest& sender, const room_request::SetMaster& wish);
    void Obey(RoomGuest& sender, const room_request::Create& wish);
    void Obey(RoomGuest& sender, const room_request::Destroy& wish);
    void Obey(RoomGuest& sender, const room_request::Move& move);
    void Obey(RoomGuest& sender, const room_request::Call& call);

    RoomKind Kind() const { return kind; }
    bool IsEmpty() const { return guests.empty(); }
    bool IsMaster(const RoomGuest& guest) const { return guest.member.actorNumber == masterNumber; }
    /// Whether it may close the room, put members out and destroy their objects.
    bool IsRuledBy(const RoomGuest& guest) const { return kind == RoomKind::Raid && IsMaster(guest); }

    bool IsListed() const;
    /// As the lobby sees it; one that is closed for good has no players.
    RoomInfo Listing() const;

private:
    struct NetworkedObject {
        int ownerNumber;
        std::string templateName;
        Vec2 position;
    };

    RoomGuest* Find(int actorNumber) const;
    int ControllerOf(const NetworkedObject& object) const;
    bool MayCreate(const RoomGuest& sender, const room_request::Create& wish) const;
    void Keep(room_notice::Called call);
    void TellAll(const RoomNotice& notice, const RoomGuest* except = nullptr);
    void TellObjects(RoomGuest& guest, std::optional<int> onlyViewId = {});
    void SwitchMaster(int actorNumber);
    /// The master, unless it is gone or in the background and another is not: then the first of those.
    int FittestMaster() const;

    RoomKind kind;
    RoomInfo info;
    std::vector<std::string> lobbyKeys;
    std::vector<RoomGuest*> guests; ///< By rising actor number.
    /// Of the free places. A newcomer takes over what was spent of his, so a flood can't go on in another's name.
    std::deque<Allowance> freeShares;
    int lastActorNumber = 0;
    int masterNumber = 0;
    std::map<int, NetworkedObject> objects;
    std::vector<int> viewIdsByAge;
    std::vector<room_notice::Called> bufferedCalls; ///< The oldest first.
};

} // namespace game
