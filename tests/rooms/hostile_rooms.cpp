/*
 * Plays one string of bytes as room traffic, in a town and in a raid at once, and throws when an
 * honest client comes to harm. Try fills both stages, hands each piece to a hostile peer's
 * connection or to a client's own listener, runs a frame after it, and empties the stages again.
 * One hub and two clients serve each call of Try, so a run has to end with its members gone before
 * the next begins.
 */
#include "tests/rooms/hostile_rooms.h"

#include "engine/scene/scene.h"
#include "game/rooms/room_hub.h"
#include "tests/rooms/room_players.h"

using namespace game;

namespace {

constexpr std::string_view RoomNames[] = {"Town_1", "OnlineRaid_1"};

/// Leads straight into a hub, and lets the test speak in the service's name.
struct WayToHub : Network {
    struct End : Socket {
        End(RoomHub& hub, std::string userId, const SocketListener& listener)
            : connection(hub, userId, {listener.onMessage, [listener] { listener.onClosed("dropped"); }})
        {}

        void Send(std::string message) override
        {
            // The first message goes no further; the hub's connection gets what is sent from the
            // second on.
            if (std::exchange(hasShownToken, true))
                connection.Receive(message);
        }

        RoomHub::Connection connection;
        bool hasShownToken = false;
    };

    WayToHub(RoomHub& hub, std::string_view userId) : hub(hub), userId(userId) {}

    std::unique_ptr<Exchange> Send(HttpRequest, HttpListener) override { return nullptr; }

    std::unique_ptr<Socket> Connect(std::string, SocketListener listener) override
    {
        tell = listener.onMessage;
        listener.onOpen();
        tell({});
        return std::make_unique<End>(hub, userId, listener);
    }

    RoomHub& hub;
    std::string userId;
    std::function<void(std::string)> tell;
};

/// An honest player who is the master of a room with two hostile members.
struct Stage {
    Stage(RoomHub& hub, std::string_view room) : room(room), way(std::make_shared<WayToHub>(hub, room))
    {
        player.world.platform.network = way;
    }

    void Begin()
    {
        player.Client().Connect();
        player.RunFrames(1);
        player.Client().JoinOrCreateRoom(room, {.maxPlayers = 4});
        player.RunFrames(1);
        player.Client().Instantiate("NetworkPlayer", {});
        player.Client().InstantiateRoomObject(room == RoomNames[0] ? "TownBoss" : "RaidMonster1", {});
        player.Client().Flush();
        for (auto& peer : peers) {
            // The ids end in 0 and 1 because the hub drops the older connection when one user
            // enters a room twice.
            peer.emplace(way->hub, fmt::format("{} {}", room, &peer - peers), RoomHub::Wire{ExpectSound, [] {}});
            peer->Receive(PackRequest(room_request::Hello{player.world.platform.facts.version}) +
                          PackRequest(room_request::Enter{room, true}));
        }
    }

    void End()
    {
        for (auto& peer : peers)
            peer.reset();
        player.Client().Disconnect();
        player.RunFrames(2);
        player.News();
        if (player.world.Get<Scene>().Root().Find<RoomView>())
            throw std::logic_error("an object has outlasted its room");
    }

    static void ExpectSound(const std::string& batch)
    {
        if (!UnpackNotices(batch))
            throw std::logic_error("a batch that no client can read");
    }

    std::string room;
    std::shared_ptr<WayToHub> way;
    RoomPlayer player;
    std::optional<RoomHub::Connection> peers[2];
};

} // namespace

struct HostileRooms::Theatre {
    // Each reading of the clock adds a second, so time passes without waiting. The hub stands
    // before the stages because their connections refer to it and must be gone first.
    RoomHub hub{RoomHub::Serves::TownsAndRaids, [now = UtcTime()]() mutable { return now += std::chrono::seconds(1); }};
    Stage stages[2] = {{hub, RoomNames[0]}, {hub, RoomNames[1]}};
};

HostileRooms::HostileRooms() : theatre(std::make_unique<Theatre>()) {}

HostileRooms::~HostileRooms() = default;

bool HostileRooms::Try(std::string_view bytes)
{
    const bool isService = bytes.starts_with("room service\n");
    if (!isService && !bytes.starts_with("room peers\n"))
        return false;

    for (Stage& stage : theatre->stages)
        stage.Begin();
    for (bytes.remove_prefix(bytes.find('\n') + 1); bytes.size() >= 2;) {
        const uint8_t who = bytes[0];
        // substr stops at the end of the bytes: a length of 200 with 5 left gives a batch of 5,
        // and counting batch.size() keeps remove_prefix in range.
        const std::string batch(bytes.substr(2, static_cast<uint8_t>(bytes[1])));
        bytes.remove_prefix(2 + batch.size());

        // Bit 0 picks the stage and bit 1 the peer, so 3 means the second peer of the raid; when
        // the service speaks, bit 1 is ignored.
        Stage& stage = theatre->stages[who % 2];
        isService ? stage.way->tell(batch) : stage.peers[who / 2 % 2]->Receive(batch);
        stage.player.RunFrames(1);
    }

    RoomPlayer& townsman = theatre->stages[0].player;
    townsman.RunFrames(10);
    // The town's player entered first, so its avatar has the first id of member 1. The service
    // itself may take an avatar away, so this is asked only after hostile peers.
    if (!isService && !townsman.Client().FindView(ViewIdsPerMember + 1))
        throw std::logic_error("an honest member of the town has lost its avatar");
    for (Stage& stage : theatre->stages)
        stage.End();
    return true;
}
