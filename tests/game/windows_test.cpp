/*
 * Exercises the window manager: the order and stacking of popups, the back key, message boxes,
 * toasts, tooltips, alarms and the loading screen. BootWindows loads small made-up layouts beside
 * the shipped system popups and enters a scene without content, so that nothing but the windows
 * reacts. Tests open windows directly through Windows() and then act as a player would through
 * Play, whose steps tap, press keys, read labels and let time pass. Much of the behaviour depends
 * on time, so the seconds in those steps belong to what is tested.
 */
#include "engine/asset/assets.h"
#include "engine/draw/drawable.h"
#include "engine/draw/pictures.h"
#include "engine/draw/screen.h"
#include "engine/scene/template.h"
#include "engine/widget/inspect.h"
#include "game/core/game_manager.h"
#include "game/core/scene_type.h"
#include "game/data/data_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/flow/load_manager.h"
#include "game/flow/scene_move_manager.h"
#include "game/ui/popup_openers.h"
#include "game/ui/stage_gate.h"
#include "game/ui/ui_type.h"
#include "tests/support/driven.h"
#include "tests/support/test_world.h"

using namespace game;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// A popup that does nothing but remember the item it was given, which shows whether data reached
// it.
struct Sheet : UIPop {
    void SetData(std::string_view item) { shown = item; }

    std::string shown;
};
// Lets the layouts below name Sheet as a component.
COMPONENT(Sheet);

// Reports the battle scene whatever it was created for, and hands the back key on to the window
// manager, without which the key tests would have no effect.
struct PlainScene : SceneBase {
    void Enter(const SceneArgs&) override { GameManager::Instance()->sceneType = SceneType::BattleScene; }
    void LoadingProcess() override {}
    void Terminate() override {}
    void EscapeEvent() override { UIManager::Instance()->CommonEscapeEvent(); }
};

// The tests open these in this order, and the order decides the bands: PopupBook comes first and
// gets 120, PopupGacha comes third and gets 160.
constexpr std::array Sheets{UIType::PopupBook, UIType::PopupStore, UIType::PopupGacha};

// The child canvas lies five below its root, so a band that moves both shows up as a pair such as
// 120 and 115. PopupGacha alone is loaded with false, which makes it the one that
// SimpleReleaseMemory drops.
void LoadSheet(UIType type)
{
    Service<Assets>().AddFile(NameOf(type) + ".json", R"({"Canvas": {}, "Sheet": {}, "children": [
        {"name": "Behind", "Canvas": {"order": -5}}]})");
    UIManager::Instance()->LoadUI(type, type != UIType::PopupGacha);
}

void BootWindows(World& world)
{
    world.Get<Assets>().MountAllShipped();
    std::ranges::for_each(Sheets, LoadSheet);
    for (const UIType type : {UIType::PopupSystem, UIType::PopupToast, UIType::PopupTooltip})
        UIManager::Instance()->LoadUI(type, true);
    // Must be set before the move, which would otherwise build the real battle scene.
    SceneMoveManager::Instance()->createScene = [](SceneType) { return std::make_unique<PlainScene>(); };
    SceneMoveManager::Instance()->Move(SceneType::BattleScene, {}, {.isLoading = false});
}

struct WindowsTest : DrivenTest {
    WindowsTest() : DrivenTest(BootWindows) { Game(); }

    static UIManager& Windows() { return *UIManager::Instance(); }

    // Lists the root's canvas first and then its child's. The popup must be loaded, as the
    // component found is used unchecked.
    static std::vector<int> OrdersOf(UIType type)
    {
        std::vector<int> orders;
        for (const Canvas* canvas : Windows().FindComponent(type)->Owner().FindAll<Canvas>())
            orders.push_back(canvas->order);
        return orders;
    }

    // Makes something that can be closed from outside. Closing it notes its name and turns it off,
    // so the notes show what was closed, in which order and how often.
    Dismissible Opened(std::string name)
    {
        Object& root = Object::Create(name);
        return {root, [this, &root](bool) {
                    notes.push_back(root.name);
                    root.SetActive(false);
                }};
    }

    std::vector<std::string> notes;
};

TEST_F(WindowsTest, EachPopupHasItsOwnBandAtEveryOpening)
{
    // The second round shows that closing gives the bands back, as the orders do not climb with
    // each opening.
    for (int round = 0; round < 2; ++round) {
        for (const UIType type : Sheets)
            Windows().OpenPopup(type, Stacked);
        EXPECT_THAT(OrdersOf(UIType::PopupBook), ElementsAre(120, 115));
        EXPECT_THAT(OrdersOf(UIType::PopupGacha), ElementsAre(160, 155));
        // Opening a popup that is already open adds no second entry to the stack.
        Windows().OpenPopup(UIType::PopupGacha, Stacked);
        EXPECT_EQ(Windows().StackUICount(), 3);
        Windows().CloseAllStack();
        EXPECT_FALSE(std::ranges::any_of(Sheets, [](UIType type) { return Windows().IsOpenUI(type); }));
    }
    // PopupLogin was not loaded, so there is nothing to open and the result is null.
    EXPECT_EQ(Windows().OpenPopup(UIType::PopupLogin, Stacked), nullptr);

    Windows().SimpleReleaseMemory();
    EXPECT_TRUE(Windows().IsLoaded(UIType::PopupBook));
    EXPECT_FALSE(Windows().IsLoaded(UIType::PopupGacha));
}

TEST_F(WindowsTest, AStackedCanvasHidesThePopupItCoversAndCanBringItBack)
{
    Windows().OpenPopup(UIType::PopupBook, Stacked);
    // A stacked popup leaves the one below it open, whereas the stacked canvas opened next hides
    // what it covers.
    Windows().LoadPopup(UIType::PopupStore, true);
    EXPECT_TRUE(Windows().IsOpenUI(UIType::PopupBook));
    Windows().OpenUI(UIType::PopupGacha, true);
    EXPECT_FALSE(Windows().IsOpenUI(UIType::PopupStore));
    // The hidden popup keeps its place in the stack, which is how it can come back later.
    EXPECT_EQ(Windows().StackUICount(), 3);
    // A canvas opened this way stays at the orders of its layout and gets no band.
    EXPECT_THAT(OrdersOf(UIType::PopupGacha), ElementsAre(0, -5));

    Windows().CloseStackSystemPopup();
    EXPECT_FALSE(Windows().IsOpenUI(UIType::PopupGacha));
    EXPECT_TRUE(Windows().IsOpenUI(UIType::PopupStore));
    EXPECT_EQ(Windows().StackUICount(), 2);
}

TEST_F(WindowsTest, TheBackKeyClosesOneThingAfterAnotherAndThenAsksToQuit)
{
    // The popup has to be opened before the chat is set, because opening a popup closes the chat.
    Windows().OpenPopup(UIType::PopupBook, Stacked);
    Windows().sideMenu = Opened("side menu");
    Windows().chatPanel = Opened("chat");
    Play({"key back"});
    EXPECT_FALSE(Windows().IsOpenUI(UIType::PopupBook));
    Play({"key back", "key back"});
    EXPECT_THAT(notes, ElementsAre("side menu", "chat"));

    // The second key comes right after Cancel, while the first question is still going. It must
    // raise a new question and not be swallowed by the one already answered.
    Play({"key back", "until 게임을 종료하시겠습니까? 1", "run 0.5", "tap Cancel", "key back", "run 0.5"});
    EXPECT_TRUE(IsTextShown("종료")) << "a box that has been answered takes no further key";
    Play({"tap Ok"});
    EXPECT_TRUE(HasQuit());
}

TEST_F(WindowsTest, TheQuestionWithoutASaveQuitsAMomentLater)
{
    Windows().ShowQuitGameMessageBox();
    // The game ends about two seconds after Ok: not yet at 1.8, but by 2.1.
    Play({"run 0.5", "tap Ok", "run 1.8"});
    EXPECT_FALSE(HasQuit());
    Play({"run 0.3"});
    EXPECT_TRUE(HasQuit());
}

TEST_F(WindowsTest, TheBackKeyClosesANoticeButNeitherWhatLiesUnderItNorABoxThatEndsTheGame)
{
    Windows().OpenPopup(UIType::PopupBook, Stacked);
    // With endsGame set the back key neither closes the box nor reaches the popup below; only Ok
    // takes it away.
    Windows().ShowMessageBox({.text = Raw("The connection is lost."), .endsGame = true});
    Play({"key back", "key back", "run 0.5"});
    EXPECT_TRUE(IsTextShown("The connection is lost."));
    Play({"tap Ok"});
    EXPECT_TRUE(Windows().IsOpenUI(UIType::PopupBook));

    // This box may be closed with the key, but the same press must not also close the popup under
    // it.
    Windows().ShowServerLockMessageBox();
    Play({"until 시스템 점검 1", "key back"});
    EXPECT_FALSE(Windows().IsOpenUI(UIType::PopupSystem));
    EXPECT_TRUE(Windows().IsOpenUI(UIType::PopupBook));
}

TEST_F(WindowsTest, ADetailPopupThatIsOpenOnlyGetsTheNewItem)
{
    LoadSheet(UIType::PopupEquipInfo);
    Windows().goodsBar = Opened("goods bar");
    ShowPopup<Sheet>(UIType::PopupEquipInfo, "a hat");
    // The popup is open already, so only its item changes. It keeps its band, and the goods bar is
    // closed just once.
    ShowPopup<Sheet>(UIType::PopupEquipInfo, "a sword");
    EXPECT_EQ(Windows().FindComponent<Sheet>(UIType::PopupEquipInfo)->shown, "a sword");
    EXPECT_THAT(OrdersOf(UIType::PopupEquipInfo), ElementsAre(120, 115));
    EXPECT_THAT(notes, ElementsAre("goods bar"));

    CloseDetailPopups();
    EXPECT_EQ(Windows().StackUICount(), 0);
}

TEST_F(WindowsTest, TheHubWaitsForItsStageAndTheSleepScreenIsForTheStageAlone)
{
    LoadSheet(UIType::PopupContent);
    // The limit lies between two stages: 10 is below 10.5 and stays out, 11 gets in. The toast
    // names it without the fraction.
    TableManager::Instance()->commonData.SetCollection({{.key = "stageUnlock", .type = "content", .value1 = 10.5}});
    DataManager::Instance()->account.maxStage = 10;
    ShowContent();
    EXPECT_FALSE(Windows().IsOpenUI(UIType::PopupContent));
    Play({"until 10스테이지 1"});
    DataManager::Instance()->account.maxStage = 11;
    ShowContent();
    EXPECT_EQ(Windows().GetStackUIName(), "PopupContent");

    LoadSheet(UIType::PopupSleepMode);
    // The sleep screen is refused in the town with a toast and opens only after the scene is set
    // back to battle.
    GameManager::Instance()->sceneType = SceneType::TownScene;
    ShowSleepMode();
    EXPECT_FALSE(Windows().IsOpenUI(UIType::PopupSleepMode));
    Play({"until 스테이지에서만 1"});
    GameManager::Instance()->sceneType = SceneType::BattleScene;
    ShowSleepMode();
    Play({"key back"});
    EXPECT_TRUE(Windows().IsOpenUI(UIType::PopupSleepMode));
    EXPECT_TRUE(Windows().IsOpenUI(UIType::PopupContent)) << "the back key is dead while the screen sleeps";
}

TEST_F(WindowsTest, AStageGateOpensOnceItsStageIsClearedAndNamesItUntilThen)
{
    // The highest stage is the one reached, not the one cleared, so a gate at 30 needs 31.
    const StageGate gate{.stage = 30};
    DataManager::Instance()->account.maxStage = 31;
    EXPECT_TRUE(gate.Admit());
    EXPECT_FALSE(Windows().IsOpenUI(UIType::PopupToast));

    DataManager::Instance()->account.maxStage = 30;
    EXPECT_FALSE(gate.Admit()) << "reached is not cleared";
    Play({"until \"30 스테이지 클리어 시\" 1"});
}

// Has no behaviour of its own, to show that a layout naming any popup component is enough to open
// it.
struct PlainPopup : UIBase {};
COMPONENT(PlainPopup);

using PopupOpenersTest = WorldTest;

TEST_F(PopupOpenersTest, ALayoutIsAllThatAPopupNeedsAndItMayRefuse)
{
    Service<Assets>().AddFile("PopupRoulette.json", R"({"PlainPopup": {}})");
    EXPECT_THAT(BuiltPopups(), testing::Contains(UIType::PopupRoulette));
    EXPECT_THAT(BuiltPopups(), testing::Not(testing::Contains(UIType::CanvasTitle)));

    // MayOpen is asked before a popup is shown, and refusing keeps it shut.
    struct Locked : UIBase {
        bool MayOpen() override { return false; }
    };
    UIManager& windows = *UIManager::Instance();
    ShowPopup(UIType::PopupRoulette);
    EXPECT_EQ(windows.GetStackUIName(), "PopupRoulette");

    Service<Assets>().AddFile("PopupLogin.json", "{}");
    windows.LoadUI(UIType::PopupLogin, true);
    // Added after loading and before showing, since the empty layout brings no component of its
    // own.
    windows.Owner().FindNamed("PopupLogin")->Add<Locked>();
    ShowPopup(UIType::PopupLogin);
    EXPECT_FALSE(windows.IsOpenUI(UIType::PopupLogin));
}

TEST_F(WindowsTest, OnlyRealPopupsCloseTheChat)
{
    Windows().chatPanel = Opened("chat");
    // Toasts and message boxes use popups of their own but must not count as popups here.
    Windows().ShowToast(Raw("hello"));
    Windows().ShowMessageBox({Raw("hello")});
    EXPECT_TRUE(notes.empty());
    Windows().OpenPopup(UIType::PopupBook, Stacked);
    EXPECT_THAT(notes, ElementsAre("chat"));
}

TEST_F(WindowsTest, ACardOfTheHubWithoutADungeonSaysThatOneIsToCome)
{
    // Builds a hub from the shipped one plus an extra card that no dungeon belongs to. Tapping it
    // must answer with a toast, and the card must not look locked.
    Service<Assets>().AddFile("WiderHub.json", R"({"use": "PopupContent", "children": [
        {"name": "Card10", "use": "DungeonCard", "Rect": {"anchor": "left", "width": 200}}]})");
    Instantiate("WiderHub").Get<UIBase>()->Open();
    Play({"run 0.5", "tap Card10/Face", "until 준비중입니다. 1"});
    EXPECT_THROW(FindOnScreen("Card10/LockView"), InspectError);
}

TEST_F(WindowsTest, ANewMessageTakesThePlaceOfTheOldOneWithItsCallbacks)
{
    Windows().ShowMessageBox({Raw("Quit?"), SystemMessageType::OKCANCEL, [&] { Windows().QuitGame(); }});
    // The second box replaces the first completely: its Cancel button is gone and pressing Ok does
    // not quit. Its own callback opens a third box while the second is being answered, and that
    // one must stay.
    Windows().ShowMessageBox({.text = Raw("Name?"), .onInput = [&](const std::string& name) {
                                  Windows().ShowMessageBox({Raw("Hello, " + name)});
                              }});
    EXPECT_EQ(Play({"run 0.5", "type Input 한강", "tap Ok", "run 3", "read Message"}), "Hello, 한강");
    EXPECT_EQ(Play({"read Ok"}), "확인");
    EXPECT_THROW(Play({"tap Cancel"}), InspectError);
}

TEST_F(WindowsTest, AButtonWithoutALabelSaysTheUsual)
{
    Windows().ShowMessageBox({.text = Raw("Go?"), .type = SystemMessageType::OKCANCEL, .okText = Raw("")});
    // A box with two buttons falls back to yes and no, unlike the plain confirmation on a box with
    // Ok alone.
    EXPECT_EQ(Play({"run 0.5", "read Ok"}), "네");
    EXPECT_EQ(Play({"read Cancel"}), "아니오");
}

TEST_F(WindowsTest, AMessageThatHasBecomeMootUnderTheFingerAnswersNothing)
{
    bool isMoot = false;
    bool isAnswered = false;
    Windows().ShowMessageBox(
        {.text = Raw("Again?"), .onOk = [&] { isAnswered = true; }, .isMoot = [&] { return isMoot; }});
    Play({"run 0.5"});
    const Vec2 place = PressPoint(FindOnScreen("Ok"));
    Send(PointerEvent{PointerEvent::Kind::Down, place});
    // The question loses its point between press and release. The release must then close the box
    // without calling onOk.
    isMoot = true;
    Send(PointerEvent{PointerEvent::Kind::Up, place});
    EXPECT_FALSE(isAnswered);
    EXPECT_THROW(FindOnScreen("Ok"), InspectError);
}

TEST_F(WindowsTest, ALongMessageShrinksAndOnlyThenScrolls)
{
    // Shows a message of the given number of lines and returns the font size it settled on. At
    // least one line is needed, since one less is the number of line breaks.
    const auto sizeOf = [&](int lines, bool asksForText = false) {
        SystemMessage message{Raw(std::string(lines - 1, '\n') + "The end.")};
        if (asksForText)
            message.onInput = [](const std::string&) {};
        Windows().ShowMessageBox(message);
        Play({"run 0.5"});
        return FindOnScreen("Message").Get<Label>()->style.size;
    };
    // Six lines fit at the full size of 32 and eight need smaller letters. Forty would need less
    // than 20, so the size stops there and the text scrolls instead.
    EXPECT_EQ(sizeOf(6), 32);
    EXPECT_LT(sizeOf(6, true), 32) << "the input field takes some of the room";
    EXPECT_LT(sizeOf(8), 32);
    EXPECT_THAT(Play({"tree Scroll"}), Not(HasSubstr("scrolled")));
    EXPECT_EQ(sizeOf(40), 20);
    EXPECT_THAT(Play({"tree Scroll"}), HasSubstr("scrolled 0 of"));
    // A short message after a long one returns to the full size, so the shrinking is not carried
    // over.
    EXPECT_EQ(sizeOf(1), 32);
}

TEST_F(WindowsTest, TheNetworkErrorLeadsToARestart)
{
    // The reference turns false once its manager is destroyed, which shows that the whole game was
    // built anew.
    const Ref<UIManager> before = Windows();
    Windows().ShowNetworkErrorMessageBox();
    Play({"until 인터넷 연결 1", "run 0.5", "tap Ok", "run 0.1"});
    EXPECT_FALSE(before);
    EXPECT_FALSE(HasQuit());
}

TEST_F(WindowsTest, TheLockBoxOffersTheServersNotice)
{
    // Notes the address in place of opening a browser.
    Game().platform.openWebPage = [&](const std::string& address) { notes.push_back(address); };
    Windows().ShowServerLockMessageBox();
    EXPECT_EQ(Play({"until 시스템 점검 1", "run 0.5", "read Ok"}), "닫기");

    // With a link the box gets two buttons: Ok opens the notice and Cancel takes over the label
    // for closing. The unclosed colour tag must come through unchanged.
    DataManager::Instance()->rock = {.msg = "<color=#ff0000>Back at noon", .link = "https://example.test/notice"};
    Windows().ShowServerLockMessageBox();
    EXPECT_EQ(Play({"run 0.5", "read Message"}), "<color=#ff0000>Back at noon");
    EXPECT_EQ(Do("read Cancel"), "닫기");
    Play({"tap Ok"});
    EXPECT_THAT(notes, ElementsAre("https://example.test/notice"));
}

TEST_F(WindowsTest, ToastsGoOneByOneAndLeaveTheJoystickAloneAndTheLastClosesTheirLayer)
{
    Windows().SetActiveJoyStick(true);
    // Eight toasts at once must all have gone after three seconds, while the delayed one, due
    // after one second, is still up. Its end a second later closes the layer.
    for (int toast = 0; toast < 8; ++toast)
        Windows().ShowToast(Raw("early"));
    Windows().ShowDelayToast(Raw("late"), 1);
    // Reading the joystick fails if it is not on the screen, so this also checks that toasts leave
    // it there.
    Play({"read JoyStick", "run 3"});
    EXPECT_FALSE(IsTextShown("early"));
    EXPECT_TRUE(IsTextShown("late"));
    EXPECT_GT(FindOnScreen("Message").WorldPosition().y, 270) << "a toast keeps clear of the message box";
    Play({"run 1"});
    EXPECT_FALSE(Windows().IsOpenUI(UIType::PopupToast));
}

TEST_F(WindowsTest, ATooltipGoesWithThePopupBelow)
{
    Windows().OpenPopup(UIType::PopupBook, Stacked);
    Windows().ShowTooltip(Raw("Help"), Raw("only"));
    // A tooltip of one page goes together with the popup under it at a single press, unlike the
    // one with several pages below.
    Play({"until only 1", "key back"});
    EXPECT_FALSE(Windows().IsOpenUI(UIType::PopupTooltip));
    EXPECT_FALSE(Windows().IsOpenUI(UIType::PopupBook));
}

TEST_F(WindowsTest, ATooltipOfSeveralPagesTurnsThemAndIsClosedAlone)
{
    Windows().OpenPopup(UIType::PopupBook, Stacked);
    // The page asked for, 5, lies beyond the three given and is brought back to the last.
    const auto open = [] { Windows().ShowTooltip(Raw("Help"), {Raw("one"), Raw("two"), Raw("three")}, 5); };
    open();
    EXPECT_EQ(Play({"run 0.5", "read Message"}), "three");
    // Three taps from the third page would lead past the first, so this checks that turning stops
    // there.
    EXPECT_EQ(Play({"tap PopupTooltip/Left", "tap PopupTooltip/Left", "tap PopupTooltip/Left", "read Message"}), "one");
    EXPECT_EQ(Play({"tap PopupTooltip/Right", "read Message"}), "two");
    Play({"key back"});
    EXPECT_FALSE(Windows().IsOpenUI(UIType::PopupTooltip));
    EXPECT_TRUE(Windows().IsOpenUI(UIType::PopupBook));

    open();
    Play({"run 0.5", "tap PopupTooltip/Close"});
    EXPECT_EQ(Windows().GetStackUIName(), "PopupBook");

    Windows().ShowTooltip(Raw("Help"), Raw("only"));
    // A single page has nothing to turn to, so the arrows are missing.
    EXPECT_THROW(Play({"run 0.5", "read PopupTooltip/Left"}), InspectError);
    EXPECT_GT(OrdersOf(UIType::PopupTooltip).front(), OrdersOf(UIType::PopupBook).front());
}

TEST_F(WindowsTest, TheAlarmShowsForASecondAndNeverWhileASceneLoads)
{
    Windows().ShowSystemAlarm(Raw("first"));
    Play({"run 0.8"});
    // A new alarm starts the second afresh: it still shows after 0.8 and is gone at 1.1. Without
    // that it would have ended with the first.
    Windows().ShowSystemAlarm(Raw("second"));
    Play({"run 0.8"});
    EXPECT_TRUE(IsTextShown("second"));
    Play({"run 0.3"});
    EXPECT_FALSE(Windows().IsOpenUI(UIType::PopupSystemAlarm));

    Windows().ShowSystemAlarm(Raw("third"));
    // Gives the loader something to do, so that loading lasts until a later frame. Its start
    // closes the alarm, and one shown meanwhile is dropped, not kept for later.
    LoadManager::Instance()->AddLoadAsset({AssetType::None});
    LoadManager::Instance()->AssetLoadStart(false);
    EXPECT_FALSE(Windows().IsOpenUI(UIType::PopupSystemAlarm));
    Windows().ShowSystemAlarm(Raw("fourth"));
    EXPECT_FALSE(Windows().IsOpenUI(UIType::PopupSystemAlarm));
    Play({"run 0.1"});
    Windows().ShowSystemAlarm(Raw("fifth"));
    EXPECT_TRUE(Windows().IsOpenUI(UIType::PopupSystemAlarm));
}

TEST_F(WindowsTest, TheSimplePanelFillsStaysAndClosesTheLoadingScreenWithIt)
{
    Windows().ShowLoading();
    LoadManager::Instance()->ShowSimpleLoadingPanel();
    Windows().LoadingProgress(1);
    // A lower value after a higher one must not draw the gauge back, which is why it still reads
    // 100.
    Windows().LoadingProgress(0.4f);
    EXPECT_THAT(Play({"run 2.6", "read LoadingPanel/Gauge"}), HasSubstr("100"));
    // The panel is full but still up at 2.6 seconds, and the back key stays blocked until it
    // closes.
    EXPECT_FALSE(Windows().IsEnableEscape());
    Play({"run 0.2"});
    EXPECT_TRUE(Windows().IsEnableEscape());
    EXPECT_FALSE(Windows().IsLoadingScreen());
}

TEST_F(WindowsTest, TheLoadingScreenLeavesNoPicturesInMemory)
{
    // Draws once beforehand, so that pictures the plain screen needs are already counted in the
    // comparison.
    Service<Screen>().TakePicture();
    const size_t before = Service<Pictures>().BytesHeld();
    Windows().ShowLoading();
    Service<Screen>().TakePicture();
    EXPECT_GT(Service<Pictures>().BytesHeld(), before);

    Windows().CloseLoading();
    EXPECT_EQ(Service<Pictures>().BytesHeld(), before);
}

TEST_F(WindowsTest, TheIndicatorAndTheBlockerKeepTouchesAway)
{
    Windows().ShowTooltip(Raw("title"), Raw("hello"));
    // Closing an indicator that isn't shown must not count. If it did, the sum would be -1 + 2 - 1
    // = 0 and the tap below would get through.
    Windows().CloseIndicator();
    Windows().ShowIndicator();
    Windows().ShowIndicator();
    Windows().CloseIndicator();
    EXPECT_THROW(Play({"run 0.5", "tap PopupTooltip/Close"}), InspectError);
    Windows().CloseIndicator();

    // The blocker stops taps on ordinary windows and the back key, but a message box above it can
    // still be answered.
    Windows().SetEnableAllButton(false);
    EXPECT_THROW(Play({"tap PopupTooltip/Close"}), InspectError);
    Windows().ShowMessageBox({Raw("hello")});
    Play({"run 0.5", "tap Ok"});
    Windows().OpenPopup(UIType::PopupBook, Stacked);
    Play({"key back"});
    EXPECT_TRUE(Windows().IsOpenUI(UIType::PopupBook));
    Windows().SetEnableAllButton(true);
    Play({"key back"});
    EXPECT_FALSE(Windows().IsOpenUI(UIType::PopupBook));
}

} // namespace
