/*
 * Builds objects from JSON layouts and checks how styles, templates and a layout's own keys are
 * merged and how the views of components find their children. The fixture adds a theme and a few
 * templates, some broken on purpose. Make builds a layout under the name "Test", which is why
 * paths and messages begin with it. Faults go to the log and not to the caller, so tests hold a
 * LoggedErrors while they build and compare its lines.
 */
#include "engine/draw/color.h"
#include "engine/scene/view.h"
#include "tests/support/logged_errors.h"
#include "tests/support/test_world.h"

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

struct Lamp : Component {
    Color color;
    // The tests set 60 or 100, so a value that was not applied shows as 40.
    int watts = 40;
    FIELDS(color, watts)
};
COMPONENT(Lamp);

// A view is bound to the child whose name is the field's with a capital letter, such as "Corner"
// for corner. A vector takes the repeated children, and the views of each House are looked for
// inside that child. An OptionalView may stay empty without an error.
struct Street : Component {
    struct House {
        View<Lamp> porch;
        VIEWS(porch)
    };

    View<Lamp> corner;
    std::vector<House> house;
    OptionalView<> kiosk;
    VIEWS(corner, house, kiosk)
};
COMPONENT(Street);

struct TemplateTest : WorldTest {
    TemplateTest()
    {
        // The style "knot" names itself, as the template Loop below uses itself, so both would go
        // on for ever if loops were not noticed.
        assets.AddFile("Game.theme.json", R"({"values": {"gold": "#ffc24b"}, "styles": {
            "bright": {"Lamp": {"watts": 100}}, "knot": {"style": "knot"}}})");
        assets.AddFile("House.json", R"({"children": [{"name": "Porch", "Lamp": {"color": "$gold"}}]})");
        assets.AddFile("Loop.json", R"({"children": [{"name": "Again", "use": "Loop"}]})");
        assets.AddFile("Cut.json", "{\n\"name\": ");
    }

    Assets& assets = Service<Assets>();
};

TEST_F(TemplateTest, StylesTemplatesAndValuesAreLaidOverEachOtherAndBound)
{
    // Three layers meet in the Porch: the template gives the colour, the style gives 100 watts,
    // and the child listed here joins the template's child because it has the same name. Repeating
    // gives "House" and "House2", so house[1] is the second.
    const Street& street = *Make(R"({"Street": {}, "layer": "map", "children": [
        {"name": "Corner", "style": "bright", "active": false},
        {"name": "House", "use": "House", "repeat": 2, "children": [{"name": "Porch", "style": "bright"}]}]})")
                                .Get<Street>();
    EXPECT_EQ(street.corner->watts, 100);
    EXPECT_FALSE(street.corner->IsActive());
    ASSERT_EQ(street.house.size(), 2u);
    const Lamp& porch = *street.house[1].porch;
    EXPECT_EQ(porch.Owner().Path(), "Test/House2/Porch");
    // Only the root sets a layer, so the Porch, two levels below, has inherited it.
    EXPECT_EQ(porch.Owner().layer, Layer("map"));
    EXPECT_EQ(porch.watts, 100);
    EXPECT_EQ(porch.color, Color::Rgb(0xffc24b));
    EXPECT_FALSE(street.kiosk);
}

TEST_F(TemplateTest, NullTakesAwayWhatAStyleOrATemplateBringsAlsoToAChild)
{
    // The root's Lamp comes from the style and the Porch's from the template. Null removes the
    // component in both cases but leaves the Porch itself in place.
    const Object& house = Make(R"({"use": "House", "style": "bright", "Lamp": null, "children": [
        {"name": "Porch", "Lamp": null}]})");
    EXPECT_TRUE(house.FindAll<Lamp>().empty());
    EXPECT_NE(house.FindNamed("Porch"), nullptr);
}

TEST_F(TemplateTest, AMissingViewIsAnErrorAndSafeToUse)
{
    const LoggedErrors errors;
    const Street& street = *Make(R"({"Street": {}})").Get<Street>();
    // A view without its child still leads to a Lamp that can be written to, but one that never
    // becomes active. The single error comes from binding, and these uses add none.
    street.corner->watts = 60;
    street.corner.SetActive(true);
    EXPECT_FALSE(street.corner->IsActive());
    EXPECT_THAT(errors.lines, ElementsAre("Test: the layout has no Lamp named \"Corner\""));
}

TEST_F(TemplateTest, AViewThatWasNeverBoundIsAnErrorWhenItIsUsed)
{
    // The list of views here hides the one inherited from Street, so bench alone is bound. It
    // finds no child and stays silent, since it is optional. kiosk and lantern were never bound,
    // and each reports that at its first use, even the optional one.
    struct Alley : Street {
        View<Lamp> lantern;
        OptionalView<> bench;
        VIEWS(bench)
    };
    const LoggedErrors errors;
    const Alley& alley = Object::Create("Alley").Add<Alley>();
    EXPECT_THAT(errors.lines, ElementsAre());
    alley.bench.SetActive(true);
    alley.kiosk.SetActive(true);
    alley.lantern->watts = 60;
    EXPECT_THAT(errors.lines, ElementsAre(HasSubstr("View<Object>"), HasSubstr("View<Lamp>")));
}

TEST_F(TemplateTest, WhatIsWrongIsNamedWithItsPlaceAndTheRestIsMade)
{
    const std::pair<std::string_view, std::string_view> cases[] = {
        {R"("Lantern": {})", "Test.json/Bad/Lantern: there is no such component"},
        {R"("Lamp": {"wats": 1})", "Test.json/Bad/Lamp: unknown key \"wats\""},
        {R"("Lamp": {"watts": "many"})", "Test.json/Bad/Lamp/watts: expected a number"},
        {R"("Lamp": {"color": "$mauve"})", "Test.json/Bad: the theme's values have no \"mauve\""},
        {R"("postion": [1, 2])", "Test.json/Bad: unknown key \"postion\""},
        {R"("style": "dim")", "Test.json/Bad: the theme's styles have no \"dim\""},
        {R"("style": "knot")", "a loop: Test > style knot > style knot"},
        {R"("use": "Loop")", "a loop: Test > Loop > Loop"},
        {R"("use": "Castle")", "there is no template \"Castle\""},
        {R"("use": "Cut")", "Cut.json: parse error at line 2"},
        {R"("repeat": -1)", "Test.json/Bad: \"repeat\" takes a number"},
        {R"("children": 3)", "expected an object"},
    };
    for (const auto& [fault, message] : cases) {
        // A new log for each case, so that exactly one line must come from this fault. The sibling
        // "Good" shows that building went on after it.
        const LoggedErrors errors;
        // Doubled braces are how the format string writes a single one. The fault becomes one more
        // key of "Bad".
        const Object& made = Make(fmt::format(R"({{"children": [{{"name": "Bad", {}}}, {{"name": "Good"}}]}})", fault));
        EXPECT_THAT(errors.lines, ElementsAre(HasSubstr(std::string(message))));
        EXPECT_NE(made.FindNamed("Good"), nullptr);
    }
}

TEST_F(TemplateTest, ASlipInOneSettingDoesNotCostTheNext)
{
    const LoggedErrors errors;
    EXPECT_EQ(Make(R"({"Lamp": {"colour": "#ffffff", "watts": 60}})").Get<Lamp>()->watts, 60);
}

TEST_F(TemplateTest, AMissingOrUnreadableTemplateGivesAnEmptyObject)
{
    const LoggedErrors errors;
    EXPECT_EQ(Instantiate("Castle").name, "Castle");
    EXPECT_EQ(Instantiate("Cut").name, "Cut");
    // The two files disagree about "children" inside the Lamp: a list here, a number in the base.
    // The merge fails as a whole, and the caller gets an object with nothing but the name that was
    // asked for.
    assets.AddFile("Odd.json", R"({"use": "OddBase", "Lamp": {"children": [{}]}})");
    assets.AddFile("OddBase.json", R"({"Lamp": {"children": 3}})");
    EXPECT_EQ(Instantiate("Odd").name, "Odd");
    EXPECT_THAT(errors.lines, ElementsAre(HasSubstr("Castle.json"), HasSubstr("Cut.json"), HasSubstr("Odd.json")));
}

} // namespace
