/*
 * Runs the battle scene as a guest who has just logged in and checks the parts around the
 * controls: side pages, the log, greetings on arrival, the ways between scenes and the skins of a
 * figure. Some pages are replaced by TellingPage, which writes its opening and closing into the
 * shared Told service; the arrival tasks write there too. Tests act by script or by calling the
 * HUD, let time run, and then take the calls noted so far or read the active labels. Taking the
 * calls empties the list, so an expectation covers what happened since the last one.
 */
#include "engine/draw/screen.h"
#include "engine/scene/template.h"
#include "engine/skeleton/skeleton.h"
#include "engine/widget/label.h"
#include "game/battle/battle_messages.h"
#include "game/battle/player.h"
#include "game/battle/stage_rewards.h"
#include "game/core/audio_manager.h"
#include "game/core/game_manager.h"
#include "game/core/prefs_util.h"
#include "game/core/scene_type.h"
#include "game/core/sleep_state.h"
#include "game/data/data_manager.h"
#include "game/data/quest_manager.h"
#include "game/flow/scene_move_manager.h"
#include "game/hud/arrival.h"
#include "game/hud/banners.h"
#include "game/hud/hud_messages.h"
#include "game/hud/log_manager.h"
#include "game/hud/prompts.h"
#include "game/hud/scene_moves.h"
#include "game/hud/side_menu.h"
#include "game/hud/ui_control_manager.h"
#include "game/server/network_manager.h"
#include "game/skills/buffs.h"
#include "game/ui/multi_skin_preview.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_type.h"
#include "tests/support/await.h"
#include "tests/support/driven.h"
#include "tests/support/logged_errors.h"
#include "tests/support/no_boards.h"
#include "tests/support/real_tables.h"
#include "tests/support/test_world.h"

using namespace game;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

struct Told {
    std::vector<std::string> calls;
};

struct TellingPage : UIBase {
    void Open() override { Service<Told>().calls.push_back("open " + Owner().name); }
    void Close() override { Service<Told>().calls.push_back("close " + Owner().name); }
};

COMPONENT(TellingPage);

// The pages are added after the shipped assets are mounted, so that these names lead to the pages
// above while the rest stays as shipped. The server address is set here because the fixture logs
// in right after the boot.
void BootWithOwnPages(World& world)
{
    Assets& assets = world.Get<Assets>();
    assets.MountAllShipped();
    for (const std::string page : {"Stats", "Quest", "Skill"})
        assets.AddFile("SidePage" + page + ".json", R"({"style": "sidePage", "TellingPage": {}})");
    assets.AddFile("PopupSleepMode.json", R"({"TellingPage": {}})");
    UseRealTables();
    NetworkManager::Instance()->currentServer = world.platform.serviceAddress;
}

// DrivenTest boots the world before this constructor runs, so the login can be awaited there,
// ahead of the move to the battle scene. The checks use EXPECT since gtest's ASSERT cannot be used
// in a constructor.
struct HudTest : DrivenTest, NoBoards {
    HudTest() : DrivenTest(BootWithOwnPages)
    {
        World& world = Game();
        EXPECT_TRUE(Await(world, NetworkManager::API().Login(Auth::Guest, "guest-1")));
        SceneMoveManager::Instance()->Move(SceneType::BattleScene, {.from = "title"});
        Arrive();
    }

    // Waits up to 8 s for the loading screen to go, then closes what opened on arrival so that a
    // test starts with a free screen. The wait ends at once if the loading screen is not up yet,
    // so a caller that has just asked for a move must let some time run first.
    void Arrive()
    {
        EXPECT_TRUE(RunUntil([] { return !UIManager::Instance()->IsLoadingScreen(); }, 8));
        UIManager::Instance()->CloseAllStack();
    }

    static DataManager& Data() { return *DataManager::Instance(); }
    static std::vector<std::string> TakeCalls() { return std::exchange(Service<Told>().calls, {}); }
    static Object& Named(std::string_view path) { return *UIManager::Instance()->Owner().FindNamed(path); }

    static std::vector<std::string> Lines(std::string_view path)
    {
        std::vector<std::string> lines;
        for (const Label* label : Named(path).FindAll<Label>(Search::ActiveOnly))
            lines.push_back(label->GetText().ToString());
        return lines;
    }
};

TEST_F(HudTest, ASidePageIsToldOfItsComingAndGoing)
{
    Play({"tap Shortcuts/Stats", "run 0.5", "tap Shortcuts/Skill", "run 0.5"});
    EXPECT_THAT(TakeCalls(), ElementsAre("open SidePageStats")) << "a locked page leaves the open one alone";

    Hud<SideMenu>().OpenSideView(SidePage::Quest);
    EXPECT_THAT(TakeCalls(), ElementsAre("close SidePageStats", "open SidePageQuest"));
    EXPECT_EQ(Data().tutorials.Find(std::string(), std::string("7"))->progress, 1);

    Play({"run 0.5", "tap SidePageQuest/Close", "run 0.1"});
    // The quest page is still sliding out at this point. When its slide ends it must not hide the
    // page opened meanwhile.
    Hud<SideMenu>().OpenSideView(SidePage::Stats);
    RunSeconds(1);
    EXPECT_TRUE(Named("SidePageStats").IsActive()) << "it was opened while the menu slid out";

    Play({"key back", "run 0.5"});
    EXPECT_THAT(TakeCalls(), ElementsAre("close SidePageQuest", "open SidePageStats", "close SidePageStats"));
    EXPECT_FALSE(UIManager::Instance()->IsOpenUI(UIType::PopupSystem));
}

TEST_F(HudTest, ClosingAPageTellsHowThePowerHasChanged)
{
    Play({"tap Shortcuts/Stats", "run 0.5", "key back", "run 0.5"});
    EXPECT_FALSE(Named("UpStatView").IsActive());

    Play({"tap Shortcuts/Stats", "run 0.5"});
    Data().statusList.Find(std::string("atk"))->level += 50;
    Play({"key back", "run 0.5"});
    EXPECT_THAT(Lines("UpStatView"), ElementsAre(testing::_, testing::StartsWith("▲")));
    RunSeconds(5);

    Data().statusList.Find(std::string("atk"))->level -= 50;
    ShowAtkDmgView(false);
    RunSeconds(0.5);
    EXPECT_FALSE(Named("UpStatView").IsActive());

    // The arrow stands for the sign, so -12 becomes ▼12. Small amounts are rounded to one decimal,
    // 57.25 to 57.3, while 1234.4 gets a comma and no decimals.
    for (const auto& [change, text] : {std::pair{57.25, "▲57.3"}, {-12.0, "▼12"}, {1234.4, "▲1,234"}})
        EXPECT_EQ(PowerChangeText(change).ToString(), text);
}

TEST_F(HudTest, TheLastMissionClaimsItselfAndBeginsTheGuide)
{
    for (DBData::Tutorial& step : Data().tutorials)
        step.isAchieve = step.type.empty() && step.code != "35";
    const double diamonds = Data().goods.diamond;
    // Two visits are reported, yet the diamonds grow by 1,000 once: the step claims itself and has
    // nothing left to pay a second time.
    for (int visit = 0; visit < 2; ++visit)
        QuestManager::AddTutorialProgressPoint(TutorialType::TUTORIAL_LAST_NEWBIE_QUEST, 1);

    EXPECT_EQ(Data().goods.diamond, diamonds + 1000);
    EXPECT_TRUE(Data().tutorials.Find(std::string("guide"), std::string("1"))->isComplete);
    EXPECT_FALSE(Named("CompleteBtn").IsActive());
}

TEST_F(HudTest, AFailedSaveIsNotCalledASuccess)
{
    Play({"refuse item_proc 404 -1", "tap MenuBtn", "run 0.5", "tap SubMenu/Save"});
    EXPECT_NO_THROW(Play({R"(until "데이터를 저장하지 못했습니다." 20)"}));
}

TEST_F(HudTest, TheLogKeepsTheNewestLinesUntilTheyFade)
{
    for (const char* line : {"a", "b", "c", "d", "e"})
        ShowLog(Raw(line));
    RunSeconds(1.5);
    ShowLog(Raw("f"));
    // Five lines fit, so f pushes out a. The others are gone 3.5 s after they were logged, when f
    // is 2 s old and stays; 1.5 s later f has gone too.
    EXPECT_THAT(Lines("Log"), ElementsAre("b", "c", "d", "e", "f"));
    RunSeconds(2);
    EXPECT_THAT(Lines("Log"), ElementsAre("f"));
    RunSeconds(1.5);
    EXPECT_THAT(Lines("Log"), IsEmpty());
}

TEST_F(WorldTest, TheLogsLayoutSaysHowManyLinesItHasAndHowLongTheyStay)
{
    UseRealTables();
    GameManager::Instance()->sceneType = SceneType::BattleScene;
    Service<Assets>().AddFile("HudLog.json", R"({"Column": {}, "LogManager": {"fadeDuration": 1},
        "children": [{"name": "Line", "repeat": 2, "Label": {}}]})");
    HudPanel* log = nullptr;
    for (const Ref<HudPanel>& panel : UIControlManager::Instance()->Panels())
        if (panel->Owner().name == "Log")
            log = panel.Get();
    log->Setup(false);
    UIControlManager::Instance()->SetShown(true);
    for (const char* line : {"a", "b", "c"})
        ShowLog(Raw(line));
    const auto lines = [&] { return log->Owner().FindAll<Label>(Search::ActiveOnly).size(); };
    RunSeconds(18);
    EXPECT_EQ(lines(), 2);
    RunSeconds(2);
    EXPECT_EQ(lines(), 0);
}

TEST_F(HudTest, GoldOfTheHotTimeIsLoggedAsSuch)
{
    Data().hotTime = "Y";
    PayForKill({.acheiveGold = 5}, 1, false, {});
    EXPECT_THAT(Lines("Log").front(), HasSubstr("[핫타임!] "));
}

TEST_F(HudTest, TheSleepScreenOpensAfterTheChosenTimeOrNever)
{
    PrefsUtil::SetInt("saved_is_sleep_time_visible", 2);
    RestartSleepCountdown();
    RunSeconds(3);
    EXPECT_THAT(TakeCalls(), IsEmpty());

    // The 3 s that have passed already do not count: the page is still closed 2 s after the new
    // time is set and opens by the third.
    Service<SleepState>().sleepModeTime = 3;
    RunSeconds(2);
    EXPECT_THAT(TakeCalls(), IsEmpty());
    RunSeconds(1);
    EXPECT_THAT(TakeCalls(), ElementsAre("open PopupSleepMode"));
}

Task<> FailingBoard(TimeSpan)
{
    Service<Told>().calls.push_back("board");
    co_await Seconds(0.1);
    throw DataError("no notices");
}

Task<> Reward(TimeSpan timeAway)
{
    Service<Told>().calls.push_back(fmt::format("reward {}", timeAway.count()));
    co_return;
}

TEST_F(HudTest, TheGreetingsComeInOrderWhenDueAndOutlastAFailure)
{
    // The reward is registered before the board but comes after it, because the arrival step
    // decides the order. The board throws 0.1 s after it began, and the reward must still come.
    const OnArrival reward(ArrivalStep::OfflineReward, Reward), board(ArrivalStep::NoticeBoard, FailingBoard);
    const auto greet = [this](int secondsAway) {
        GameManager::Instance()->isDoneShowingPopup = false;
        Publish(UI::EventPopup, TimeSpan(secondsAway));
        RunSeconds(0.5);
        EXPECT_TRUE(GameManager::Instance()->isDoneShowingPopup);
        return TakeCalls();
    };

    LoggedErrors errors;
    Data().noticeView = "Y";
    EXPECT_THAT(greet(300), ElementsAre("board", "reward 300"));
    EXPECT_THAT(errors.lines, ElementsAre(HasSubstr("no notices")));
    PlainSettings().Set(NoticeSkipDateKey, Data().sTime);
    EXPECT_THAT(greet(0), IsEmpty());
}

TEST_F(HudTest, OnlyATesterSeesHowManyPicturesASecondAreShown)
{
    EXPECT_FALSE(Named("FrameRate").IsActive());
    Data().account.isTester = "Y";
    UIControlManager::Instance()->Setup();
    // At 60 frames a second, a picture composed after every two frames makes 30 a second. The 70
    // pictures last about 2.3 s, long enough for a whole second to be counted.
    for (int picture = 0; picture < 70; ++picture) {
        RunFrames(2);
        Service<Screen>().Compose();
    }
    EXPECT_THAT(Lines("FrameRate"), ElementsAre("30 FPS"));
}

TEST_F(HudTest, TheBuffsCanBeHiddenFromNewcomers)
{
    ShowBuffPanel();
    EXPECT_FALSE(Named("Buffs/Icons").IsActive());
    for (DBData::Tutorial& step : Data().tutorials)
        step.isAchieve = step.type.empty();
    ShowBuffPanel();
    EXPECT_TRUE(Named("Buffs/Icons").IsActive());
}

TEST_F(HudTest, EveryWayOutLeadsToOneStageWithItsHero)
{
    int departures = 0;
    Subscribe(Data(), HudEvent::LeavingRoom, [&] { ++departures; });
    Data().account.maxStage = 5;
    GoingTown();
    RunSeconds(3);
    ASSERT_TRUE(GameManager::Instance()->IsTownScene());
    EnterQuickStage(4);
    // The second request comes while the first is under way and is dropped, so the hero reaches
    // stage 4 and a single departure is told.
    EnterQuickStage(2);
    RunSeconds(0.6);
    Arrive();
    EXPECT_EQ(departures, 1);
    EXPECT_EQ(Data().account.stage, 4);
    ASSERT_TRUE(GameManager::Instance()->player && GameManager::Instance()->player->IsActive());

    GameManager::Instance()->sceneType = SceneType::SupplyScene;
    GoPrevMoveScene(false);
    EXPECT_TRUE(AudioManager::Instance()->IsPlaying(Sfx::Portal));
    Play({R"(until "보급로에서 나갑니다" 1)"});
    Arrive();
    EXPECT_TRUE(GameManager::Instance()->IsBattleScene());
    ASSERT_TRUE(GameManager::Instance()->player && GameManager::Instance()->player->IsActive());
    EXPECT_TRUE(Named("Shortcuts").IsActive());
}

TEST_F(HudTest, ACouponIsAskedForAndRedeemed)
{
    UIManager::Instance()->LoadUI(UIType::PopupSystem, true);
    ShowInputCouponPopup();
    Play({"run 0.3", "tap PopupSystem/Ok", R"(until "쿠폰을 입력을 해주세요" 1)"});
    ShowInputCouponPopup();
    Play({"run 0.3", "type PopupSystem/Input GATEWARD", "tap PopupSystem/Ok", R"(until "우편을 확인해주세요" 1)"});
}

// The members are built in this order after HudTest has entered the scene: the figure first, then
// the two components it carries. The player owns one weapon, one armor and no hat, so the head
// falls back to class0, and the costume d_item9 lies over the armor d_item3.
struct SkinTest : HudTest {
    Object& figure = Object::Create("Figure");
    Skeleton& skeleton = figure.Add<Skeleton>();
    MultiSkinPreview& composer = figure.Add<MultiSkinPreview>();

    SkinTest()
    {
        skeleton.SetData("Hero");
        for (auto* list : {&Data().armorList, &Data().hatList, &Data().weaponList})
            for (GameData::Gear& item : *list)
                item.own = item.code == "w_item2" || item.code == "d_item3";
        Data().costumeList.Load({{.type = "armor", .code = "d_item9", .own = true}});
    }

    static std::vector<std::string> Kept()
    {
        std::vector<std::string> skins;
        for (const GameData::UserSkin& record : Data().skinList)
            skins.push_back(record.skinName);
        return skins;
    }
};

TEST_F(SkinTest, ACostumeCoversItsItemAndAPreviewIsNotKept)
{
    Publish(Register::CostumeRefresh);
    RunSeconds(0.1);
    EXPECT_THAT(skeleton.Skins(), ElementsAre("d_item9", "head/class0", "w_item2"));

    composer.SetCustomCombinedSkinPreview({{.type = "hat", .code = "h_item5"}});
    EXPECT_THAT(skeleton.Skins(), ElementsAre("d_item9", "h_item5", "w_item2"));
    // The parts are given as weapon, armor, hat but worn as armor, head, weapon. None of the
    // previewed skins may get into skinList, which is what Kept reads.
    composer.SetCustomCombinedSkinPreview({{.type = "weapon", .code = "w_item3"},
                                           {.type = "armor", .code = "d_item4"},
                                           {.type = "hat", .code = "h_item5"}});
    EXPECT_THAT(skeleton.Skins(), ElementsAre("d_item4", "h_item5", "w_item3"));
    EXPECT_THAT(Kept(), ElementsAre("d_item9", "head/class0", "w_item2"));

    LoggedErrors errors;
    // A costume whose skin is not found is logged and passed over, and the owned d_item3 beneath
    // it shows again. Composing anew also ends the preview.
    Data().costumeList[0].code = "withdrawn";
    composer.SetCustomCombinedSkin();
    EXPECT_THAT(errors.lines, ElementsAre(HasSubstr("withdrawn")));
    EXPECT_THAT(skeleton.Skins(), ElementsAre("d_item3", "head/class0", "w_item2"));
}

TEST_F(SkinTest, AnotherMembersFigureWearsOnlyWhatItIsTold)
{
    composer.isRemote = true;
    WornLook look = WornLook::OfLocalPlayer();
    EXPECT_EQ(std::tie(look.armor, look.head, look.sword, look.pet), std::tuple("d_item9", "", "w_item2", ""));

    // A sword the skeleton does not know gives way to sword/class0. The costume message must leave
    // a remote figure alone; if this one followed it, the player's own w_item2 would come back.
    look.sword = "unheard_of";
    composer.SetCustomCombinedSkin(look);
    RunSeconds(0.1);
    Publish(PlayerSkin::Costume);
    EXPECT_THAT(skeleton.Skins(), ElementsAre("d_item9", "head/class0", "sword/class0"));
}

} // namespace
