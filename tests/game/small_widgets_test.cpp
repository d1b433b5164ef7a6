/*
 * Tries small interface parts one at a time: touch sparkles, tabs, tooltips, sliders, scrolling
 * lists and helpers for placing templates. A test typically builds a canvas from a short JSON
 * layout, finds widgets by name, sends taps and reads what is shown or played. Input that is
 * pushed by hand takes effect when a frame runs, so a frame or some seconds pass before the check.
 * Sounds, the sleep timer, the screen and the saved settings are services shared by the widgets,
 * and a test sets those it depends on first.
 */
#include "engine/draw/particles.h"
#include "engine/draw/screen.h"
#include "engine/widget/scroll_view.h"
#include "engine/widget/slider.h"
#include "game/core/audio_manager.h"
#include "game/core/event_bus.h"
#include "game/core/localized_manager.h"
#include "game/core/prefs_util.h"
#include "game/core/sleep_state.h"
#include "game/data/data_manager.h"
#include "game/data/record_channels.h"
#include "game/raid/contribution_list.h"
#include "game/ui/gated_tabs.h"
#include "game/ui/item_slot.h"
#include "game/ui/placed_copy.h"
#include "game/ui/screen_helpers.h"
#include "game/ui/text_type_writer.h"
#include "game/ui/touch_effect.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_type.h"
#include "tests/support/widget_test.h"

namespace game {
namespace {

using testing::ElementsAre;

using SmallWidgets = WidgetTest;

// Finds active particles only, so a sparkle that has run out no longer counts.
std::vector<Particles*> Sparkles()
{
    return MouseTouchEffect::Instance()->Owner().FindAll<Particles>(Search::ActiveOnly);
}

TEST_F(SmallWidgets, EveryFingerSparklesAndPutsOffTheSleepScreen)
{
    PrefsUtil::SetInt("saved_is_sleep_time_visible", 1);
    MouseTouchEffect::Instance()->StartTouchEffect();
    // Starting twice must not double the effect: 11 fingers give 11 sparkles, not 22.
    MouseTouchEffect::Instance()->StartTouchEffect();
    for (int finger = 0; finger < 11; ++finger)
        Service<Input>().Push(PointerEvent{Kind::Down, {finger * 10.0f, 50}, finger});
    RunFrames(1);

    ASSERT_EQ(Sparkles().size(), 11u);
    // Finger 10 was pushed last, at 10 * 10 = 100.
    EXPECT_EQ(Sparkles().back()->Owner().WorldPosition(), (Vec2{100, 50}));
    EXPECT_EQ(Service<SleepState>().sleepModeTime, 600);
    RunSeconds(2.1);
    EXPECT_EQ(Sparkles().size(), 0u);
}

TEST_F(SmallWidgets, WhoeverPlaysWithTheKeysIsNotSentToSleep)
{
    MouseTouchEffect::Instance()->StartTouchEffect();
    // Sets the timer to 1 and reports whether the event raised it. Keys and typed text do; a
    // pointer that merely moves does not.
    const auto isPutOffBy = [&](const InputEvent& event) {
        Service<SleepState>().sleepModeTime = 1;
        Service<Input>().Push(event);
        RunFrames(1);
        return Service<SleepState>().sleepModeTime > 1;
    };
    EXPECT_TRUE(isPutOffBy(KeyEvent{Key::Right}));
    EXPECT_TRUE(isPutOffBy(TextEvent{"안"}));
    EXPECT_FALSE(isPutOffBy(PointerEvent{Kind::Move, {10, 50}}));
}

TEST(TouchEffect, WaitsForItsDownloadWithoutComplaint)
{
    const TemporaryFolder folder;
    World world({.dataFolder = folder.path, .shippedPacks = PacksBesideProgram()});
    MouseTouchEffect::Instance()->StartTouchEffect();
    // The values are the sparkles expected in each round. The packs are mounted at the end of the
    // first, so one touch without assets and one with them are tried, and both reset the sleep
    // timer.
    for (const size_t sparkles : {0, 1}) {
        Service<Input>().Push(PointerEvent{PointerEvent::Kind::Down});
        world.Step();
        EXPECT_EQ(Sparkles().size(), sparkles);
        EXPECT_EQ(Service<SleepState>().sleepModeTime, 300);
        Service<Assets>().MountAllShipped();
    }
}

TEST_F(SmallWidgets, TabsKeepTheirGatesWhereverTheLayoutPutsThem)
{
    MakeCanvas(R"({"name": "Tabs", "style": "tabs", "GatedTabs": {"pages": ["Rings", "Coins"]}, "children": [
                      {"name": "RingTab", "style": "tab"}, {"name": "CoinTab", "style": "tab"}]},
                  {"name": "Coins"}, {"name": "Rings"})");
    GatedTabs& tabs = The<GatedTabs>("Tabs");
    // RingTab was selected as number 0 and becomes number 1, so the selection follows the tab and
    // not its place.
    tabs.Order({"CoinTab", "RingTab"});
    EXPECT_EQ(tabs.Current(), 1);
    // Number 0 is CoinTab after the reordering. It opens Coins, which stands second in "pages", so
    // the pages were reordered along with the tabs.
    tabs.admits = [](int tab) { return tab == 0; };
    Tap("CoinTab");
    EXPECT_EQ(tabs.Current(), 0);
    EXPECT_TRUE(canvas->FindNamed("Coins")->IsActive());
    Tap("RingTab");
    EXPECT_EQ(tabs.Current(), 0);
}

TEST_F(SmallWidgets, ATabClicksOnceAndMayRefuseSilently)
{
    MakeCanvas(R"({"name": "Tabs", "style": "tabs", "GatedTabs": {}, "children": [
                      {"name": "Open", "style": "tab"}, {"name": "Shut", "style": "tab"}]})");
    GatedTabs& tabs = The<GatedTabs>("Tabs");
    tabs.admits = [](int tab) { return tab == 0; };
    const auto clicksOf = [this](const char* tab) {
        // Clears clicks still playing from the previous tap, so that the count belongs to this
        // one.
        Service<Sounds>().Stop(Sfx::Click);
        Tap(tab);
        return Service<Sounds>().CountPlaying(Sfx::Click);
    };
    EXPECT_EQ(clicksOf("Open"), 1);
    EXPECT_EQ(clicksOf("Shut"), 1);
    // Silences the refusal only: an admitted tab still clicks exactly once.
    tabs.refusesSilently = true;
    EXPECT_EQ(clicksOf("Open"), 1);
    EXPECT_EQ(clicksOf("Shut"), 0);
}

TEST_F(SmallWidgets, ASlotsTooltipHangsFromItAndStaysInSight)
{
    using enum SlotToolTip::Direction;
    MakeCanvas(R"({"name": "Row", "Rect": {}, "children": [
                      {"name": "Ore", "Rect": ["center", 100, 100, [200, 100]], "SlotBase": {}},
                      {"name": "Gem", "Rect": ["bottomLeft", 100, 100], "SlotBase": {}},
                      {"name": "Empty", "Rect": ["top", 100, 100], "SlotBase": {}}]},
                  {"name": "Tip", "use": "SlotToolTip"})");
    const Rect& tip = The("Tip");
    The<SlotBase>("Gem").SetData({"Ruby"}, Right);

    for (const auto direction : {Left, Right}) {
        The<SlotBase>("Ore").SetData({"Iron", "Ore", "Rare", "3/5"}, direction);
        Tap("Ore");
        // The centre of the Ore slot is at (200, 100) and the tip hangs from there. Left puts its
        // left edge on that point and Right its right edge.
        EXPECT_EQ(direction == Left ? tip.OnScreen().min.x : tip.OnScreen().max.x, 200);
        EXPECT_EQ(tip.OnScreen().max.y, 100);
    }
    EXPECT_EQ(Read("TipCount"), "필요 갯수 : 3/5");

    Tap("Gem");
    EXPECT_EQ(Read("TipName"), "이름 : Ruby");
    // The Gem sits in the bottom left corner and its tip would reach off the screen, so it is
    // moved to the corner of the safe area.
    EXPECT_EQ(tip.OnScreen().min, Service<Screen>().SafeArea().min);

    // Ways to close the tip: the event, a tap beside the slots, a tap on a slot without data, and
    // switching the canvas off and on, after which it must not reappear.
    const std::function<void()> endings[] = {
        [] { Publish(ToolTipBind::Hide); },
        [&] { TapAt({-500, 300}); },
        [&] { Tap("Empty"); },
        [&] { canvas->SetActive(false), canvas->SetActive(true); },
    };
    for (const auto& end : endings) {
        Tap("Ore");
        ASSERT_TRUE(tip.IsActive());
        end();
        EXPECT_FALSE(tip.IsActive());
    }
}

TEST_F(SmallWidgets, AnObjectShowsOnlyWhereAndWhenItIsMeantTo)
{
    // Takes the language in use, so the matching case holds whichever language the tests run in.
    const std::string spoken = NameOf(LocalizedManager::Instance()->CurLanguage());
    const std::pair<std::string, bool> cases[] = {
        {"", true},
        {R"("activeLanguage": ["Japanese"])", false},
        {fmt::format(R"("activeLanguage": ["Japanese", "{}"], "activePlatform": ["desktop"])", spoken), true},
        {R"("activePlatform": ["android", "ios"])", false},
        {R"("useActiveDateTime": true, "activeStartDateInfo": [2026, 1, 6], "activeEndDateInfo": [2027])", false},
    };
    for (const auto& [settings, shows] : cases)
        EXPECT_EQ(Make(fmt::format(R"({{"CustomActiveSet": {{{}}}}})", settings)).IsActive(), shows) << settings;

    // The end passes during the second that is run. The object is then switched off and on,
    // because its settings are looked at again when it becomes active.
    Object& banner = Make(R"({"CustomActiveSet": {"useActiveDateTime": true, "activeEndDateInfo": [2026, 1, 5, 12]}})");
    EXPECT_TRUE(banner.IsActive());
    RunSeconds(1);
    banner.SetActive(false);
    banner.SetActive(true);
    EXPECT_FALSE(banner.IsActive());
}

TEST_F(SmallWidgets, ASpringingButtonComesBackEvenIfItsPressShutsIt)
{
    MakeCanvas(R"({"name": "Buy", "scale": [2, 2], "Rect": ["center", 100, 100], "Button": {}, "CustomBtnClick": {},
                   "UIMouseClickSound": {}})");
    Button& buy = The<Button>("Buy");
    Finger(Kind::Down, {});
    RunSeconds(0.2);
    // Pressed, the button shrinks to 0.82 of its own scale: 2 * 0.82 = 1.64. The layout's scale of
    // 2 shows that it does not assume 1.
    EXPECT_FLOAT_EQ(buy.Owner().scale.x, 1.64f);

    // Shut while the finger is down. The release must still click and spring back past 2.19, or
    // the button would stay small.
    buy.SetInteractable(false);
    Finger(Kind::Up, {});
    EXPECT_EQ(Service<Sounds>().CountPlaying(Sfx::Click), 1);
    EXPECT_TRUE(RunUntil([&] { return buy.Owner().scale.x > 2.19f; }, 0.2));
    RunSeconds(0.2);
    // A press on the shut button no longer shrinks it.
    Finger(Kind::Down, {});
    RunSeconds(0.2);
    EXPECT_EQ(buy.Owner().scale.x, 2);
}

TEST_F(SmallWidgets, ATypedLineEndsOnceItsLastCharacterHasStoodAsLongAsTheOthers)
{
    MakeCanvas(R"({"name": "Line", "Rect": {}, "UITextTypeWriter": {}})");
    UITextTypeWriter& line = The<UITextTypeWriter>("Line");
    line.Play(Raw("문 1"));
    // Each round looks before the wait, so the line is not yet ended when its last character
    // appears, but one nextTime later.
    for (const char* typed : {"문", "문 ", "문 1"}) {
        EXPECT_EQ(Read("Line"), typed);
        EXPECT_FALSE(line.isEnd);
        RunSeconds(line.nextTime);
    }
    EXPECT_TRUE(line.isEnd);
}

TEST_F(SmallWidgets, AnOpenedGrowthPageSetsHowFarAFingerMayStray)
{
    // Two values show that opening the page sets the threshold anew, converted from centimetres to
    // screen units.
    for (const float centimetres : {1.0f, 0.5f}) {
        MakeCanvas(
            fmt::format(R"({{"use": "SidePageStats", "UIElement_Conect": {{"dragThresholdCM": {}}}}})", centimetres));
        EXPECT_EQ(Service<Pointers>().dragThreshold, centimetres * Service<Screen>().UnitsPerCentimetre());
    }
}

TEST_F(SmallWidgets, AFittedRectangleFillsItsParentAtLeast)
{
    MakeCanvas(R"({"name": "Box", "Rect": ["center", 400, 300], "children": [{"name": "Word", "style": "text",
                   "Label": {"text": "a"}, "Rect": {"fit": "both"}, "LayoutElement_SVC": {"minWidthMatchParent": true}}]})");
    // Enlarged after it was built, so the word has to follow its parent to 500. Its height still
    // fits the text, as the minimum applies to the width alone.
    The("Box").SetSize({500, 300});
    RunFrames(2);
    EXPECT_EQ(The("Word").Size().x, 500);
    EXPECT_LT(The("Word").Size().y, 100);
}

TEST_F(SmallWidgets, ASliderSetsTheVolumeOfASoundOrACategory)
{
    MakeCanvas(R"({"name": "Level", "style": "slider", "AudioManager": {"sound": "townBGM"}})");
    The<Slider>("Level").SetValue(0.5f);
    EXPECT_EQ(Service<Sounds>().Volume("townBGM"), 0.5f);
    MakeCanvas(R"({"name": "Level", "style": "slider", "AudioManager": {"category": "effect"}})");
    The<Slider>("Level").SetValue(0.25f);
    EXPECT_EQ(Service<Sounds>().CategoryVolume("effect"), 0.25f);
    // Another category keeps its volume, so the slider changed only the one it names.
    EXPECT_EQ(Service<Sounds>().CategoryVolume("music"), 1);
}

TEST_F(SmallWidgets, RingThumbnailsGoRoundTheRingsOfTheirSlot)
{
    MakeCanvas(R"({"name": "Ring", "Image": {}})");
    const RoutineHandle cycle = StartRoutine(GameUtil::SetFinalRingStartAnimation(The<Image>("Ring"), 3));
    std::vector<std::string> shown;
    for (int turn = 0; turn < 4; ++turn) {
        // The first look comes 0.1 seconds in and the others 0.4 apart, which keeps them away from
        // the moments when the picture changes.
        RunSeconds(0.1);
        shown.push_back(Read("Ring"));
        RunSeconds(0.3);
    }
    EXPECT_THAT(shown, ElementsAre("r_item4", "r_item5", "r_item6", "r_item4"));
    // The routine outlives the image it draws on unless it notices that the image is gone and
    // ends.
    canvas->Destroy();
    RunSeconds(1);
    EXPECT_FALSE(cycle.IsRunning());
}

TEST_F(SmallWidgets, ARaidsSharesScrollOnceThereAreMoreThanFourAndKeepTheirPlace)
{
    MakeCanvas(R"({"name": "Shares", "use": "RaidContributions"})");
    const auto scrolledAfter = [this](size_t members) {
        // Refreshes twice, since a second refresh with the same data must not move the list.
        for (int refresh = 0; refresh < 2; ++refresh) {
            The<OnlineRaidContributionAdapter>("Shares").SetListItemTotalCount(
                std::vector<OnlineRaidContributionData>(members, {"Ann", 12.345}));
            RunFrames(1);
        }
        return std::pair(The<ScrollView>("Shares").IsActive(), The<ScrollView>("Shares").Offset().y);
    };
    EXPECT_EQ(scrolledAfter(4), std::pair(false, 0.0f));
    EXPECT_EQ(scrolledAfter(9), std::pair(true, 0.0f));
    The<ScrollView>("Shares").ScrollTo({0, 1000});
    // Nine rows of 68 with four in view leave 5 * 68 = 340 to scroll. The request for 1000 is cut
    // to that, and the refreshes keep it.
    EXPECT_EQ(scrolledAfter(9), std::pair(true, 5 * 68.0f));
    EXPECT_EQ(Read("Row9/Contribution"), "12.35%");
    EXPECT_EQ(scrolledAfter(4), std::pair(false, 0.0f));
}

TEST_F(SmallWidgets, AShutFeatureAlertsOnlyWhenAskedTo)
{
    // The popup layer has to be loaded for the alert to have somewhere to appear.
    UIManager::Instance()->LoadUI(UIType::PopupSystem, true);
    DBData::Rock& rock = DataManager::Instance()->rock.emplace(DBData::Rock{.msg = "Back soon"});
    rock.menu.emplace()[MenuLock::RANK] = "Y";

    EXPECT_FALSE(GameUtil::IsMenuLock(MenuLock::ROULETTE, true));
    EXPECT_TRUE(GameUtil::IsMenuLock(MenuLock::RANK, false));
    // Gives an alert time to show, so that its absence means something.
    RunSeconds(0.5);
    EXPECT_FALSE(IsTextShown("Back soon"));
    EXPECT_TRUE(GameUtil::IsMenuLock(MenuLock::RANK, true));
    RunSeconds(0.5);
    EXPECT_TRUE(IsTextShown("Back soon"));
}

TEST_F(SmallWidgets, ATemplateTakesThePlaceOfAnother)
{
    MakeCanvas(R"({"name": "Place", "Rect": ["topLeft", 200, 80, [24, -24]], "scale": [2, 2]})");
    const Object& place = The("Place").Owner();
    const Template bare("Bare", R"({"Panel": {}})");
    const Template wide("Wide", R"({"Rect": {"width": 300}})");
    // Without a Rect of its own the copy takes the place's area and scale. The wide one brings a
    // width of 300 and takes just the height of 80.
    const Object* copy = GameUtil::LoadTemplate(&bare, &place);
    const Object* wideCopy = GameUtil::LoadTemplate(&wide, &place);
    RunFrames(1);
    EXPECT_EQ(copy->Get<Rect>()->OnScreen(), The("Place").OnScreen());
    EXPECT_EQ(wideCopy->Get<Rect>()->Size(), (Vec2{300, 80}));
    EXPECT_EQ(GameUtil::LoadTemplate(nullptr, &place), nullptr);
}

TEST_F(SmallWidgets, AWatcherCallsBackShortlyAfterTheStartOrTheAsking)
{
    auto& watcher = *Make(R"({"active": false, "ObjectStateWatcher": {}})").Get<ObjectStateWatcher>();
    int calls = 0;
    watcher.AddCallbackStart([&] { ++calls; });
    RunSeconds(1);
    // An object that is made inactive wakes but is neither enabled nor started, so its callback
    // keeps waiting.
    EXPECT_TRUE(watcher.isAwake && !watcher.isEnable && !watcher.isStart);
    watcher.Owner().SetActive(true);
    RunSeconds(0.15);
    EXPECT_EQ(calls, 0);
    RunSeconds(0.1);
    // Added after the start, this callback still runs a little later. The sum of 11 shows that
    // both ran exactly once.
    watcher.AddCallbackStart([&] { calls += 10; });
    RunSeconds(1);
    EXPECT_EQ(calls, 11);
}

TEST_F(SmallWidgets, ARowHandsItsPageTheRecordItself)
{
    DataManager& player = *DataManager::Instance();
    const GameData::Artifact& held = player.artifactList.Add({.index = 3});
    // The subscriber raises the level through the pointer it is given. Seeing 1 in the list's own
    // record shows that Share hands out that record and not a copy.
    Subscribe<std::shared_ptr<GameData::Artifact>>(player, ArtifactView::Refresh, [](auto& told) { ++told->level; });
    Publish(ArtifactView::Refresh, player.artifactList.Share(held));
    EXPECT_EQ(held.level, 1);
}

} // namespace
} // namespace game
