/*
 * Builds small canvases from JSON and compares the flaws that FindFlaws reports with a short list.
 * Each test sets a flawed layout beside similar ones that are fine, so it guards against false
 * alarms as much as against oversights. The helper Of shortens each finding to the widget's name
 * and the gist of the complaint, which keeps the expectations independent of where the canvas
 * hangs. Positions count from the centre with y upward, and later siblings lie on top of earlier
 * ones.
 */
#include "engine/widget/flaws.h"

#include "engine/app/utf8.h"
#include "tests/support/widget_test.h"

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct Flaws : WidgetTest {
    /// Of what is on the canvas, without the paths' beginnings.
    std::vector<std::string> Of(std::string_view children)
    {
        MakeCanvas(children);
        std::vector<std::string> found;
        // The predicate tells which texts count as untranslated. Of each path the part after the
        // last slash is kept, and complaints are cut before " by ", so "covered by" some widget
        // becomes "covered".
        for (const auto& [path, complaint] : FindFlaws(utf8::IsKorString))
            found.push_back(path.substr(path.rfind('/') + 1) + ": " + complaint.substr(0, complaint.find(" by ")));
        return found;
    }
};

TEST_F(Flaws, AreLabelsAndButtonsOverOthersOfTheirKind)
{
    // The two texts are aligned to the same side and collide. Buy spans x from -150 to 150 and
    // Sell from -50 to 250. Just the lower one of each pair is named, and labels that lie over
    // buttons are not reported.
    EXPECT_THAT(
        Of(R"({"name": "Price", "Rect": {"width": 300, "height": 60}, "Label": {"text": "1,000,000", "align": "right"}},
                      {"name": "Count", "Rect": {"width": 300, "height": 60}, "Label": {"text": "x 10", "align": "right"}},
                      {"name": "Buy", "Rect": {"width": 300, "height": 80}, "Button": {}},
                      {"name": "Sell", "Rect": {"width": 300, "height": 80, "at": [100, 0]}, "Button": {}})"),
        ElementsAre("Price: covered", "Buy: covered"));
}

TEST_F(Flaws, AreNoTextsThatOnlyShareTheirRectanglesNorWhatAWindowCovers)
{
    // Attack and 88 fill the same rectangle but stand at opposite ends of it. Help may lie on Buy
    // because it is its child. The window has a Blocker and a Panel, so what it hides is covered
    // on purpose.
    EXPECT_THAT(Of(R"({"name": "Row", "Rect": {"width": 400, "height": 60}, "children": [
                         {"name": "Name", "Label": {"text": "Attack"}},
                         {"name": "Value", "Label": {"text": "88", "align": "right"}},
                         {"name": "Buy", "Rect": {"width": 300}, "Button": {}, "children": [
                             {"name": "Help", "Rect": {"anchor": "left", "width": 60}, "Button": {}}]}]},
                      {"name": "Window", "Rect": {"width": 500, "height": 300, "at": [150, 0]}, "Blocker": {}, "Panel": {}, "children": [
                         {"name": "Title", "Label": {"text": "Are you sure?", "align": "center"}},
                         {"name": "Yes", "Rect": {"width": 200, "height": 80, "at": [0, -100]}, "Button": {}}]})"),
                IsEmpty());
}

TEST_F(Flaws, AreTextsThatTouchTheNextOrTheirPanelsSide)
{
    // Makes a row whose gaps and side padding are `air` units wide. The number also sets the
    // height, at 20 and 90 here, so rows of 60 units do not touch each other.
    const auto rowWithAir = [](int air) {
        return fmt::format(
            R"({{"name": "Row{0}", "Panel": {{}}, "Rect": {{"height": 60, "at": [0, {0}0], "fit": "width"}},
            "Row": {{"spacing": {0}, "padding": [{0}, 0, {0}, 0]}}, "children": [
                {{"name": "Name{0}", "Rect": {{"fit": "width"}}, "Label": {{"text": "Attack"}}}},
                {{"name": "Value{0}", "Rect": {{"fit": "width"}}, "Label": {{"text": "+88%"}}}}]}})",
            air);
    };
    // Two units are too little towards the side and towards the neighbour, nine are enough. The
    // narrow row therefore yields three findings and the wide one none.
    EXPECT_THAT(Of(rowWithAir(2) + "," + rowWithAir(9)),
                ElementsAre("Name2: outside Test/Row2", "Value2: outside Test/Row2", "Name2: covered"));
}

TEST_F(Flaws, ArePlaceholdersThatNobodyHasFilled)
{
    // A Quotation may show braces, since its text is not the game's own, and ":{ {}" contains no
    // numbered placeholder. The rectangles are kept apart so that no covering gets into the
    // result.
    EXPECT_THAT(Of(R"({"name": "Skill", "Rect": {"height": 60}, "Label": {"text": "{0:n0}% faster"}},
                      {"name": "Chat", "Quotation": {}, "Rect": {"height": 60, "at": [0, 99]}, "Label": {"text": "{0}"}},
                      {"name": "Face", "Rect": {"height": 60, "at": [0, -99]}, "Label": {"text": ":{ {}"}})"),
                ElementsAre("Skill: unfilled: {0:n0}% faster"));
}

TEST_F(Flaws, AreButtonsAndLabelsThatTheirPanelDoesNotHold)
{
    // Returns the fields without the outer braces, so the caller can add a Mask to one of the
    // menus.
    const auto menu = [](std::string_view name, int y, int tiles) {
        // Three tiles need 3 * 100 + 2 * 10 = 320 of the 330 units. A fourth starts a second row,
        // for which a height of 110 has no room. Purse lies wholly above the panel and Badge is
        // marked loose, so neither may be reported.
        return fmt::format(
            R"("name": "{}", "Rect": {{"width": 330, "height": 110, "at": [0, {}]}}, "Panel": {{}}, "children": [
            {{"name": "Tiles", "Grid": {{"cell": [100, 100], "spacing": 10}}, "children": [
                {{"name": "Tile", "repeat": {}, "Button": {{}}}}]}},
            {{"name": "Purse", "Rect": ["top", 200, 40, [0, 50]], "Label": {{"text": "88"}}}},
            {{"name": "Badge", "Rect": {{"anchor": "topLeft", "width": 60, "height": 40, "at": [-30, 20], "loose": true}},
             "Label": {{"text": "99"}}}}])",
            name, y, tiles);
    };
    // The masked menu has four tiles as well, but a Mask is expected to cut off its content. Price
    // is wider than the panel of 100 units that holds it.
    EXPECT_THAT(Of(fmt::format(R"({{{}}}, {{{}}}, {{{}, "Mask": {{}}}},
                                  {{"name": "Tag", "Rect": ["top", 100, 60], "Panel": {{}}, "children": [
                                      {{"name": "Price", "Rect": {{"width": 300}}, "Label": {{"text": "1,000,000,000"}}}}]}})",
                               menu("Full", 300, 3), menu("Crowded", 0, 4), menu("Masked", -300, 4))),
                ElementsAre("Tile4: outside Test/Crowded", "Price: outside Test/Tag"));
}

TEST_F(Flaws, AreAlsoOnTheSignsOfTheWorldThatTheCameraShows)
{
    // Signs in the world are judged by what the camera sees. The one at x = 3 is in view and the
    // one at 99 is not, so each flaw appears once.
    Make(R"({"Camera": {}})");
    for (const int x : {3, 99})
        Make(fmt::format(R"({{"position": [{}, 0], "Canvas": {{"inWorld": true}}, "children": [
            {{"name": "Place", "Rect": {{"width": 90, "height": 30}}, "Label": {{"text": "정문"}}}},
            {{"name": "Winner", "Quotation": {{}}, "Rect": {{"width": 90, "height": 30}}, "Label": {{"text": "미나"}}}},
            {{"name": "Loser", "Quotation": {{}}, "Rect": {{"width": 90, "height": 30}}, "Label": {{"text": "한강공원에서야근하는준"}}}}]}})",
                         x));
    // The empty canvas adds nothing of its own. A Quotation is excused from translation, which
    // spares Winner, but not from fitting into its rectangle, which Loser does not.
    EXPECT_THAT(Of(""), ElementsAre("Place: untranslated: 정문", "Loser: cut off at size 14: 한강공원에서야근하는준"));
}

} // namespace
