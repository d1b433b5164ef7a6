/*
 * Walks a veteran's avatar about the town square and checks what its spots, buttons and statues
 * do. StandOn puts the avatar on a named spot and lets time run until the spot has noticed it; the
 * tests then tap the button that has appeared and look at the popup, scene or text that follows.
 * Several tests write straight into the player's data through references to set up a case. Absence
 * is checked by expecting a command to throw, since reading something that is not on the screen
 * fails.
 */
#include "engine/scene/scene.h"
#include "game/battle/fighter.h"
#include "game/core/audio_manager.h"
#include "game/core/game_manager.h"
#include "game/core/scene_type.h"
#include "game/data/data_manager.h"
#include "game/dungeons/dungeon_spec.h"
#include "game/server/network_manager.h"
#include "game/startup/boot.h"
#include "game/town/town_battle_manager.h"
#include "game/town/town_boss_monster.h"
#include "game/town/town_elements.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_type.h"
#include "tests/support/driven.h"

using namespace game;
using namespace testing;

namespace {

struct TownSquare : DrivenTest {
    TownSquare() : DrivenTest(game::Boot)
    {
        // Language and player are set before the town is entered; the tests wait for English texts
        // and count on the veteran's goods.
        Play({"language English", "player tests/players/veteran.json", "go TownScene", "run 2"});
    }

    static Object& OnMap(std::string_view name)
    {
        // Works only while the town is the running scene and has a child of that name, for neither
        // result is tested before it is used.
        return *Service<Scene>().Root().Find<TownElementControl>(Search::ActiveOnly)->Owner().FindNamed(name);
    }

    void StandOn(std::string_view spot)
    {
        Fighter::Local()->StandAt(OnMap(spot).WorldPosition());
        // StandAt moves the avatar at once, but the spot needs some time to react and bring up its
        // button.
        Do("run 0.6");
    }

    static std::string NameOn(std::string_view statue)
    {
        return OnMap(statue).FindNamed("RankerNameText")->Get<Label>()->State();
    }
};

TEST_F(TownSquare, EachEntranceLeadsWhereItsSignSays)
{
    using enum UIType;
    for (const auto& [spot, popup] : {std::pair{"Market", PopupStore},
                                      {"Boutique", PopupCostume},
                                      {"Tower", PopupBuilding},
                                      {"Depot", PopupSupply},
                                      {"Subway", PopupDefense},
                                      {"Quarantine", PopupMutation}}) {
        StandOn(spot);
        // The stage button belongs to the headquarters and must not show at the other entrances.
        EXPECT_ANY_THROW(Do("read StageEnterBtn")) << spot;
        Play({"tap EnterGroup/EnterBtn", "run 0.6"});
        EXPECT_TRUE(UIManager::Instance()->IsOpenUI(popup)) << spot;
        Play({"key back", "run 0.5"});
    }

    std::vector<std::string> pages;
    // Collects the pages instead of opening them. The list is a local held by reference, so the
    // callback is good only while this test runs.
    Game().platform.openWebPage = [&](const std::string& page) { pages.push_back(page); };
    StandOn("Cafe");
    Do("tap EnterGroup/EnterBtn");
    EXPECT_THAT(pages, SizeIs(1));

    StandOn("TrainingHall");
    Play({"tap EnterGroup/EnterBtn", "until \"future update\" 1"});

    StandOn("Headquarters");
    EXPECT_LT(OnMap("LeftLeaf").scale.x, 0.5);
    Play({"tap StageEnterBtn", "run 0.5", "read SidePageStage", "key back", "run 0.5"});
    // Comes last because this entrance leaves the town, after which OnMap would find no spots.
    Play({"tap EnterGroup/EnterBtn", "run 5", "tap Attack"});
    EXPECT_EQ(GameManager::Instance()->sceneType, SceneType::BattleScene);
    EXPECT_ANY_THROW(Do("read EnterGroup"));
}

TEST(TownOnASlowServer, HasItsMusicBeforeThePlayersRecordsAreThere)
{
    driver::Driver game(Boot);
    // The delay must be set before the touch that starts the game, hence no fixture. Only about
    // 4.5 seconds run after it, so the records, held back for 10, are still on their way at the
    // checks.
    for (const char* command : {"player tests/players/veteran.json", "until \"Touch to start\" 8", "delay user_info 10",
                                "run 0.5", "tap TouchStartPanel", "run 4"})
        game.Do(command);
    EXPECT_THAT(AudioManager::Instance()->GetCurrentMusic(), StartsWith("town"));
    EXPECT_TRUE(UIManager::Instance()->IsLoadingScreen());
}

TEST_F(TownSquare, ALockOfTheServerShutsItsSpot)
{
    for (const auto& [spot, button, lock] : {std::tuple{"Tower", "EnterGroup/EnterBtn", "dun1"},
                                             {"Depot", "EnterGroup/EnterBtn", "dun2"},
                                             {"Subway", "EnterGroup/EnterBtn", "dun3"},
                                             {"Quarantine", "EnterGroup/EnterBtn", "dun4"},
                                             {"Slot1", "DrawBtn", "roulette"},
                                             {"SummoningPlace", "TownBossBtn", "snow_lock"}}) {
        SCOPED_TRACE(spot);
        StandOn(spot);
        // Doubled braces come out as single ones, so the Tower sends {"locks": {"menu": {"dun1":
        // "Y"}}}.
        Do(fmt::format(R"(server {{"locks": {{"menu": {{"{}": "Y"}}}}}})", lock));
        Play({"tap ShowChatBtn", "run 0.5", "tap CloseChat"}); // Any reply brings the locks along.
        Play({fmt::format("tap {}", button), "until \"closed for maintenance\" 1", "run 0.3", "tap PopupSystem/Ok",
              "run 0.5"});
        // Nothing may be left open behind the message, such as the popup that the button would
        // otherwise bring up.
        EXPECT_EQ(UIManager::Instance()->StackUICount(), 0);
    }
    // The locked draw has taken no pieces, and the locked summons has started no event.
    EXPECT_EQ(DataManager::Instance()->goods.roulette, 1000);
    EXPECT_EQ(TownBattleManager::Instance()->GameState(), MultiGameState::None);
}

TEST_F(TownSquare, ADungeonOpensAfterItsStageAndLeadsBackToTheTown)
{
    using enum SceneType;
    // A reference into the live account, so what is written here counts at the next tap.
    int64_t& maxStage = DataManager::Instance()->account.maxStage;
    for (const auto& [spot, scene] : {std::pair{"Tower", BuildingScene},
                                      {"Depot", SupplyScene},
                                      {"Subway", DefenseScene},
                                      {"Quarantine", MutationScene}}) {
        SCOPED_TRACE(spot);
        const DungeonSpec& dungeon = DungeonOf(scene);
        StandOn(spot);
        // Reaching the stage is not enough, it has to be passed: with an unlock stage of 100, 100
        // is refused and 101 lets the player in.
        maxStage = dungeon.UnlockStage();
        Play({"tap EnterGroup/EnterBtn", fmt::format("until \"stage {} is cleared\" 1", maxStage)});
        EXPECT_FALSE(UIManager::Instance()->IsOpenUI(dungeon.entry));

        ++maxStage;
        Play({"tap EnterGroup/EnterBtn", "run 0.6", fmt::format("tap {}/EnterBtn", NameOf(dungeon.entry)), "run 7"});
        ASSERT_EQ(GameManager::Instance()->sceneType, scene);
        EXPECT_ANY_THROW(Do("read EnterGroup"));

        Play({"tap BossSpawnBtn", "run 0.3", "tap PopupSystem/Ok", "until \"Gangnam HQ\" 8", "run 3"});
        // The dungeon's popup may be open again on return; it has to go before the attack button
        // can be tapped.
        if (UIManager::Instance()->IsOpenUI(dungeon.entry))
            Play({"key back", "run 0.5"});
        Do("tap Attack");
    }
}

TEST_F(TownSquare, APopupTakesTheChatsPlaceAndKeepsTheStickHidden)
{
    StandOn("Boutique");
    // Reading the stick first proves that it was there, so that its absence below means something.
    Play({"read JoyStick", "tap ShowChatBtn", "run 0.3", "tap EnterGroup/EnterBtn", "run 0.5"});
    EXPECT_ANY_THROW(Do("read CloseChat"));
    EXPECT_ANY_THROW(Do("read JoyStick"));
}

TEST_F(TownSquare, ADrawTakesAsManyPiecesAsItsCount)
{
    int64_t& pieces = DataManager::Instance()->goods.roulette;
    StandOn("Slot3");
    // One piece short of the price: 49 is refused, while 50 is accepted below and leaves 0.
    pieces = 49;
    Play({"tap DrawBtn", "until \"Not enough Inhibitor Pieces.\" 1"});

    pieces = 50;
    const std::string purse = Do("tree Goods");
    Do("tap DrawBtn");
    // The avatar walks off in the middle of the draw, which has to go on to its prize all the
    // same.
    StandOn("TownRespawn");
    EXPECT_EQ(OnMap("Slot3").Get<Clips>()->Current(), "open");
    EXPECT_EQ(Do("tree Goods"), purse) << "the prize shows before its message";
    Do("until \"You won\" 2");
    EXPECT_NE(Do("tree Goods"), purse);
    Do("run 0.7");
    EXPECT_EQ(OnMap("Slot3").Get<Clips>()->Current(), "idle");
    EXPECT_EQ(pieces, 0);
}

TEST_F(TownSquare, ASpotTakesNoNoticeOfOthersAndLetsGoOfAnAvatarThatLeavesTheRoom)
{
    StandOn("Market");
    Play({"client Guest", "go TownScene", "run 2"});
    // Guest is in hand now, and the veteran's avatar stands on the market; on Guest's screen that
    // must bring up no button.
    EXPECT_ANY_THROW(Do("read EnterGroup"));

    StandOn("Market");
    // Guest's button is there before the cut and has to vanish with his avatar, while the attack
    // button works on.
    Play({"read EnterGroup", "cut", "run 8", "tap Attack"});
    EXPECT_ANY_THROW(Do("read EnterGroup"));
}

TEST_F(TownSquare, TheSummoningButtonCountsDownTheRestAfterAKill)
{
    StandOn("SummoningPlace");
    Play({"tap TownBossBtn", "run 3.6"});
    // The event outlives its boss, so the reference stays good while Boss() turns null and ends
    // the loop.
    for (const TownBattleManager& event = *TownBattleManager::Instance(); event.Boss(); Do("run 0.02"))
        event.Boss()->Damage(SkillCode::BaseAttack, 1, false);
    ASSERT_TRUE(RunUntil([] { return TownBattleManager::Instance()->GameState() == MultiGameState::GameFinish; }, 15));
    Do("run 0.3");
    const std::string rest = Do("read TownBossState");
    EXPECT_THAT(rest, MatchesRegex("[0-9][0-9]:[0-5][0-9]"));
    Do("run 1");
    // Comparing text suffices because both times have the same width with leading zeros: "04:59"
    // sorts before "05:00".
    EXPECT_LT(Do("read TownBossState"), rest);
}

TEST_F(TownSquare, TheStatuesFollowTheDailyRankingIfItHasThree)
{
    std::vector<DBData::DayRaid>& rankers = DataManager::Instance()->dayRankingInfo;
    EXPECT_EQ(NameOn("Statue3"), rankers.at(2).nick);

    rankers.resize(2);
    // Shortening the list tells nobody, so the arrival of a ranking is announced by hand. With two
    // rankers even the first statue goes without a name.
    NetworkManager::Instance()->myRankArrived();
    EXPECT_EQ(NameOn("Statue1"), "No ranking yet");
}

TEST_F(TownSquare, WhoHasBecomeTheDaysFirstFindsHisStatue)
{
    Do("go BattleScene");
    // A score this large is meant to outdo all others of the day; the runs below give the request
    // time to finish before the town is entered again.
    InBackground(NetworkManager::API().SavedRaid(1e40));
    Play({"run 60", "go TownScene", "run 1"});
    EXPECT_EQ(NameOn("Statue1"), "Veteran");
}

} // namespace
