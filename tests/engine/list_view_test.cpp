/*
 * Checks how scrolling lists build, place and reuse their rows, and how they answer a finger and
 * the wheel. Most tests make a list from JSON through the fixture, fill it by index, scroll or
 * change it, and then read the texts in sight or a row's box on screen. The list is 400 by 300 in
 * the middle of the canvas with y pointing up, so it covers -200 to 200 across and -150 to 150 in
 * height, and the expected boxes follow from that.
 */
#include "engine/widget/button.h"
#include "engine/widget/list_view.h"
#include "tests/support/logged_errors.h"
#include "tests/support/widget_test.h"

using namespace engine;

namespace {

struct Lists : WidgetTest {
    ListView& MakeList(std::string_view settings)
    {
        Service<Assets>().AddFile("Line.json", R"({"Rect": {"height": 100}, "Label": {}, "Button": {}})");
        Service<Assets>().AddFile("Head.json", R"({"Rect": {"height": 50}, "Label": {}})");
        Service<Assets>().AddFile("Card.json", R"({"Rect": {"width": 150}, "Label": {}})");
        MakeCanvas(fmt::format(R"({{"name": "List", "Rect": ["center", 400, 300], "ListView": {}}})", settings));
        return The<ListView>("List");
    }

    void Number(ListView& list, int count)
    {
        // The callback reads shift whenever a row is filled, so a test can change shift and see
        // which rows were filled anew.
        list.Show<Label>(count, [this](Label& label, int index) { label.SetText(Tr("{0}", index + shift)); });
    }

    std::string InSight() { return Read("List/Content"); }

    int shift = 0;
};

TEST_F(Lists, KeepOnlyTheRowsInSightInTheirOrder)
{
    ListView& list = MakeList(R"({"row": "Line"})");
    Number(list, 1000);
    EXPECT_EQ(InSight(), "0 | 1 | 2");
    list.ScrollToItem(500);
    // The second argument leaves 50 units above item 499: its top lies at 150 - 50 = 100, and
    // items 498 and 501 are half in sight.
    list.ScrollToItem(499, 50);
    EXPECT_EQ(InSight(), "498 | 499 | 500 | 501");
    EXPECT_EQ(list.RowOf(499)->Get<Rect>()->OnScreen(), (Box{{-200, 0}, {200, 100}}));
    list.ScrollToItem(5000);
    EXPECT_EQ(InSight(), "997 | 998 | 999");
    EXPECT_LE(list.Owner().FindAll<Label>().size(), 4);
}

TEST_F(Lists, KeepTheirPlaceWhenTheCountChangesAlsoWhileHidden)
{
    ListView& list = MakeList(R"({"row": "Line"})");
    canvas->SetActive(false);
    Number(list, 20);
    list.ScrollToItem(10);
    shift = 100;
    list.SetCount(30);
    canvas->SetActive(true);
    EXPECT_EQ(InSight(), "110 | 111 | 112");
    list.SetCount(4);
    EXPECT_EQ(InSight(), "101 | 102 | 103");
    list.SetCount(0);
    EXPECT_EQ(VisibleTree(&list.Owner()), "List: 0 items\n");
}

TEST_F(Lists, StayAtTheirEndWhenTheirWindowIsLargerForAMoment)
{
    ListView& list = MakeList(R"({"row": "Line"})");
    Number(list, 20);
    list.ScrollToItem(19);
    // Twenty rows allow an offset of 1700 in a window of 300, but only 1500 in one of 500.
    // Clamping alone would leave 1500 and show 15 to 17, so the list has to know that it stood at
    // its end.
    for (const float height : {500.0f, 300.0f}) {
        list.Area().Change().height = height;
        RunSeconds(0.1);
    }
    EXPECT_EQ(InSight(), "17 | 18 | 19");
}

TEST_F(Lists, MixTemplatesInAGrid)
{
    // A column is (400 - 20 - 30 - 10) / 2 = 170 wide. Head takes the whole width of 350, which
    // leaves item 0 alone on its line. The empty name of item 3 takes no cell, so item 4 stands
    // beside item 2.
    ListView& list = MakeList(R"({"row": "Line", "columns": 2, "spacing": 10, "padding": [20, 0, 30, 0]})");
    list.templateOf = [](int index) { return index == 1 ? "Head" : index == 3 ? "" : "Line"; };
    Number(list, 7);
    EXPECT_EQ(InSight(), "0 | 1 | 2 | 4 | 5 | 6");
    EXPECT_EQ(list.RowOf(1)->Get<Rect>()->OnScreen(), (Box{{-180, -10}, {170, 40}}));
    EXPECT_EQ(list.RowOf(4)->Get<Rect>()->OnScreen(), (Box{{0, -120}, {170, -20}}));
}

TEST_F(Lists, KeepTheColumnsForAVariantOfTheirRow)
{
    ListView& list = MakeList(R"({"row": "Line", "columns": 2})");
    Service<Assets>().AddFile("LastLine.json", R"({"use": "Line", "Rect": {"height": 60}})");
    // LastLine builds on Line, so unlike Head in the test before it stays within the columns.
    list.templateOf = [](int index) { return index < 2 ? "Line" : "LastLine"; };
    Number(list, 4);
    EXPECT_EQ(list.RowOf(3)->Get<Rect>()->OnScreen(), (Box{{0, -10}, {200, 50}}));
}

TEST_F(Lists, RunSidewaysWithALengthForEachItem)
{
    ListView& list = MakeList(R"({"row": "Card", "horizontal": true})");
    // These lengths replace the card's width of 150, so item 3 covers -200 to 100 and item 4
    // follows at 100.
    list.lengthOf = [](int index) { return index % 2 ? 300 : 100; };
    Number(list, 10);
    list.ScrollToItem(3);
    EXPECT_EQ(InSight(), "3 | 4");
    EXPECT_EQ(list.RowOf(4)->Get<Rect>()->OnScreen(), (Box{{100, -150}, {200, 150}}));
}

TEST_F(Lists, ADragTakesThePressFromARowAndCoastsOn)
{
    ListView& list = MakeList(R"({"row": "Line"})");
    Number(list, 100);
    std::string heard;
    Button& row = *list.RowOf(2)->Get<Button>();
    row.onRelease.Listen(row, [&] { heard += "release "; });
    row.onClick.Listen(row, [&] { heard += "click "; });
    list.onDragBegin.Listen(list, [&] { heard += "drag "; });

    Finger(Kind::Down, {0, -100});
    Finger(Kind::Move, {0, -95});
    list.Refresh();
    EXPECT_EQ(heard, "");
    for (float y = -80; y <= 0; y += 20)
        Finger(Kind::Move, {0, y});
    Finger(Kind::Up, {0, 0});
    EXPECT_EQ(heard, "release drag ");
    RunSeconds(3);
    // The finger moved 100 units in all, so an offset beyond 200 needs the coasting after it was
    // lifted.
    EXPECT_GT(list.Offset().y, 200);
}

TEST_F(Lists, SpringBackFromBeyondTheirEndAndFollowTheWheel)
{
    MakeCanvas(R"({"name": "Terms", "style": "scroll", "Rect": ["center", 400, 300], "children": [
        {"name": "Content", "children": [{"name": "Page", "Rect": {"height": 500}}]}]})");
    const ScrollView& view = The<ScrollView>("Terms");
    Finger(Kind::Down, {});
    Finger(Kind::Move, {0, -200});
    EXPECT_LT(view.Offset().y, 0);
    Finger(Kind::Up, {0, -200});
    RunSeconds(1);
    EXPECT_EQ(view.Offset(), Vec2{});

    Send(WheelEvent{{}, -10});
    EXPECT_EQ(The("Page").OnScreen().min.y, -150);
}

TEST_F(Lists, AHeldRowIsLetGoWhenOtherItemsAreShownButNotWhenItsOwnIsRefreshed)
{
    ListView& list = MakeList(R"({"row": "Line"})");
    Number(list, 3);
    const Button& middle = *list.RowOf(1)->Get<Button>();
    Finger(Kind::Down, {});
    list.Refresh();
    EXPECT_TRUE(middle.IsPressed());
    shift = 10;
    Number(list, 3);
    EXPECT_FALSE(middle.IsPressed());
    EXPECT_EQ(InSight(), "10 | 11 | 12");
}

TEST_F(Lists, SurviveRowsThatChangeThemAndMissingTemplates)
{
    ListView& list = MakeList(R"({"row": "Line"})");
    list.Show<Label>(10, [&](Label& label, int index) {
        label.SetText(Tr("{0}", index));
        // The count shrinks while rows are still being filled, so the list must not carry on
        // towards the ten items it began with.
        list.SetCount(2);
    });
    EXPECT_EQ(InSight(), "0 | 1");

    LoggedErrors errors;
    list.row = "Nothing";
    Number(list, 3);
    EXPECT_THAT(errors.lines, testing::Contains(testing::HasSubstr("Nothing")));
}

TEST(TreeRows, CountHeadersAndTheChildrenOfOpenBranches)
{
    // The rows are header 0, header 1 with its two children, and header 2. The three children of
    // the closed first branch take no rows, which makes 5.
    const TreeRows tree{{{3, false}, {2, true}, {0, true}}};
    EXPECT_EQ(tree.Count(), 5);
    EXPECT_EQ(tree.HeaderRow(2), 4);
    EXPECT_EQ(tree.At(1), (TreeRows::Place{1}));
    EXPECT_EQ(tree.At(3), (TreeRows::Place{1, 1}));
    EXPECT_EQ(tree.At(5), std::nullopt);
}

} // namespace
