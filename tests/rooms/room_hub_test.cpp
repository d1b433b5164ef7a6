/*
 * Drives RoomHub directly, with no socket and no client between. A Guest packs requests straight
 * into its connection and hears the notices before Send returns or, when the hub holds them back,
 * after later ticks. Time stands still unless a test moves it, which makes the limits on traffic
 * repeatable. The order in which guests enter a room decides their member numbers, and with them
 * the view ids they may use.
 */
#include "backend/request.h"
#include "game/rooms/room_hub.h"
#include "tests/support/real_tables.h"

#include <gmock/gmock.h>

#include <list>

using namespace game;
using namespace game::room_request;
using namespace game::room_notice;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

const std::string Town = "Town_7";
const std::string Raid = "OnlineRaid_1";

/// A client that says whatever the test likes.
struct Guest {
    // Both callbacks hold this, so a guest must not be moved or copied; the list in Hub keeps each
    // one at its address.
    Guest(RoomHub& hub, std::string userId)
        : connection(hub, std::move(userId),
                     {[this](std::string batch) { heard += batch; }, [this] { isDropped = true; }})
    {}

    void Send(const RoomRequest& request, int times = 1)
    {
        std::string batch;
        while (times-- > 0)
            batch += PackRequest(request);
        connection.Receive(batch);
    }

    /// The notices of one kind since the last asking.
    template <class Notice>
    std::vector<Notice> Take()
    {
        std::vector<Notice> found;
        // Notices of other kinds are thrown away too, so a test can ask for only one kind at a
        // time. Batches joined end to end unpack as one, and value() throws if they cannot be
        // read.
        const std::vector<RoomNotice> notices = UnpackNotices(std::exchange(heard, {})).value();
        for (const RoomNotice& notice : notices)
            if (const Notice* match = std::get_if<Notice>(&notice))
                found.push_back(*match);
        return found;
    }

    bool Enters(std::string room, RoomOptions options = {.maxPlayers = 4})
    {
        Send(Enter{std::move(room), true, true, std::move(options)});
        return !Take<Joined>().empty();
    }

    std::string heard;
    bool isDropped = false;
    // Declared last, so it is made after and destroyed before the string and the flag that its
    // callbacks write.
    RoomHub::Connection connection;
};

struct Hub : testing::Test {
    Guest& NewGuest(std::string version = "1", std::string userId = "")
    {
        // The size is read before the guest is added, so the first id is "0". Once guests have
        // been removed a number can come again, and a user who enters a room twice loses the older
        // connection.
        Guest& guest = guests.emplace_back(hub, userId.empty() ? std::to_string(guests.size()) : userId);
        guest.Send(Hello{version});
        return guest;
    }

    Guest& MemberOf(const std::string& room)
    {
        Guest& guest = NewGuest();
        EXPECT_TRUE(guest.Enters(room));
        return guest;
    }

    // The hub reads this by reference at each look at the clock. The order of the fields matters:
    // guests are destroyed first, while the hub their connections refer to still stands.
    UtcTime now;
    RoomHub hub{RoomHub::Serves::TownsAndRaids, [this] { return now; }};
    std::list<Guest> guests;
};

constexpr int IdOf(int actorNumber, int serial = 1)
{
    return actorNumber * ViewIdsPerMember + serial;
}

TEST_F(Hub, AMemberCanDoOnlyWhatItsRoleAllows)
{
    struct Attempt {
        std::string room;
        bool isMaster;
        RoomRequest request;
        bool isAllowed = false;
    };
    // The one who tries is member 1, its victim member 2.
    const Attempt attempts[] = {
        {Town, false, SetMaster{1}, true},
        {Town, false, SetMaster{3}},
        {Town, true, SetMaster{3}, true},
        {Town, true, SetMaster{99}},
        {Town, true, PutOut{2}},
        {Town, true, SetAccess{false, false, 0}},
        {Town, true, Destroy{IdOf(2)}},
        {Town, true, Move{IdOf(2), {1, 1}}},
        {Town, true, Create{IdOf(1), true, "TownBoss"}, true},
        {Town, false, Create{IdOf(1), true, "TownBoss"}},
        {Town, true, Create{IdOf(1), false, "TownBoss"}},
        {Town, true, Create{IdOf(1), true, "RaidBoss"}},
        {Town, true, Create{IdOf(1), true, "PopupStore"}},
        {Town, true, Create{IdOf(1), true, "NetworkPlayer"}},
        {Town, false, Create{IdOf(1), false, "NetworkPlayer"}, true},
        {Town, false, Create{IdOf(2, 2), false, "NetworkPlayer"}},
        {Town, false, Create{IdOf(1), false, "NetworkPlayer", {3e38f, 0}}},
        {Town, false, Call{IdOf(2), "Hit", To::Others}, true},
        {Town, false, Call{IdOf(2), "Hit", To::Others, 0, {std::string(2000, 'x')}}},
        {Town, false, Call{IdOf(2, 2), "Hit", To::Others}},
        {Raid, false, SetMaster{1}},
        {Raid, false, PutOut{2}},
        {Raid, false, SetAccess{false, false, 0}},
        {Raid, false, Destroy{IdOf(2)}},
        {Raid, true, PutOut{2}, true},
        {Raid, true, SetAccess{false, false, 0}, true},
        {Raid, true, Destroy{IdOf(2)}, true},
    };
    for (const Attempt& attempt : attempts) {
        Guest &one = MemberOf(attempt.room), &victim = MemberOf(attempt.room);
        MemberOf(attempt.room);
        victim.Send(Create{IdOf(2), false, "NetworkPlayer"});
        // Member 1 is master by entering first; in the other rows it hands the role to the victim.
        // Clearing what the victim heard then leaves only the effect of the request.
        one.Send(SetMaster{attempt.isMaster ? 1 : 2});
        victim.heard.clear();

        one.Send(attempt.request);
        EXPECT_EQ(!victim.heard.empty(), attempt.isAllowed) << "row " << &attempt - attempts;
        EXPECT_FALSE(one.isDropped);
        guests.clear();
        // The next row uses the users 0, 1 and 2 again, so the rooms are emptied, and a minute
        // passes to keep one row's traffic from weighing on the next.
        now += std::chrono::minutes(1);
    }
}

TEST_F(Hub, OnlyRoomsOfSoundNamesAndOptionsAreOpened)
{
    Guest& guest = NewGuest();
    // Towns 0 and 20 are out of range, and 01 must not be a second name for town 1. The last two
    // are a good raid name spoilt by markup or by length.
    for (const std::string& name : std::vector<std::string>{"", "Town_0", "Town_20", "Town_01", "SingleMode", "Lounge",
                                                            Raid + "<b>", Raid + std::string(100, '1')})
        EXPECT_FALSE(guest.Enters(name)) << name;
    // The name is good from here on, so the refusal comes from the options: no places, 256 places,
    // or a property of 600 characters.
    EXPECT_FALSE(guest.Enters(Raid, {.maxPlayers = 0}));
    EXPECT_FALSE(guest.Enters(Raid, {.maxPlayers = 256}));
    EXPECT_FALSE(guest.Enters(Raid, {.maxPlayers = 4, .properties = {{{"RoomName", std::string(600, 'x')}}}}));
}

TEST_F(Hub, AChannelHoldsThirtyWhateverItsCreatorAsksAndGivesNoNumberTwice)
{
    // The creator asks for a closed room of one with the number 3. None of it holds: 29 more get
    // in, and Number reads 7, as in Town_7.
    EXPECT_TRUE(NewGuest().Enters(Town, {.maxPlayers = 1, .isOpen = false, .properties = {{{"Number", "3"}}}}));
    for (int member = 2; member <= 30; ++member)
        MemberOf(Town);
    Guest& late = NewGuest();
    EXPECT_FALSE(late.Enters(Town));

    guests.pop_front();
    late.Send(Enter{Town, true});
    const Joined joined = late.Take<Joined>().at(0);
    // Numbers 1 to 30 have been given out. Number 1 has left but is not given again, and the
    // refusal above used up none, so the newcomer is 31 and the role has passed to 2.
    EXPECT_EQ(joined.localNumber, 31);
    EXPECT_EQ(joined.masterNumber, 2);
    EXPECT_EQ(joined.room.properties.Number("Number"), 7);
}

TEST_F(Hub, TheLobbySeesOnlyWhatIsMeantForItAndEachRoomsEndOnce)
{
    Guest &watcher = NewGuest(), &host = NewGuest(), &loner = NewGuest();
    watcher.Send(JoinLobby{});
    watcher.heard.clear();
    EXPECT_TRUE(loner.Enters(Raid + "0", {.maxPlayers = 2, .isVisible = false}));
    EXPECT_TRUE(NewGuest("another version").Enters(Raid));
    EXPECT_TRUE(NewGuest().Enters(Raid + "0"));
    EXPECT_THAT(watcher.heard, IsEmpty());

    host.Enters(
        Raid, {.maxPlayers = 4, .properties = {{{"RoomName", "<i>Hi\n"}, {"Secret", "1"}}}, .lobbyKeys = {"RoomName"}});
    const RoomInfo listed = watcher.Take<RoomList>().at(0).rooms.at(0);
    EXPECT_THAT(listed.properties.values, testing::ElementsAre(testing::Pair("RoomName", "iHi")));
    EXPECT_EQ(listed.playerCount, 1);

    host.Send(SetAccess{false, false, 0});
    host.Send(SetAccess{true, true, 4});
    host.Send(Leave{});
    const std::vector<RoomList> updates = watcher.Take<RoomList>();
    // Hiding, showing again and leaving are three requests but give one list. A room's end is an
    // entry with zero players and zero places.
    ASSERT_THAT(updates, SizeIs(1));
    EXPECT_EQ(updates[0].rooms.at(0).maxPlayers, 0);
    EXPECT_EQ(updates[0].rooms.at(0).playerCount, 0);
}

TEST_F(Hub, RaidRoomsCannotCrowdOutTheTown)
{
    int opened = 0;
    // Each guest stays in its room, so the rooms add up until one is refused; the 1,000 only ends
    // the loop if that does not happen. A town must still find space afterwards.
    while (opened < 1000 && NewGuest().Enters(Raid + std::to_string(opened)))
        ++opened;
    EXPECT_LT(opened, 1000);
    EXPECT_TRUE(NewGuest().Enters(Town));
}

TEST_F(Hub, OnePlayerTakesOnePlaceAndFewConnections)
{
    Guest &stale = NewGuest("1", "ann"), &fresh = NewGuest("1", "ann");
    stale.Enters(Town);
    fresh.Send(Enter{Town, true, true});
    EXPECT_TRUE(stale.isDropped);
    EXPECT_THAT(fresh.Take<Joined>().at(0).members, SizeIs(1));

    for (int more = 0; more < 10; ++more)
        NewGuest("1", "ann");
    // Twelve connections were made as ann, counting the stale one; four of them stay open.
    EXPECT_EQ(std::ranges::count(guests, false, &Guest::isDropped), 4);
}

TEST_F(Hub, ObjectsAndBufferedCallsAreLimitedAndGoWithTheirMember)
{
    Guest &greedy = MemberOf(Town), &witness = MemberOf(Town);
    for (int serial = 1; serial <= 3; ++serial)
        greedy.Send(Create{IdOf(1, serial), false, "NetworkPlayer"});
    greedy.Send(Create{IdOf(1, 4), true, "TownBoss"});
    // Of three avatars and a boss the witness sees two: one avatar, and the boss.
    EXPECT_THAT(witness.Take<Created>(), SizeIs(2));
    // These are 200 calls, yet a newcomer is given 16, which is 8 for each object. Destroying the
    // avatar takes its 8 along, and the rest go when their sender leaves.
    for (int name = 0; name < 100; ++name)
        for (const int viewId : {IdOf(1), IdOf(1, 4)})
            greedy.Send(Call{viewId, std::to_string(name), To::AllBuffered});

    const auto bufferedCalls = [&] {
        Guest& late = NewGuest();
        late.Send(Enter{Town, true});
        return late.Take<Called>();
    };
    EXPECT_THAT(bufferedCalls(), SizeIs(16));
    greedy.Send(Destroy{IdOf(1)});
    EXPECT_THAT(bufferedCalls(), SizeIs(8));
    greedy.Send(Leave{});
    EXPECT_THAT(bufferedCalls(), IsEmpty());
}

TEST_F(Hub, AFloodOfAllWaitsInOrderAndCutsOffOrDelaysNobody)
{
    constexpr int Calls = 150, Renamings = 40;
    for (const auto& [room, places] : {std::pair(Raid, 4), {Town, 30}}) {
        Guest& witness = MemberOf(room);
        witness.Send(Create{IdOf(1), false, "NetworkPlayer"});
        std::vector<Guest*> floods;
        // Two places are kept for the witness and the quiet guest, so the raid gets 2 floods and
        // the town 28.
        while (std::ssize(floods) < places - 2)
            floods.push_back(&MemberOf(room));
        Guest& quiet = MemberOf(room);
        witness.heard.clear();

        for (Guest* flood : floods) {
            for (int renaming = 0; renaming < Renamings; ++renaming)
                flood->Send(Describe{std::string(32, 'a' + renaming % 2)});
            for (int call = 0; call < Calls; ++call)
                flood->Send(Call{IdOf(1), std::to_string(call), To::Others, 0, {std::string(1000, 'x')}});
        }
        quiet.Send(Call{IdOf(1), "hello", To::Others});
        // No tick has passed yet. The hub must hold back enough of the flood to stay under the
        // limit of unsent bytes, and still let the quiet call through at once, ahead of what is
        // waiting.
        EXPECT_LT(witness.heard.size(), backend::MostUnsentBytes);
        std::vector<Called> calls = witness.Take<Called>();
        EXPECT_EQ(calls.back().name, "hello");
        calls.pop_back();

        for (int second = 0; second < 40; ++second) {
            now += std::chrono::seconds(1);
            for (Guest* flood : floods)
                flood->connection.Tick(0);
            std::ranges::move(witness.Take<Called>(), std::back_inserter(calls));
        }
        std::map<int, int> heard;
        // Each sender named its calls 0 to 149, so a counter for each sender finds one that is
        // lost, doubled or out of order. The raid adds up to 300 calls, the town to 4,200.
        for (const Called& call : calls)
            EXPECT_EQ(call.name, std::to_string(heard[call.sender]++));
        EXPECT_EQ(calls.size(), floods.size() * Calls);
        guests.clear();
    }
}

TEST_F(Hub, SmallRequestsCannotFloodTheOthers)
{
    Guest &noisy = MemberOf(Town), &busy = MemberOf(Town), &witness = MemberOf(Town);
    noisy.Send(Create{IdOf(1), false, "NetworkPlayer"});
    // 40 batches of 1,000 calls arrive in one instant; fewer than 500 of the 40,000 may reach the
    // witness.
    for (int batch = 0; batch < 40; ++batch)
        noisy.Send(Call{IdOf(1), "", To::Others}, 1000);
    EXPECT_LT(witness.Take<Called>().size(), 500);

    std::string churn;
    for (int turn = 0; turn < 500; ++turn)
        churn += PackRequest(Destroy{IdOf(2)}) + PackRequest(Create{IdOf(2), false, "NetworkPlayer"});
    busy.connection.Receive(churn);
    EXPECT_TRUE(busy.isDropped);
    EXPECT_LT(witness.Take<Created>().size(), 50);
}

TEST_F(Hub, AFloodCannotGoOnOverNewConnectionsOrInOtherNames)
{
    Guest& witness = MemberOf(Town);
    witness.Send(Create{IdOf(1), false, "NetworkPlayer"});
    witness.heard.clear();
    for (int visit = 0; visit < 200; ++visit) {
        // The name changes after 10 visits, 20 names in all. Each visit asks for 150 calls of
        // 1,000 characters, 30,000,000 characters in total, with the clock standing still. Staying
        // under the limit shows that neither a new connection nor a new name starts the count
        // again; the lower bound shows that calls did get through.
        Guest& noisy = NewGuest("1", fmt::format("noisy {}", visit / 10));
        noisy.Enters(Town);
        for (int batch = 0; batch < 10; ++batch)
            noisy.Send(Call{IdOf(1), "", To::Others, 0, {std::string(1000, 'x')}}, 15);
        guests.pop_back();
    }
    EXPECT_THAT(witness.heard.size(), testing::AllOf(testing::Gt(100'000), testing::Lt(backend::MostUnsentBytes)));
}

TEST_F(Hub, WhoKeepsTheServiceOrTheOthersBusyIsDroppedAndHasToWait)
{
    const std::vector<RoomRequest> rounds[] = {
        {Ping{}},
        {Destroy{IdOf(9)}},
        {Create{IdOf(1), true, "RaidMonster1"}, Destroy{IdOf(1)}},
        {Leave{}, JoinLobby{}, Enter{Raid, true, true, {.maxPlayers = 4}}},
    };
    for (const std::vector<RoomRequest>& round : rounds) {
        // The wait lets the same user in again after being dropped in the round before. The 2,000
        // turns then fall into one instant.
        now += std::chrono::minutes(1);
        Guest& busy = NewGuest("1", "busy");
        ASSERT_TRUE(busy.Enters(Raid));
        for (int turn = 0; turn < 2000; ++turn)
            for (const RoomRequest& request : round)
                busy.Send(request);
        EXPECT_TRUE(busy.isDropped) << "row " << &round - rounds;
    }
    // No minute has passed since the last round, so this user is turned away while another still
    // gets in.
    EXPECT_TRUE(NewGuest("1", "busy").isDropped);
    EXPECT_TRUE(NewGuest().Enters(Raid));
}

TEST_F(Hub, ABatchThatIsNotSoundEndsTheConnectionAndDoesNothing)
{
    const std::string rename = PackRequest(Describe{"changed"});
    const std::string broken[] = {
        "\x7f",
        rename.substr(0, 4),
        PackRequest(Move{IdOf(1), {NAN, 0}}),
        PackRequest(Call{}).substr(0, 3) + "\x03Who",
        std::string(11, '\xff'),
    };
    Guest& witness = MemberOf(Town);
    for (const std::string& bytes : broken) {
        Guest& guest = MemberOf(Town);
        // A good request goes ahead of each broken part. If the hub acted while still reading, the
        // witness would hear of the new name.
        guest.connection.Receive(rename + bytes);
        EXPECT_TRUE(guest.isDropped);
        EXPECT_FALSE(guest.Enters(Town));
        EXPECT_THAT(witness.Take<MemberChanged>(), IsEmpty());
    }

    Guest& rude = guests.emplace_back(hub, "without a hello");
    EXPECT_FALSE(rude.Enters(Town));
    EXPECT_TRUE(rude.isDropped);
}

TEST(RoomRules, ARaidRoomAllowsEveryMonsterOfTheTables)
{
    for (const auto& monster : RealTables().multiRaidMonInfoData)
        EXPECT_GT(MostCopies(RoomKind::Raid, monster.monName, true), 0) << monster.monName;
    // Next year's monster passes though the hub has no list of it, so the form of the name
    // decides; a name with 1,000 digits is refused all the same.
    EXPECT_GT(MostCopies(RoomKind::Raid, "RaidMonsterOfNextYear", true), 0);
    EXPECT_EQ(MostCopies(RoomKind::Raid, "RaidMonster" + std::string(1000, '1'), true), 0);
    EXPECT_EQ(MostCopies(RoomKind::Town, "RaidMonster1", true), 0);
    EXPECT_EQ(MostCopies(RoomKind::Town, "TownBoss2", true), 0);
}

} // namespace
