/*
 * Turns what several room clients see into lines of text that a test can compare. A RoomPlayer
 * gives its World templates that carry a RoomView and a RoomProbe, and listens to its client's
 * events. Those listeners and the probes write into the same RoomDiary, so one list keeps the
 * order between events, calls and objects. A probe writes to the diary of the current World, so a
 * player's World must be current while things happen in it.
 */
#pragma once

#include "game/rooms/room_client.h"
#include "game/rooms/room_view.h"
#include "game/server/transport.h"
#include "tests/support/test_world.h"

/// What has happened in one World, in order.
struct RoomDiary {
    std::vector<std::string> lines;
};

/// Stands on every networked template of these tests, and writes down what happens to it.
struct RoomProbe : engine::Component {
    void Note(std::string text) { Write(fmt::format("{} from {}", text, game::RoomCallBase::Sender())); }
    void Hit(int count, float power, std::optional<engine::Vec2> place, std::vector<int> targets)
    {
        // Only the x of the place and the number of targets are noted; a missing place is written
        // like a default Vec2.
        Write(fmt::format("hit {} {} {} {}", count, power, place.value_or(engine::Vec2{}).x, targets.size()));
    }

    using Call = game::RoomCall<RoomProbe, std::string>;
    // These six share Note(), so the diary does not show which of them carried a text; a test has
    // to tell them apart by the text itself. `order` alone is buffered and limited to the
    // controller.
    static inline const Call toOwner{"ToOwner", game::To::Owner, game::From::Anyone, &RoomProbe::Note};
    static inline const Call toMember{"ToMember", game::To::Member, game::From::Anyone, &RoomProbe::Note};
    static inline const Call toOthers{"ToOthers", game::To::Others, game::From::Anyone, &RoomProbe::Note};
    static inline const Call toAll{"ToAll", game::To::All, game::From::Anyone, &RoomProbe::Note};
    static inline const Call atOnce{"AtOnce", game::To::AllAtOnce, game::From::Anyone, &RoomProbe::Note};
    static inline const Call order{"Order", game::To::AllBuffered, game::From::Controller, &RoomProbe::Note};
    static inline const game::RoomCall hit{"Hit", game::To::All, game::From::Anyone, &RoomProbe::Hit};

    game::RoomView& View() const { return *Owner().Get<game::RoomView>(); }

    std::function<void()> whenGone;

private:
    void OnActivated() override { Write("made " + Description()); }
    void OnDeactivated() override
    {
        // Written before whenGone runs, so whatever the callback causes comes later in the diary.
        Write("gone " + Description());
        if (whenGone)
            whenGone();
    }

    std::string Description() const { return (View().IsMine() ? "my " : "") + Owner().name; }
    static void Write(std::string line) { engine::Service<RoomDiary>().lines.push_back(std::move(line)); }
};

inline const engine::ComponentKind KindOfRoomProbe("RoomProbe", std::type_identity<RoomProbe>{});

/// A World with nothing in it but a room client.
struct RoomPlayer : TestWorld {
    RoomPlayer()
    {
        for (const char* name :
             {"NetworkPlayer", "TownBattleManager", "TownBoss", "OnlineRaidBattleManager", "RaidMonster1"})
            world.Get<engine::Assets>().AddFile(fmt::format("{}.json", name),
                                                R"({"RoomView": {"sharesPosition": true}, "RoomProbe": {}})");
        game::RoomClient& client = Client();
        // The inner lambda keeps its own copy of the line, since it runs after this one has
        // returned.
        const auto note = [this](std::string line) { return [=, this] { diary.push_back(line); }; };
        // The member's number comes first: "2 left" is another member's departure, while a bare
        // "left" is this player's own.
        const auto noteMember = [this](std::string what) {
            return [=, this](auto& member) { diary.push_back(fmt::format("{} {}", member.actorNumber, what)); };
        };
        client.onConnectedToMaster.Listen(client, note("connected"));
        client.onJoinedLobby.Listen(client, note("lobby"));
        client.onCreatedRoom.Listen(client, note("created"));
        client.onJoinedRoom.Listen(client, note("joined"));
        client.onJoinRoomFailed.Listen(client, note("join failed"));
        client.onLeftRoom.Listen(client, note("left"));
        client.onDisconnected.Listen(client, [this](auto cause) { diary.push_back(engine::NameOf(cause)); });
        client.onPlayerEnteredRoom.Listen(client, noteMember("entered"));
        client.onPlayerLeftRoom.Listen(client, noteMember("left"));
        client.onMasterClientSwitched.Listen(client, noteMember("is master"));
    }

    /// Makes this player's World the current one.
    game::RoomClient& Client() { return world.MakeCurrent(), game::RoomClient::Main(); }
    /// This player's copy of an object.
    RoomProbe& Copy(int viewId) { return *Client().FindView(viewId)->Owner().Get<RoomProbe>(); }
    /// What has happened since the last time.
    std::vector<std::string> News() { return std::exchange(diary, {}); }

    // A reference into the World, bound before the constructor's body adds the listeners. News()
    // therefore empties the service's own list, which the probes write to as well.
    std::vector<std::string>& diary = world.Get<RoomDiary>().lines;
};
