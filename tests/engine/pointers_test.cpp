/*
 * Plays fingers on widgets and checks which presses, clicks, holds and drags come of them. Each
 * fixture builds a canvas from JSON and lets listeners append words to heard, so that one string
 * shows both what happened and in what order. Presses covers single presses and holds; QuickHands
 * and SteadyHands cover taps that follow each other too fast to be meant for what has just
 * appeared; Inspection covers finding widgets by path. Time matters throughout: 0.5 s without a
 * tap counts as a rest, 0.25 s does not.
 */
#include "engine/widget/hold.h"
#include "engine/widget/scroll_view.h"
#include "tests/support/widget_test.h"

using namespace engine;
using testing::HasSubstr;
using testing::ThrowsMessage;

namespace {

struct Presses : WidgetTest {
    Button& Watch(std::string_view name)
    {
        Button& button = The<Button>(name);
        button.onPress.Listen(button, [this] { heard += "press "; });
        button.onLeave.Listen(button, [this] { heard += "leave "; });
        button.onRelease.Listen(button, [this] { heard += "release "; });
        button.onClick.Listen(button, [this] { heard += "click "; });
        return button;
    }

    Button& MakeButton()
    {
        RunSeconds(0.5); // So that its first tap is not too hasty after the last button's.
        heard.clear();
        MakeCanvas(R"({"name": "Buy", "Rect": ["center", 200, 100], "Button": {}})");
        return Watch("Buy");
    }

    // The listeners write to heard, which is gone once this destructor is done, so a press that is
    // still open has to end here and not when the base class takes the world down.
    ~Presses() override { world.Get<Input>().Interrupt(); }

    std::string heard;
};

TEST_F(Presses, ATapAtTheVeryEdgeClicksThoughTheButtonShrinks)
{
    const Button& button = MakeButton();
    // The button reaches from -100 to 100. At 99 the finger is just inside, and once the pressed
    // button has shrunk its edge may lie nearer to the centre than the finger, which must not
    // count as sliding off.
    Finger(Kind::Down, {99, 0});
    Finger(Kind::Move, {98, 0});
    EXPECT_LT(button.Owner().scale.x, 1);
    EXPECT_EQ(heard, "press ");
    Finger(Kind::Up, {98, 0});
    EXPECT_EQ(heard, "press leave release click ");
    EXPECT_EQ(button.Owner().scale.x, 1);
}

TEST_F(Presses, LeaveAndReleaseFollowWhateverEndsThePress)
{
    // Being a std::map, this runs the cases in the order of their names, from "destroying" to
    // "sliding off", and not as they are written.
    const std::map<std::string, std::function<void(Button&)>> endings{
        {"sliding off", [&](Button&) { Finger(Kind::Move, {500, 0}), Finger(Kind::Up, {500, 0}); }},
        {"hiding", [&](Button&) { canvas->SetActive(false); }},
        {"its window's leaving", [&](Button&) { Service<Pointers>().LetGoWithin(*canvas); }},
        {"disabling", [&](Button& button) { button.SetEnabled(false); }},
        {"destroying", [&](Button&) { canvas->Destroy(); }},
        {"losing the focus", [&](Button&) { world.SetFocused(false); }},
        {"pausing", [&](Button&) { world.SetPaused(true), world.SetPaused(false); }},
        {"shutting", [&](Button& button) { button.SetInteractable(false), Finger(Kind::Up, {}); }},
    };
    for (const auto& [name, end] : endings) {
        Button& button = MakeButton();
        Finger(Kind::Down, {});
        end(button);
        EXPECT_EQ(heard, "press leave release ") << name;
        // The finger is lifted once more, after the press has ended, and must add neither a second
        // release nor a click.
        Finger(Kind::Up, {});
        EXPECT_EQ(heard, "press leave release ") << name;
    }
}

TEST_F(Presses, TheReleaseComesBeforeAnyOnDeactivated)
{
    struct Saver : Component {
        void OnDeactivated() override { *heard += "saved "; }
        std::string* heard;
    };
    MakeButton();
    // The pointer is set only after Add, so Saver must not be deactivated before this line is
    // done.
    Object::Create("Later", canvas.Get()).Add<Saver>().heard = &heard;
    Finger(Kind::Down, {});
    canvas->Destroy();
    EXPECT_EQ(heard, "press leave release saved ");
}

TEST_F(Presses, AHandlerMayDestroyItsWindow)
{
    // The canvas disappears in the middle of the tap, so what remains of the tap has to cope with
    // a button that is gone. Each round builds a new one.
    for (const auto event : {&Button::onPress, &Button::onLeave, &Button::onRelease, &Button::onClick}) {
        Button& button = MakeButton();
        (button.*event).Listen(button, [&] { canvas->Destroy(); });
        TapAt({});
        EXPECT_FALSE(canvas);
    }
}

TEST_F(Presses, GoToTheTopmostCanvasAndStopAtBlockersAndMasks)
{
    // "Over" comes first but has the higher order, so it wins at 0, within its 25 to either side.
    // "Big" would reach to 450, but its mask cuts it off at 100, so 80 meets it and 300 does not.
    // There "Under" is hit, because the panel "Paint" above it takes no touches.
    MakeCanvas(R"({"name": "Over", "Canvas": {"order": 5}, "Rect": ["center", 50, 50], "Blocker": {}},
        {"name": "Under", "Button": {}}, {"name": "Paint", "Panel": {}},
        {"Rect": ["center", 200, 200], "Mask": {}, "children": [{"name": "Big", "Rect": ["center", 900, 900], "Button": {}}]})");
    const auto hit = [](float x) { return Service<Pointers>().HitTest({x, 0})->Owner().name; };
    EXPECT_EQ(hit(0), "Over");
    EXPECT_EQ(hit(80), "Big");
    EXPECT_EQ(hit(300), "Under");
}

TEST_F(Presses, EachFingerHasItsOwnWidget)
{
    MakeCanvas(
        R"({"name": "A", "Rect": ["left", 900, 900], "Button": {}}, {"name": "B", "Rect": ["right", 900, 900], "Button": {}})");
    Watch("A");
    Finger(Kind::Down, {-500, 0}, 1);
    Finger(Kind::Down, {500, 0}, 2);
    // A third finger taps "A", which finger 1 still holds. It adds no second press and does not
    // end the first, and finger 2 keeps "B".
    TapAt({-500, 0});
    EXPECT_TRUE(The<Button>("B").IsPressed());
    Finger(Kind::Up, {500, 0}, 2);
    EXPECT_EQ(heard, "press ");
}

TEST_F(Presses, ABusyButtonStaysShutUntilItsTaskHasEnded)
{
    Button& button = MakeButton();
    int runs = 0;
    button.OnBusyClick(button, 1, [&] { ++runs; });
    Tap("Buy");
    // Hiding and showing the button must not open it again while the task runs; otherwise the next
    // tap would make runs 2.
    canvas->SetActive(false);
    canvas->SetActive(true);
    Tap("Buy");
    EXPECT_EQ(runs, 1);
    EXPECT_EQ(Read("Buy"), "busy");
    RunSeconds(1);
    Tap("Buy");
    EXPECT_EQ(runs, 2);
}

TEST_F(Presses, AHoldActsByItsClock)
{
    // Frames counted from the press. The first two clocks wait 36 frames after the first act and
    // then act every 3 frames; HoldFromFirstTick merely starts 3 frames later. HoldEveryFrame acts
    // after 1 frame, waits 52 and then acts in each frame.
    const std::pair<HoldClock, std::vector<int64_t>> cases[]{
        {HoldFromPress, {0, 36, 39, 42}}, {HoldFromFirstTick, {3, 39, 42, 45}}, {HoldEveryFrame, {1, 53, 54, 55}}};
    for (const auto& [clock, expected] : cases) {
        HoldToRepeat hold;
        std::vector<int64_t> frames;
        Button& button = MakeButton();
        // A hold has to work on a button that is shut for clicks too.
        button.SetInteractable(false);
        // pressedIn is fixed here, before the finger goes down, and the press arrives in the next
        // frame, hence the + 1.
        hold.Attach(button, clock, [&, pressedIn = Time().frame + 1] {
            frames.push_back(Time().frame - pressedIn);
            // Without Block the hold would go on acting for the rest of the 2 seconds.
            if (hold.ActCount() == 4)
                hold.Block();
        });
        Finger(Kind::Down, {});
        RunSeconds(2);
        EXPECT_EQ(frames, expected);
        Finger(Kind::Up, {});

        Finger(Kind::Down, {});
        // Five frames are enough for the first act of each clock and too few for its second, so
        // four acts become five.
        RunFrames(5);
        Finger(Kind::Up, {});
        RunSeconds(2);
        EXPECT_EQ(frames.size(), 5) << "a new press acts again, and its release ends it";
    }
}

TEST_F(Presses, ATapThatEndsBeforeTheFirstTickActsOnceIfTheFingerIsLiftedOnTheButton)
{
    HoldToRepeat hold;
    int acts = 0;
    int successes = 0;
    hold.onSuccess.Listen(world.Get<Pointers>(), [&] { ++successes; });
    Button& button = MakeButton();
    hold.Attach(button, HoldFromFirstTick, [&] {
        ++acts;
        hold.NoteSuccess();
    });

    // Neither press may act: the first is lifted off the button before the first tick at frame 3,
    // and the second is ended by hiding the button, although the finger is then lifted on it.
    Finger(Kind::Down, {});
    Finger(Kind::Up, {500, 0});
    Finger(Kind::Down, {});
    button.Owner().SetActive(false);
    button.Owner().SetActive(true);
    Finger(Kind::Up, {});
    EXPECT_EQ(acts, 0);

    TapAt({});
    RunSeconds(1);
    EXPECT_EQ(acts, 1);
    EXPECT_EQ(successes, 1);
}

/// Two buttons at one spot: "Buy" opens "Yes" over itself, which closes again.
struct QuickHands : WidgetTest {
    QuickHands()
    {
        MakeCanvas(
            R"({"name": "List", "Rect": ["center", 400, 300], "ScrollView": {}, "children": [{"name": "Content", "Rect": {"height": 900},
            "children": [{"name": "Buy", "Button": {}}, {"name": "Yes", "active": false, "Button": {}}]}]},
            {"name": "Elsewhere", "Rect": ["left", 200, 200], "Button": {}},
            {"name": "Busy", "active": false, "Blocker": {"isMomentary": true}})");
        for (const std::string name : {"Buy", "Yes"}) {
            Button& button = The<Button>(name);
            // heard notes presses, while the windows change on clicks. A tap that is ignored as
            // too hasty leaves no word at all.
            button.onPress.Listen(button, [this, name] { heard += name + " "; });
            // One rule serves both buttons: a click on "Buy" shows "Yes", a click on "Yes" hides
            // it.
            button.onClick.Listen(button, [this, name] { The("Yes").Owner().SetActive(name == "Buy"); });
        }
    }

    std::string heard;
};

TEST_F(QuickHands, ADoubleClickMeansOnlyWhatWasThereAtItsFirst)
{
    TapAt({});
    // A few units away is still the same spot, so this counts as the second half of a double click
    // and does not reach "Yes".
    TapAt({3, -2});
    EXPECT_EQ(heard, "Buy ");
    RunSeconds(0.5);
    TapAt({});
    TapAt({});
    EXPECT_EQ(heard, "Buy Yes ") << "nor what the first has uncovered";
}

TEST_F(QuickHands, AHandThatHasMovedMeansWhatItNowTouchesUnlessThatCosts)
{
    TapAt({});
    // 9 units are far enough to count as a new aim, so "Yes" takes the tap at once. With needsRest
    // set, the same move is not enough.
    TapAt({9, 0});
    EXPECT_EQ(heard, "Buy Yes ");
    The<Button>("Yes").needsRest = true;
    RunSeconds(0.5);
    TapAt({});
    TapAt({9, 0});
    EXPECT_EQ(heard, "Buy Yes Buy ");
}

TEST_F(QuickHands, WhoeverClicksOnHasToRestBeforeHeSpendsElsewhere)
{
    // Eight clicks, 0.25 s apart. If nothing costs, four of them count and the buttons take turns.
    // A button that needs rest is not pressed after the other one, however long the clicking goes
    // on, because the hand never pauses for long enough.
    const std::tuple<bool, bool, std::string> cases[]{
        {false, false, "Buy Yes Buy Yes "}, {false, true, "Buy "}, {true, false, "Buy Yes "}, {true, true, "Buy "}};
    for (const auto& [buySpends, yesSpends, expected] : cases) {
        The<Button>("Buy").needsRest = buySpends;
        The<Button>("Yes").needsRest = yesSpends;
        The("Yes").Owner().SetActive(false);
        RunSeconds(0.5);
        heard.clear();
        for (int click = 0; click < 8; ++click) {
            TapAt({});
            RunSeconds(0.25);
        }
        EXPECT_EQ(heard, expected);
    }
    // The finger has not rested, though the first button is back.
    The("Yes").Owner().SetActive(false);
    TapAt({});
    EXPECT_EQ(heard, "Buy ");
    RunSeconds(0.5);
    TapAt({});
    EXPECT_EQ(heard, "Buy Buy ");
}

TEST_F(QuickHands, WhatCoversTheScreenForAMomentDoesNotEndWhatTheHandBegan)
{
    const Vec2 elsewhere = The("Elsewhere").OnScreen().Center();
    The<Button>("Elsewhere").onPress.Listen(The<Button>("Elsewhere"), [this] { heard += "Elsewhere "; });
    The<Button>("Elsewhere").needsRest = The<Button>("Yes").needsRest = true;
    // "Elsewhere" was there before the cover and is pressed again without a rest. At the centre,
    // "Yes" has come up through the first tap and stays untouched.
    for (const Vec2 place : {elsewhere, Vec2{}}) {
        TapAt(place);
        The("Busy").Owner().SetActive(true);
        for (int click = 0; click < 4; ++click) {
            RunSeconds(0.25);
            TapAt(place);
        }
        The("Busy").Owner().SetActive(false);
        TapAt(place);
    }
    EXPECT_EQ(heard, "Elsewhere Elsewhere Buy ") << "but what has come up meanwhile needs a rest";
}

TEST_F(QuickHands, QuickTapsCountOnTheSameWidgetWhereTheyCostNothingAndAfterATapElsewhere)
{
    const Vec2 elsewhere = The("Elsewhere").OnScreen().Center();
    The<Button>("Elsewhere").onPress.Listen(The<Button>("Elsewhere"), [this] { heard += "Elsewhere "; });
    TapAt(elsewhere);
    TapAt(elsewhere);
    TapAt({});
    // Finger 1 is not the one that taps the centre, so the next tap there still counts as hasty
    // for "Yes".
    Finger(Kind::Down, elsewhere, 1);
    Finger(Kind::Up, elsewhere, 1);
    TapAt({});
    EXPECT_EQ(heard, "Elsewhere Elsewhere Buy Elsewhere ") << "what another finger does is no rest for this one";

    // Now the tapping finger itself has been elsewhere, so "Yes" answers and closes.
    TapAt(elsewhere);
    TapAt({});
    The<Button>("Buy").alwaysAnswers = true;
    // This is a quick second tap on what "Yes" has just uncovered, which is ignored unless the
    // button always answers.
    TapAt({});
    EXPECT_EQ(heard, "Elsewhere Elsewhere Buy Elsewhere Elsewhere Yes Buy ");
}

TEST_F(QuickHands, AHastyTapCanStillBecomeADragAndADragIsNoTap)
{
    const auto flick = [this] {
        Finger(Kind::Down, {});
        Finger(Kind::Move, {0, 100});
        Finger(Kind::Up, {0, 100});
    };
    ScrollView& list = The<ScrollView>("List");
    TapAt({});
    // The tap is too hasty to press "Yes", but the finger must still be able to scroll the list.
    flick();
    EXPECT_GT(list.Offset().y, 50);
    EXPECT_EQ(heard, "Buy ");

    RunSeconds(0.5);
    flick();
    // The drag took the press away before it became a click, so "Yes" is still open and has to be
    // hidden by hand.
    The("Yes").Owner().SetActive(false);
    list.ScrollTo({});
    TapAt({});
    EXPECT_EQ(heard, "Buy Yes Buy ") << "which is pressed until the list takes the drag";
}

/// Two buttons of a window, which cost something. What the first brings covers its left half or all of the window.
struct SteadyHands : WidgetTest {
    SteadyHands()
    {
        // "Buy" ends at 100 to either side, so 95 meets it and 105 misses. "Next" lies below it
        // with a gap of 10. "Offer" is moved 400 to the left and ends at 0, so it covers only the
        // left half of "Buy", while "Won" covers everything.
        MakeCanvas(R"({"name": "Window", "Rect": ["center", 800, 600], "Blocker": {}},
            {"name": "Buy", "Rect": ["center", 200, 100], "Button": {"needsRest": true}},
            {"name": "Next", "Rect": ["center", 200, 100, [0, -110]], "Button": {"needsRest": true}},
            {"name": "Won", "active": false, "Rect": ["center", 800, 600], "Button": {}},
            {"name": "Offer", "active": false, "Rect": ["center", 800, 600, [-400, 0]], "Button": {"needsRest": true}},
            {"name": "Busy", "active": false, "Canvas": {"order": 5}, "Rect": {}, "Blocker": {"isMomentary": true}})");
        for (const std::string name : {"Buy", "Next", "Won", "Offer"})
            The<Button>(name).onPress.Listen(The<Button>(name), [this, name] { heard += name + " "; });
        The<Button>("Won").onClick.Listen(The<Button>("Won"), [this] { The("Won").Owner().SetActive(false); });
    }

    void BuyBrings(const std::string& name)
    {
        The<Button>("Buy").onClick.Listen(The<Button>("Buy"), [this, name] { The(name).Owner().SetActive(true); });
    }

    // Each tap is followed by 0.25 s, too short for a rest, so a series counts as one hand
    // clicking on. drift shifts each tap a little further than the one before.
    void Click(Vec2 place, int times = 1, Vec2 drift = {})
    {
        for (int click = 0; click < times; ++click) {
            TapAt(place + drift * static_cast<float>(click));
            RunSeconds(0.25);
        }
    }

    std::string heard;
};

TEST_F(SteadyHands, ReachAButtonThatTheyFirstMissed)
{
    // A miss, 5 units beside the button. It must not cost a rest, so all three clicks after it
    // count.
    Click({105, 0});
    Click({95, 0}, 3);
    EXPECT_EQ(heard, "Buy Buy Buy ");
}

TEST_F(SteadyHands, PayOnceAlsoIfTheyFirstMissOrDrift)
{
    BuyBrings("Won");
    Click({105, 0});
    Click({95, 0}, 20);
    EXPECT_EQ(heard, "Buy Won ");
    RunSeconds(0.5);
    heard.clear();
    // From -90 to 9 in steps of 1: each step is tiny, but the whole way is 99 units. The slow
    // drift must not pass for a new aim and buy again.
    Click({-90, 0}, 100, {1, 0});
    EXPECT_EQ(heard, "Buy Won ");
}

TEST_F(SteadyHands, AreAnsweredAtTheSecondClickIfTheyAreCalm)
{
    The("Won").Owner().SetActive(true);
    // The finger stays down for 0.25 s and up for 0.45 s. The first click closes "Won", the second
    // gets no answer from "Buy", and the third and fourth do.
    for (int click = 0; click < 4; ++click) {
        Finger(Kind::Down, {});
        RunSeconds(0.25);
        Finger(Kind::Up, {});
        RunSeconds(0.45);
    }
    EXPECT_EQ(heard, "Won Buy Buy ");
}

TEST_F(SteadyHands, TakeNoOfferBesideWhichTheyStillMeetWhatTheyMeant)
{
    BuyBrings("Offer");
    Click({-5, 0});
    // At 5 the offer does not reach, so "Buy" is still there and answers. That click gives no
    // right to the offer, which ignores the four clicks at -5.
    Click({5, 0});
    Click({-5, 0}, 4);
    EXPECT_EQ(heard, "Buy Buy ");
}

TEST_F(SteadyHands, MayGoOverToAnotherButtonWhileTheScreenIsCovered)
{
    Click({});
    The("Busy").Owner().SetActive(true);
    // These land on the cover. "Next" was there before it, so once the cover is gone both clicks
    // count without a rest.
    Click({0, -110}, 4);
    The("Busy").Owner().SetActive(false);
    Click({0, -110}, 2);
    EXPECT_EQ(heard, "Buy Next Next ");

    The("Busy").Owner().SetActive(true);
    Click({}, 4);
    // This appears under the cover while the hand is clicking, so none of the clicks at -5 may
    // take it.
    The("Offer").Owner().SetActive(true);
    The("Busy").Owner().SetActive(false);
    Click({-5, 0}, 4);
    EXPECT_EQ(heard, "Buy Next Next ") << "but take nothing that has come up meanwhile";
}

TEST_F(SteadyHands, MaySlipOffTheButtonWhileTheScreenIsCovered)
{
    Click({95, 0});
    The("Busy").Owner().SetActive(true);
    Click({105, 0}, 2);
    The("Busy").Owner().SetActive(false);
    // With the cover gone this still misses the button, yet the two clicks after it are answered
    // at once.
    Click({105, 0});
    Click({95, 0}, 2);
    EXPECT_EQ(heard, "Buy Buy Buy ");
}

struct Inspection : WidgetTest {
    Inspection()
    {
        // The mask is 200 high and each row 100, so the third row is cut off completely and counts
        // as not visible.
        MakeCanvas(R"({"name": "Shop", "Rect": ["center", 400, 200], "Mask": {}, "Column": {}, "children": [
            {"name": "Row", "Rect": {"height": 100}, "children": [{"name": "Buy", "Button": {}, "Label": {"text": "one"}}]},
            {"name": "Row", "Rect": {"height": 100}, "children": [
                {"name": "Buy", "Button": {"interactable": false}, "Label": {"text": "<color=#ff0000>t</color>wo"}}]},
            {"name": "Row", "Rect": {"height": 100}, "Label": {"text": "three"}}]},
            {"name": "Popup", "active": false, "Blocker": {}})");
    }
};

TEST_F(Inspection, SeesOnlyWhatIsVisible)
{
    // Color tags are left out of the text, and the state of a button comes before its text.
    EXPECT_EQ(VisibleTree(&FindOnScreen("Shop")), "Shop\n  Row\n    Buy: one\n  Row\n    Buy: disabled | two\n");
    EXPECT_EQ(Read("Shop/Row[2]/Buy"), "disabled | two");
    EXPECT_EQ(Read("Row[1]"), "one");
    EXPECT_TRUE(IsTextShown("two"));
    EXPECT_FALSE(IsTextShown("three"));
}

TEST_F(Inspection, SaysWhyAPathCannotBeUsed)
{
    // "Row[3]" exists but is clipped, so only 2 are counted, starting from 1. Of "Shop/Sell/X" the
    // message names the first part that cannot be found, not the last.
    const std::pair<const char*, const char*> cases[]{{"Buy", "could be any of Test/Shop/Row/Buy"},
                                                      {"Shop/Row[3]", "only 2"},
                                                      {"Popup", "there is Test/Popup"},
                                                      {"Shop/Sell/X", "\"Shop/Sell\" is not on the screen"},
                                                      {"Row[", "brackets"}};
    for (const auto& [path, reason] : cases)
        EXPECT_THAT([&] { FindOnScreen(path); }, ThrowsMessage<InspectError>(HasSubstr(reason))) << path;

    The("Popup").Owner().SetActive(true);
    // Tap refuses a covered widget with an error instead of pressing whatever lies on top of it.
    EXPECT_THAT([&] { Tap("Row[1]/Buy"); }, ThrowsMessage<InspectError>(HasSubstr("covered by Test/Popup")));
}

} // namespace
