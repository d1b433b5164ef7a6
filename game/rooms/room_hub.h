#pragma once

#include "game/rooms/room.h"
#include "game/rooms/room_allowance.h"

#include <functional>

namespace game {

/// Only clients that agree in both see each other's rooms.
struct RoomAudience {
    std::string applicationId;
    std::string gameVersion;
    auto operator<=>(const RoomAudience&) const = default;
};

/// All rooms, their lobby and their clients, without any socket. The service has one, and so has a client in
/// the offline mode. It has to outlive its connections.
class RoomHub {
public:
    enum class Serves { TownsAndRaids, OfflineRoom };

    /// The way to a client. Neither call may come back into the hub.
    struct Wire {
        std::function<void(std::string batch)> send;
        std::function<void()> close;
    };

    /// One client, for as long as this lives.
    class Connection final : RoomGuest {
    public:
        Connection(RoomHub& hub, std::string userId, Wire wire, std::string applicationId = "");
        Connection(const Connection&) = delete;
        ~Connection();

        /// A batch that is not sound ends the connection, and so does asking for more than the `RoomAllowance`. What
        /// goes beyond the member's share of the room's relays waits, with all that comes after it.
        void Receive(std::string_view batch);
        /// Too long a silence ends the connection, too.
        void Tick(double silentSeconds);

    private:
        friend class RoomHub;

        void Tell(std::string_view notices) override;
        void ReadInbox();

        void Obey(const room_request::Hello& hello);
        void Obey(const room_request::Ping&);
        void Obey(const room_request::Describe& description);
        void Obey(const room_request::JoinLobby&);
        void Obey(const room_request::Enter& wish);
        void Obey(const room_request::Leave&);
        void Obey(const room_request::SetAccess& access);
        void Obey(const room_request::PutOut& wish);
        /// Everything else is the room's own business.
        void Obey(const auto& request);

        void LeaveRoom();
        void HangUp(DisconnectCause cause);

        RoomHub& hub;
        Wire wire;
        std::deque<std::string> inbox; ///< Batches that wait.
        std::string unsent;
        RoomAudience audience; ///< Its version is known once it has said hello.
        bool hasSaidHello = false;
        Room* room = nullptr;
        double longestSilence;
        bool isInLobby = false;
        bool hasEnded = false;
    };

    RoomHub(Serves serves, std::function<UtcTime()> clock) : serves(serves), clock(std::move(clock)) {}
    RoomHub(const RoomHub&) = delete;

private:
    using Rooms = std::map<std::string, Room>; ///< By name.

    Room* FindOrOpen(const RoomAudience& audience, const room_request::Enter& wish);
    /// Makes a change to a room, tells the lobby of it, and forgets the room if it is empty then.
    void Change(const RoomAudience& audience, Room& room, const std::function<void()>& change);
    /// The oldest first.
    std::vector<Connection*> ConnectionsOf(std::string_view userId) const;
    void ForgetWholeAllowances();
    void SendWhatWaits();

    Serves serves;
    std::function<UtcTime()> clock;
    std::map<std::string, RoomAllowance> allowances; ///< By player.
    std::map<RoomAudience, Rooms> roomsByAudience;
    std::vector<Connection*> connections;
    std::vector<Connection*> waiting; ///< Those with unsent notices.
};

} // namespace game
