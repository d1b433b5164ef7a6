/*
 * Builds widgets from JSON, lets frames pass or asks for a layout directly, and compares where
 * things end up on the screen. It covers anchors, rows, columns and grids, the fitting and
 * translating of labels, and the looks of panels, images and buttons. Most checks go through
 * Where, whose numbers count from the centre of the screen with y upward. Changes to widgets or to
 * the screen are usually followed by RunFrames before the check, as the layout follows with the
 * next frame.
 */
#include "engine/draw/screen.h"
#include "engine/record/json.h"
#include "engine/scene/pool.h"
#include "engine/widget/button.h"
#include "engine/widget/image.h"
#include "engine/widget/label.h"
#include "engine/widget/layout.h"
#include "engine/widget/tooltip.h"
#include "tests/support/logged_errors.h"
#include "tests/support/widget_test.h"

#include <nlohmann/json.hpp>

using namespace engine;

namespace {

struct Layouts : WidgetTest {
    // Gives left, bottom, right and top of a widget in whole units, so small rounding errors do
    // not matter.
    std::string Where(std::string_view name)
    {
        const Box box = The(name).OnScreen();
        return Format("{0:0} {1:0} {2:0} {3:0}", box.min.x, box.min.y, box.max.x, box.max.y);
    }
};

TEST_F(Layouts, ARectangleKeepsToItsAnchorAndStretchesWhereItHasNoSize)
{
    // The parent spans -200 to 200 and -100 to 100. From the top left, 10 to the right and 20 down
    // gives a left side of -190 and a top of 80. Margins run left, bottom, right, top. In the last
    // case they exceed the width, which ends at 0 instead of turning negative.
    const std::pair<const char*, const char*> cases[]{
        {R"({})", "-200 -100 200 100"},
        {R"(["topLeft", 100, 50, [10, -20]])", "-190 30 -90 80"},
        {R"({"anchor": "bottom", "height": 40, "margin": [10, 5, 30, 0]})", "-190 -95 170 -55"},
        {R"({"part": [[0.5, 0], [1, 0.5]], "pivot": [0, 1]})", "0 -100 200 0"},
        {R"({"margin": [300, 0, 300, 0]})", "100 -100 100 100"},
    };
    for (const auto& [rect, expected] : cases) {
        MakeCanvas(fmt::format(R"({{"Rect": ["center", 400, 200], "children": [
            {{"name": "Group", "children": [{{"name": "A", "Rect": {}}}]}}]}})",
                               rect));
        EXPECT_EQ(Where("A"), expected) << rect;
    }
}

TEST_F(Layouts, FollowTheScreenAndItsSafeArea)
{
    MakeCanvas(R"({"Rect": {"safe": true}, "children": [{"name": "A", "Rect": ["topRight", 100, 100]}]})");
    // The canvas then reaches to x = 1200, and the unsafe 80 units leave 1120 as the right edge.
    Service<Screen>().windowWidth = 2400;
    world.platform.facts.unsafeRim.right = 80;
    RunFrames(1);
    EXPECT_EQ(Where("A"), "1020 440 1120 540");
}

TEST_F(Layouts, ASlideMovesFromTheAnchorAndOutlastsALayingOut)
{
    MakeCanvas(R"({"name": "Page", "Rect": ["right", 100, 100, [100, 0]]})");
    SlideTo(The("Page"), {-20, 0}, 0.2);
    RunFrames(5);
    // A new size in the middle of the slide must neither stop it nor shift its goal. The right
    // edge ends 20 units inside 960, at 940, and the width of 200 puts the left one at 740.
    The("Page").SetSize({200, 100});
    RunSeconds(0.2);
    EXPECT_EQ(Where("Page"), "740 -50 940 50");
}

TEST_F(Layouts, APooledWidgetComesOutAtItsAnchorWhereverItWasBefore)
{
    Pool& pool = MakeCanvas("").Add<Pool>();
    pool.Stock(std::make_shared<Template>("Note", R"({"Rect": ["top", 100, 40, [0, -20]]})"), {.size = 0, .limit = 1});
    // The limit of one lets the rounds share a widget. The first has a place of its own; the
    // others must start at the anchor, with the centre at 540 - 20 - 20 = 500. Moving the widget
    // at the end of the second round checks that the third forgets it.
    for (const std::optional<Vec2> place : {std::optional(Vec2{7, 7}), {}, {}}) {
        const Loan note = pool.Spawn("Note", place);
        RunFrames(1);
        EXPECT_EQ(note->WorldPosition(), place.value_or(Vec2{0, 500}));
        if (!place)
            note->Get<Rect>()->MoveTo({300, -300});
        note.GiveBack();
    }
}

TEST_F(Layouts, ARowClosesUpWhenChildrenAreHiddenMovedOrDestroyed)
{
    // Padding leaves 420 units. Less A's 100 and two gaps of 10, B and C share 300, so C has 150
    // and spans 60 to 210. After each change below the free width is divided anew among those
    // without one.
    MakeCanvas(
        R"({"name": "Bar", "Rect": ["center", 440, 100], "Row": {"spacing": 10, "padding": [10, 0, 10, 0]}, "children": [
        {"name": "A", "Rect": {"width": 100}}, {"name": "B", "Rect": {}}, {"name": "C", "Rect": {"height": 20}}]})");
    EXPECT_EQ(Where("C"), "60 -10 210 10");

    The("B").Owner().SetActive(false);
    RunFrames(1);
    EXPECT_EQ(Where("C"), "-100 -10 210 10");

    The("C").Owner().SetSiblingIndex(0);
    RunFrames(1);
    EXPECT_EQ(Where("C"), "-210 -10 100 10");

    The("A").Owner().SetParent(canvas.Get());
    RunFrames(1);
    EXPECT_EQ(Where("C"), "-210 -10 210 10");

    The("B").Owner().SetActive(true);
    The("C").Owner().Destroy();
    RunFrames(1);
    EXPECT_EQ(Where("B"), "-210 -50 210 50");
}

TEST_F(Layouts, AHiddenWindowIsLaidOutOnDemand)
{
    MakeCanvas(
        R"({"name": "Window", "active": false, "Rect": {"width": 320, "fit": "height"}, "Column": {"spacing": 10}, "children": [
        {"name": "Head", "Rect": {"height": 50}},
        {"Grid": {"cell": [100, 40], "spacing": 10}, "children": [{"name": "Cell", "Rect": {}, "repeat": 4}]}]})");
    // No frame has passed and the window is inactive, so asking for the place must cause the
    // layout. Three cells fit side by side and the fourth starts a second row: 50 + 10 + 90 makes
    // a height of 150.
    EXPECT_EQ(Where("Cell4"), "-160 -75 -60 -35");

    // With three cells left, one row suffices. The window shrinks to a height of 100, and Cell4
    // moves up into the third column.
    The("Cell1").Owner().SetActive(false);
    The("Window").LayOutNow();
    EXPECT_EQ(Where("Cell4"), "60 -50 160 -10");
}

TEST_F(Layouts, FittedLabelsLineUpAndGiveWayWhenTheRowIsFull)
{
    MakeCanvas(R"({"Rect": ["center", 400, 50], "Row": {"align": "center"}, "children": [
        {"name": "Name", "Rect": {"fit": "width"}, "Label": {"text": "ab"}}, {"name": "Icon", "Rect": {"width": 40}}]})");
    const float before = The("Icon").OnScreen().min.x;
    The<Label>("Name").SetText(Raw("abcdefgh"));
    RunFrames(1);
    EXPECT_GT(The("Icon").OnScreen().min.x, before + 20);
    EXPECT_FLOAT_EQ(The("Icon").OnScreen().min.x, The("Name").OnScreen().max.x);

    // A text far wider than the row must not push the icon out. The icon keeps its 40 units, and
    // the label gets what is left.
    The<Label>("Name").SetText(Raw(std::string(500, 'W')));
    RunFrames(1);
    EXPECT_EQ(Where("Icon"), "160 -25 200 25");
}

TEST_F(Layouts, NoTextLeavesItsLabel)
{
    MakeCanvas(R"({"name": "Line", "Rect": ["center", 200, 70], "Label": {}},
                  {"name": "Wrapped", "Rect": ["center", 200, 70], "Label": {"wrap": true}})");
    // The last text mixes line ends, wide characters, a byte that is invalid in UTF-8 and a tag
    // that breaks off. The limits below allow one unit for rounding.
    for (const std::string& text : {std::string("a somewhat long line"), std::string(5000, 'W'), std::string(50, '\n'),
                                    std::string("한\r\n글\n漢字\n😀\xff<color=")}) {
        for (const char* name : {"Line", "Wrapped"}) {
            The<Label>(name).SetText(Tr(text));
            EXPECT_LE(The<Label>(name).Block().Size().x, 201) << name << text.substr(0, 20);
            EXPECT_LE(The<Label>(name).Block().Size().y, 71) << name << text.substr(0, 20);
        }
    }
    The<Label>("Line").SetText(Raw("a somewhat long line"));
    EXPECT_FALSE(The<Label>("Line").Block().WasCutOff()) << "it shrinks first";
}

TEST_F(Layouts, LabelsSayTheirTextAgainInANewLanguage)
{
    MakeCanvas(R"({"name": "Title", "Rect": {"fit": "both"}, "Label": {"text": "검"}}, {"name": "Line", "Label": {}})");
    // A nested Tr is translated along with the sentence, while Raw and a plain string argument
    // stay as they are. Hence the two 검 at the end of the expected text.
    The<Label>("Line").SetText(Tr("{0} {1:n0}개", Tr("검"), 1200) + Raw("검") + Tr("{0}", "검"));
    const float width = The("Title").Size().x;

    // The new sentence swaps the order of its arguments. Unknown keys are returned unchanged, so
    // "{0}" still works as a pattern.
    Service<Translator>().Use([](std::string_view key) {
        return key == "검" ? "Long sword" : key == "{0} {1:n0}개" ? "{1:n0} x {0}, " : std::string(key);
    });
    RunFrames(1);
    EXPECT_EQ(Read("Line"), "1,200 x Long sword, 검검");
    EXPECT_GT(The("Title").Size().x, 3 * width);
}

TEST_F(Layouts, TagsAreDrawnInKeysAndSpeltOutInRawTexts)
{
    const std::string name = "<color=#ff0000>x</color>";
    const Text text = Colored(Tr("{0}!", name), Black);
    EXPECT_EQ(text.ToString(), name + "!");
    // The tags arrive in an argument, so the markup must draw them as plain characters. It then
    // measures the same as the text with markup switched off.
    EXPECT_EQ(TextBlock(text.Markup(), {}).Size(), TextBlock(name + "!", {.markup = false}).Size());
}

TEST_F(Layouts, ATooltipChangesSidesAndStaysInTheSafeArea)
{
    MakeCanvas(R"({"name": "Tip", "Rect": ["center", 300, 200]})");
    world.platform.facts.unsafeRim.bottom = 40;
    // The gap is 12 units, so the tip starts at 112, centred on the height of the target.
    PlaceBeside(The("Tip"), {{0, 0}, {100, 100}}, Side::Right);
    EXPECT_EQ(Where("Tip"), "112 -50 412 150");
    // On the right it would reach 1212, beyond the edge at 960, so it goes left and ends at 800 -
    // 12 = 788. The safe area begins at -500, and the same distance of 12 lifts its lower side to
    // -488.
    PlaceBeside(The("Tip"), {{800, -540}, {900, -440}}, Side::Right);
    EXPECT_EQ(Where("Tip"), "488 -488 788 -288");
}

TEST_F(Layouts, AnImageTakesItsSpritesSizeAndFadesToAnother)
{
    MakeCanvas(R"({"name": "Icon", "Rect": {"fit": "both"}, "Image": {"sprite": "AtlasUI/ui_star"}})");
    Image& image = The<Image>("Icon");
    EXPECT_EQ(image.Area().Size(), image.GetSprite()->size);

    const RoutineHandle fade = image.CrossFade(FindSprite({"AtlasUI", "ui_lock"}));
    // Changing the fill during the fade must not end it. The new sprite already counts as the
    // image's own while the old one fades.
    image.SetFill(7);
    RunSeconds(0.2);
    EXPECT_TRUE(fade.IsRunning());
    EXPECT_EQ(Read("Icon"), "ui_lock");
    RunSeconds(0.2);
    EXPECT_FALSE(fade.IsRunning());
}

TEST_F(Layouts, EveryStyleOfTheThemeCanBeUsed)
{
    const Json theme = ParseJson(*Service<Assets>().Bytes("Game.theme.json"), "theme");
    // Taking the keys from the theme itself includes new styles without a change here.
    for (const auto& style : theme["styles"].items())
        MakeCanvas(fmt::format(R"({{"style": "{}"}})", style.key()));
    Service<Screen>().Compose();
}

TEST_F(Layouts, AnUnknownLookIsOneErrorAndChangesNothing)
{
    MakeCanvas(R"({"name": "Buy", "style": "primaryButton"})");
    const PanelStyle gold = The<Panel>("Buy").style;
    LoggedErrors errors;
    The<Button>("Buy").SetLook("goldenButton");
    // Asked for twice on purpose, since the error may be logged just once.
    The<Button>("Buy").SetLook("goldenButton");
    EXPECT_THAT(errors.lines, testing::ElementsAre(testing::HasSubstr("goldenButton")));
    EXPECT_EQ(The<Panel>("Buy").style, gold);
}

TEST_F(Layouts, ARectangleThatAChildHasLaidOutBeforeItsCreationStaysInPlace)
{
    // Lays out from within the creation of a child, when the parent's rectangle has not been
    // through its own yet.
    struct Hasty : Component {
        void OnCreated() override { Owner().GetOrAdd<Rect>().LayOutNow(); }
    };
    // Makes the type known by name, which has to happen before the JSON mentions it.
    COMPONENT(Hasty);
    MakeCanvas(R"({"name": "Body", "Rect": ["center", 100, 100, [30, 0]], "children": [{"Hasty": {}}]})");
    EXPECT_EQ(Where("Body"), "-20 -50 80 50");
}

TEST_F(Layouts, AShutButtonIsGreyAndGetsBackTheLookItWasLastGiven)
{
    // The radius of 7 overrides the named style. Shutting the button from the start must not lose
    // it, so it returns on opening.
    MakeCanvas(
        R"({"name": "Buy", "style": "primaryButton", "Panel": {"radius": 7}, "Button": {"interactable": false}})");
    Button& buy = The<Button>("Buy");
    buy.SetInteractable(true);
    EXPECT_EQ(The<Panel>("Buy").style.radius, 7);

    buy.SetInteractable(false);
    // A look given to a shut button is remembered but not shown until the button opens again.
    buy.SetLook("quietButton");
    EXPECT_EQ(The<Panel>("Buy").style, Look::Named("greyButton").panel);
    buy.SetInteractable(true);
    EXPECT_EQ(The<Panel>("Buy").style, Look::Named("quietButton").panel);
}

} // namespace
