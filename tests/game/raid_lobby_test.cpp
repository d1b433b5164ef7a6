/*
 * Covers an online raid from ticket prices and reward counts, through making and joining rooms, to
 * the payout of a finished raid. The RaidRules and RaidRooms tests call functions on plain values
 * and table rows, while RaidLobby and RaidResult steer whole games with text commands, which act
 * on the client chosen last. A test makes that client's game current before it touches a singleton
 * directly. The payout tests share one rule: a reward that could not be paid is asked for again on
 * a later arrival at the stage, and still pays once.
 */
#include "game/core/audio_manager.h"
#include "game/data/data_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/raid/raid_result.h"
#include "game/raid/raid_rooms.h"
#include "game/raid/raid_rules.h"
#include "game/raid/unpaid_raids.h"
#include "game/rooms/room_client.h"
#include "game/rooms/room_visit.h"
#include "game/server/network_manager.h"
#include "game/server/pending_saves.h"
#include "game/startup/boot.h"
#include "tests/support/driven.h"
#include "tests/support/real_tables.h"

using namespace game;
using testing::ElementsAre;
using testing::FieldsAre;

namespace {

// Four started and three finished, so Hal is missing from the first list. Rank 1 of three members
// with four waves cleared earns the full seven cards, the number on which the payout tests below
// count.
const GameData::MultiRaidClearInfo Won{.id = "OnlineRaid_07130509_4821",
                                       .mode = "multi",
                                       .level = 1,
                                       .rank = 1,
                                       .clearTime = 97,
                                       .totalDamage = 1.25e13,
                                       .waveClearCount = 4,
                                       .clearMember = 3,
                                       .nickNameList = "Mina,Jun,Sora,",
                                       .startNickNameList = "Jun,Mina,Sora,Hal,"};

// A player who has not raided yet has no such row, which counts as zero plays.
float Plays(const PlayerData& player)
{
    const DBData::ConfigData* counter = player.configList.Find("multi_raid", "play_count");
    return counter ? counter->value1 : 0;
}

TEST(RaidRules, TheTicketsOfADayAreThoseOfTheHelp)
{
    PlayerData player;
    player.goods.raidCoin = 1000;
    // The first two raids cost 1 ticket each, the third costs 3, the twentieth 20, and so does
    // each one after it. All 23 together take 269 tickets, so the 1000 above do not run out.
    for (int raid = 1; raid <= 23; ++raid) {
        const int64_t before = player.goods.raidCoin;
        // The claim needs a draw that is known, because an empty one would not raise the play
        // count from which the next price follows.
        ClaimRaidReward(player, RealTables(), Won, std::vector<std::string>{"1"});
        EXPECT_EQ(before - player.goods.raidCoin, raid <= 2 ? 1 : std::min(raid, 20)) << raid;
    }
    // Such a count does not fit into any integer type, so the limit of 20 has to apply before the
    // count is converted.
    player.configList.Find("multi_raid", "play_count")->value1 = 1e30f;
    EXPECT_EQ(RaidTicketCost(player, RealTables()), 20);
}

TEST(RaidRules, OnlyTheBestOfThreeOrMoreGetsThePrizeAfterFourWaves)
{
    struct Case {
        int level, rank, members, waves, cards;
    };
    // These cases fit two cards for the raid, one for each cleared wave and one for the prize: 2 +
    // 4 + 1 = 7. With two members, or with a rank other than 1, the prize is missing and 6 remain;
    // with three waves it is missing too, which leaves 5. Level 99 yields nothing at all.
    for (const Case& is : {Case{1, 1, 3, 4, 7}, Case{1, 1, 2, 4, 6}, Case{1, 2, 4, 4, 6}, Case{1, 0, 4, 4, 6},
                           Case{1, 1, 4, 3, 5}, Case{1, 1, 4, 0, 2}, Case{99, 1, 4, 4, 0}}) {
        const GameData::MultiRaidClearInfo result{
            .level = is.level, .rank = is.rank, .waveClearCount = is.waves, .clearMember = is.members};
        EXPECT_EQ(RaidRewardCounts::Of(RealTables(), result).Total(), is.cards);
    }
    EXPECT_THAT(RaidClaimOf(RealTables(), Won),
                FieldsAre(1, 7, Won.id, "multi", "1/3", "4", "Mina,Jun,Sora, / Jun,Mina,Sora,Hal,"));
}

TEST(RaidRules, UnknownDrawsAreSkippedAndAnEmptyOneCostsTicketsButIsNotCounted)
{
    PlayerData player;
    player.goods.raidCoin = 2;
    // The ticket is taken although nothing was drawn, and the money is marked for saving. As the
    // play is not counted, the next raid costs 1 ticket again.
    EXPECT_TRUE(ClaimRaidReward(player, RealTables(), Won, {}).marked.money);
    EXPECT_EQ(player.goods.raidCoin, 1);
    EXPECT_EQ(Plays(player), 0);

    // The two "3" each bring diamonds, so duplicates count. The word, the unknown row and the
    // number too large for 32 bits are passed over without spoiling the rest of the claim.
    const std::vector<std::string> drawn{"3", "x", "99", "3", "99999999999"};
    const auto diamonds = testing::Field(&GameData::GoodsItem::type, "dia");
    EXPECT_THAT(ClaimRaidReward(player, RealTables(), Won, drawn).goods, ElementsAre(diamonds, diamonds));
    // The claim before took the last ticket, so this one is refused and leaves the play count at
    // 1.
    EXPECT_FALSE(ClaimRaidReward(player, RealTables(), Won, drawn).refusal.empty());
    EXPECT_EQ(Plays(player), 1);
}

// The defaults describe a room that can be joined. The properties come from a real RaidRoom, since
// a room without them is treated as one that does not exist.
RoomInfo Listed(std::string name, int playerCount = 1, int maxPlayers = 4, bool isOpen = true, bool isVisible = true)
{
    return {name, playerCount, maxPlayers, isOpen, isVisible, RaidRoom{.title = "Lunch"}.Options(4).properties};
}

TEST(RaidRooms, AreNamedAfterTheDayTheTimeAndTheirCode)
{
    using namespace std::chrono;
    EXPECT_EQ(RaidRoom{.code = 4821}.NameAt(sys_days(2026y / 3 / 7) + 13h + 5min + 9s), Won.id);
}

TEST(RaidRooms, TheListKeepsItsOrderAndDropsOnlyWhatItIsToldHasClosed)
{
    std::vector<RoomInfo> list;
    // Town_1 is left out because its name is not that of a raid room.
    MergeRaidRooms(list, std::vector{Listed("OnlineRaid_a"), Listed("Town_1"), Listed("OnlineRaid_b"),
                                     Listed("OnlineRaid_c"), Listed("OnlineRaid_d")});
    // The second list holds changes, not the whole state. The unknown e has closed and is not
    // added, b is no longer open and d has no places left, so both go. a is updated where it
    // stands, and c stays because nothing was said about it.
    MergeRaidRooms(list, std::vector{Listed("OnlineRaid_e", 0, 0), Listed("OnlineRaid_b", 2, 4, false),
                                     Listed("OnlineRaid_d", 0, 0), Listed("OnlineRaid_a", 3)});
    EXPECT_THAT(
        list, ElementsAre(testing::Field(&RoomInfo::playerCount, 3), testing::Field(&RoomInfo::name, "OnlineRaid_c")));
}

TEST(RaidRooms, EachRefusalHasItsOwnWords)
{
    // An empty text means that the room may be joined.
    EXPECT_EQ(RefusalToJoin(Listed("a"), "Town_1"), "");
    EXPECT_EQ(RefusalToJoin(Listed("a"), "a"), "이미 접속중인 방입니다.");
    // A room with no places is reported as gone, even though it is also closed and hidden, so this
    // check has to come before the others.
    EXPECT_EQ(RefusalToJoin(Listed("a", 0, 0, false, false), ""), "방이 존재하지 않습니다.");
    EXPECT_EQ(RefusalToJoin({"a", 1, 4}, ""), "방이 존재하지 않습니다.");
    EXPECT_EQ(RefusalToJoin(Listed("a", 1, 4, true, false), ""), "방에 입장 할 수 없습니다.");
    // The room is both closed and full, and the words about the started game win.
    EXPECT_EQ(RefusalToJoin(Listed("a", 4, 4, false), ""), "게임이 이미 시작되었습니다.");
    EXPECT_EQ(RefusalToJoin(Listed("a", 4), ""), "방에 인원이 가득차있어서 입장할 수 없습니다.");
    EXPECT_EQ(RefusalToJoin(Listed("a"), OfflineRoomName), "싱글모드에서는 방 입장이 불가합니다.");
}

struct RaidLobby : DrivenTest {
    RaidLobby() : DrivenTest(game::Boot) {}

    // Leaves this client chosen, with the raid window open on it, so the commands that follow go
    // to him until another client is named.
    void OpenAs(std::string_view name, std::string_view scene = "BattleScene")
    {
        Play({fmt::format("client {}", name), "language English", "player tests/players/raider.json",
              fmt::format("go {}", scene), "run 2", "tap MenuBtn", "run 0.5", "tap Dungeons", "run 0.3",
              "tap Card9/Face", "run 0.6"});
    }

    /// Gives its entry code.
    std::string CreateRoomWithCode()
    {
        // The code is read before the window is confirmed and is taken from the last four
        // characters of the text. A text shorter than that would make substr throw.
        const std::string shown = Play({"tap CreateBtn", "run 0.3", "tap PassWdToggle", "read PasswdTxt"});
        Play({"tap CreateRoomWindow/Ok", "until \"Waiting Room\" 15", "run 3"});
        return shown.substr(shown.size() - 4);
    }

    // Expects the window for the code to be open already, so JoinBtn has to be tapped first.
    void Enter(std::string_view code) { Play({fmt::format("type Code {}", code), "tap JoinRoomWindow/Ok", "run 0.3"}); }
};

TEST_F(RaidLobby, OnlyTheRightCodeLetsInAndTheDaysRankStandsBeforeTheNameUntilTheRaidBegins)
{
    OpenAs("Mina");
    const std::string code = CreateRoomWithCode();
    OpenAs("Jun");
    Game().MakeCurrent();
    DataManager::Instance()->userInfoMyRank.day = {{.rank = "3"}};
    // The server knows better, and the town would ask it.
    Play({"fail rank -1", "tap JoinBtn", "run 0.3"});
    // A wrong code leaves the window open, which is why the right one can follow without another
    // tap on JoinBtn.
    Enter("0000");
    Play({"until \"The entry code is wrong.\" 1"});
    Enter(code);
    Play({"until \"Waiting Room\" 15", "run 3", "client Mina"});
    // This is read on Mina's screen, so Jun's rank has to reach the other members too.
    EXPECT_EQ(Play({"read RaidMemberRow[2]/NameText"}), "[#3] Jun");

    Play({"tap ReadyBtn", "run 8"});
    Game().MakeCurrent();
    ASSERT_TRUE(RoomClient::Main().Member(2));
    EXPECT_EQ(RoomClient::Main().Member(2)->nickName, "Jun");
}

TEST_F(RaidLobby, ARoomThatVanishesWhileItsCodeIsTypedIsNotSetOutFor)
{
    OpenAs("Mina");
    const std::string code = CreateRoomWithCode();
    OpenAs("Jun");
    // Jun opens the code window while the room still exists. Mina's game is then killed, and the
    // two seconds let the news reach him before he confirms.
    Play({"tap JoinBtn", "client Mina", "kill", "client Jun", "run 2"});
    Enter(code);
    Play({"until \"no longer exists\" 1"});
}

TEST_F(RaidLobby, TheListComesBackAfterItsConnectionWasCut)
{
    OpenAs("Mina");
    CreateRoomWithCode();
    OpenAs("Jun");
    Play({"cut", "until \"Loading the rooms\" 1", "until \"Join 1/4\" 5"});
}

TEST_F(RaidLobby, AJoinWhoseConnectionBreaksLeadsBackToTheStage)
{
    OpenAs("Mina");
    Play({"tap CreateBtn", "run 0.3", "tap CreateRoomWindow/Ok", "until \"Waiting Room\" 15"});
    OpenAs("Jun");
    Play({"lag 0.3", "tap JoinBtn"});
    // The connection is to break in the middle of joining. The cut comes 0.1 s after the lobby is
    // reached, which is less than the lag of 0.3.
    ASSERT_TRUE(RunUntil([] { return RoomClient::Main().State() == ClientState::InLobby; }, 15));
    Play({"run 0.1", "cut", "until \"again in a moment\" 2", "until \"Yeouido Riverside Park\" 10"});
    EXPECT_FALSE(Service<RoomVisit>().isCreateOrJoinRoom);
}

TEST_F(RaidLobby, TheTownHasItsMusicWhenTheRoomCouldNotBeMade)
{
    OpenAs("Mina");
    Play({"refuse chatting_proc 504", "tap CreateBtn", "run 0.3", "tap CreateRoomWindow/Ok",
          "until \"Gangnam HQ - Ch. 1\" 15"});
    Game().MakeCurrent();
    EXPECT_THAT(AudioManager::Instance()->GetCurrentMusic(), testing::StartsWith("town"));
}

TEST_F(RaidLobby, WhoeverWaitsWhenTheRaidClosesForTheNightIsToldWhyHeIsBackOnHisStage)
{
    // The clock is set a minute before the raid closes at 23:50, and before the game is opened.
    Play({"clock 2026-01-05T23:49:00"});
    OpenAs("Mina");
    CreateRoomWithCode();
    // The popup is confirmed after the return to the stage, so the message has to outlive the
    // change of scene.
    Play({"until \"23:50\" 200", "until \"Yeouido Riverside Park\" 10", "run 3", "tap PopupSystem/Ok"});
}

TEST_F(RaidLobby, FromTheOfflineChannelNoRoomIsMadeOrJoined)
{
    OpenAs("Mina");
    Play({"tap CreateBtn", "run 0.3", "tap CreateRoomWindow/Ok", "until \"Waiting Room\" 15"});
    OpenAs("Jun", "TownScene");
    Game().MakeCurrent();
    // Published straight to Jun's game, which has to be current for that. Mina's room is there so
    // that he has one to tap.
    Publish(ChannelType::ChoiceUI, ChannelChoiceType::Single);
    Play({"run 5", "tap CreateBtn", "until \"You can't create a room in the solo channel.\" 1", "tap JoinBtn",
          "until \"You can't join a room from the solo channel.\" 3"});
    EXPECT_FALSE(Service<RoomVisit>().isCreateOrJoinRoom);
}

/// The result is shown over the stage, which spares each test a whole raid.
struct RaidResult : DrivenTest {
    RaidResult() : DrivenTest(game::Boot)
    {
        Play({"language English", "player tests/players/raider.json", "go BattleScene", "run 2"});
    }

    DataManager& Player() { return Game().MakeCurrent(), *DataManager::Instance(); }

    // Sets the flag as if the player had come from a room, then shows the result. The reward is
    // claimed right here and not when the box is tapped, so faults in server calls have to be set
    // up before this.
    void Finish(const GameData::MultiRaidClearInfo& result = Won)
    {
        Game().MakeCurrent();
        Service<RoomVisit>().isCreateOrJoinRoom = true;
        ShowOnlineRaidClear(result);
        Play({"run 0.5"});
    }

    /// Counted by what one card of the first level brings; the stage drops none of it.
    int CardsHeld()
    {
        // Each term turns one kind of reward back into cards, less the 2500 diamonds the player
        // starts with. With 2540 diamonds and 3 pieces, for example, 2 + 3 = 5 cards are held.
        const auto& goods = Player().goods;
        int64_t pieces = 0;
        for (const auto& artifact : Player().artifactList)
            pieces += artifact.uncommonPiece;
        return goods.artifact3Coin / 10 + goods.linkCoin / 100 + (goods.diamond - 2500) / 20 + goods.awakenCoin / 5 +
               pieces;
    }

    // Restarts the game, lifts the faults and arrives at the stage, where owed rewards are asked
    // for. The player starts with 3 tickets, and as only the first two raids cost 1 each, the sum
    // holds for at most two paid raids.
    void ExpectAfterCrash(int paidRaids)
    {
        Play({"restart", "mend", "go BattleScene", "run 1"});
        EXPECT_EQ(Player().goods.raidCoin, 3 - paidRaids);
        EXPECT_EQ(Plays(Player()), paidRaids);
        EXPECT_EQ(CardsHeld(), 7 * paidRaids);
    }
};

TEST_F(RaidResult, PaysBeforeTheBoxIsOpenedAndShowsACardForEachReward)
{
    Finish();
    EXPECT_EQ(CardsHeld(), 7);
    EXPECT_EQ(Play({"read Contribution/Line/Value"}), "X1");
    Play({"tap RewardBtn", "run 0.6", "run 3", "read Cards/GachaSlot[7]/CountTxt", "tap PrevBtn", "run 3"});
    EXPECT_FALSE(Service<RoomVisit>().isCreateOrJoinRoom);
    ExpectAfterCrash(1);
}

TEST_F(RaidResult, ComesOutOverTheListOfBlockedWords)
{
    Play({"tap MenuBtn", "run 0.5", "tap ChatBlock", "run 0.5", "read PopupChatBlock"});
    Finish();
    Play({"tap RewardBtn", "run 0.6", "read Cards"});
}

TEST_F(RaidResult, AMythicPrizeIsToldToTheWorld)
{
    Game().MakeCurrent();
    auto& rewards = TableManager::Instance()->multiRaidrewardInfoData;
    std::vector rows = rewards.Rows();
    // With every row alike, the prize is the same whichever row is drawn.
    for (TableData::MultiRaidrewardInfo& row : rows)
        row = {row.index, row.raidLevel, 1, 1, "equip", "w_item23", 1};
    rewards.SetCollection(rows);
    Finish();
    Play({"key back", "until \"has won: 3★\" 10"});
}

TEST_F(RaidResult, PaysOnceWhenItIsPressedAndClosedBeforeTheReply)
{
    Play({"delay raiditem_proc 4"});
    Finish();
    // At most 0.5 + 1 + 2 = 3.5 s have passed since the claim, less than its delay of 4, so
    // nothing may be paid yet.
    Play({"tap RewardBtn", "until \"Waiting for the server\" 1", "key back", "run 2"});
    EXPECT_EQ(CardsHeld(), 0);
    Play({"run 5"});
    ExpectAfterCrash(1);
}

struct RaidMishap : RaidResult, testing::WithParamInterface<const char*> {};

TEST_P(RaidMishap, PostponesTheRewardToTheNextArrivalWhichPaysOnce)
{
    Play({GetParam()});
    Finish();
    ExpectAfterCrash(1);
    // The second arrival finds the reward paid and must add nothing.
    ExpectAfterCrash(1);
}

// The faults strike either the claim or the save that follows it. A failed call and a lost reply
// differ: after a lost reply the server may already have done its part, so asking again must not
// pay twice.
INSTANTIATE_TEST_SUITE_P(, RaidMishap,
                         testing::Values("delay raiditem_proc 4", "fail raiditem_proc -1", "lose raiditem_proc -1",
                                         "fail item_proc_v2 -1", "lose item_proc_v2 -1"));

TEST_F(RaidResult, TwoInOneSaveWhoseReplyIsLostArePaidOnceEach)
{
    GameData::MultiRaidClearInfo next = Won;
    next.id = "OnlineRaid_07130529_4822";
    Play({"delay item_proc_v2 3"});
    Player().goods.raidCoin = 20;
    PendingSaves::Instance()->Send({.money = true}); // The next one waits for it.
    // The first save is still under way, so both raids gather behind it and go out in one save,
    // whose reply is then lost.
    Play({"run 0.1", "mend", "lose item_proc_v2 -1"});
    Finish();
    Finish(next);
    Play({"run 4", "restart", "mend", "go BattleScene", "run 1"});
    EXPECT_EQ(CardsHeld(), 2 * 7);
}

TEST_F(RaidResult, IsStillOwedToAHeroWithANewName)
{
    Play({"fail raiditem_proc -1"});
    Finish();
    Game().MakeCurrent();
    // The name changes while the reward is owed, so the debt must not hang on the nickname.
    InBackground(NetworkManager::API().SavedNickName("Renamed"));
    Play({"run 1"});
    ExpectAfterCrash(1);
}

TEST_F(RaidResult, IsPaidAfterTheRestartThatALostConnectionEndsIn)
{
    Play({"fail raiditem_proc 4"});
    Finish();
    Play({"until \"Touch to start\" 60", "go BattleScene", "run 1"});
    EXPECT_EQ(CardsHeld(), 7);
}

TEST_F(RaidResult, ThatEndsTheGameCannotDoSoAtEveryStart)
{
    Play({"fail raiditem_proc -1"});
    Finish();
    int arrivals = 0;
    // Every call counts as one arrival and uses up one of five attempts. A reward that crashes the
    // game thus cannot do so for good; the bound of 100 merely keeps a failing test from hanging.
    while (!RaidsToAskForAgain().empty() && arrivals < 100)
        ++arrivals;
    EXPECT_EQ(arrivals, 5);
}

TEST_F(RaidResult, ASaveWhoseReplyIsLostPaysOnce)
{
    Play({"lose item_proc_v2"});
    Finish();
    Play({"run 20"});
    ExpectAfterCrash(1);
}

TEST_F(RaidResult, TheButtonAsksAgainAfterARefusedClaim)
{
    Play({"refuse raiditem_proc 504"});
    Finish();
    // A refused claim takes no ticket.
    EXPECT_EQ(Player().goods.raidCoin, 3);
    Play({"tap RewardBtn", "run 1.2", "tap RewardBtn", "run 1", "read PrevBtn"});
    ExpectAfterCrash(1);
}

TEST_F(RaidResult, WithoutTicketsTheBoxStaysShutAlsoAfterAnUnopenedOne)
{
    Finish();
    Play({"key back", "run 3"});
    Player().goods.raidCoin = 0;
    Finish();
    Play({"run 4", "tap RewardBtn", "until \"too few tickets\" 1", "run 1.2", "read RewardBtn"});
    // These seven cards come from the first result, which was paid although its box was closed
    // unopened.
    EXPECT_EQ(CardsHeld(), 7);
}

} // namespace
