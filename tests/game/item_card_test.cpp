/*
 * Builds goods widgets from small JSON layouts on a test canvas and checks what their named
 * children show. The fixture loads the real tables first, so frames, stars and names come from the
 * game's own data. A test makes its canvas, finds the widget by name, hands it goods with Show or
 * input by touch, and then reads labels, sprites and active flags.
 */
#include "game/ui/item_card.h"

#include "game/data/data_manager.h"
#include "game/data/materials.h"
#include "game/ui/count_selector.h"
#include "tests/support/real_tables.h"
#include "tests/support/widget_test.h"

namespace game {
namespace {

using testing::HasSubstr;

struct GoodsWidgets : WidgetTest {
    GoodsWidgets() { UseRealTables(); }

    bool IsShown(std::string_view name) { return canvas->FindNamed(name)->IsActiveSelf(); }
    // Adds the four flags as 0 or 1, so it gives the number of lit stars and not which ones are
    // lit.
    int Stars() { return IsShown("Star1") + IsShown("Star2") + IsShown("Star3") + IsShown("Star4"); }
};

TEST_F(GoodsWidgets, ARecycledCardKeepsNothingOfTheItemBefore)
{
    struct Case {
        GameData::Gear gear;
        std::string frame;
        int stars;
        std::string level, copies;
        bool isAwakened, isReady;
    };
    // The order matters, since one card shows these in turn: "+200" and three stars must give way
    // to an awakened card with four stars and no level text, and that one to a card with neither.
    const Case cases[] = {
        {{"w_item23", 200, true, true, 3}, "Slot_Frame6", 3, "+200", "3/4", false, false},
        {{"h_item28", 260, false, true, 9}, "Slot_Frame7", 4, "", "9/4", true, true},
        {{"d_item6", 210, false, false, 4}, "Slot_Frame0", 0, "", "미보유", false, false},
        {{"o_item6", 0, false, true, 1}, "p_Slot_Frame2", 0, "", "1/", false, true},
    };
    MakeCanvas(R"({"name": "Card", "use": "ItemCard"})");
    for (const Case& each : cases) {
        SCOPED_TRACE(each.gear.code);
        The<ItemCard>("Card").Show(each.gear);
        EXPECT_THAT(Read("Back"), HasSubstr(each.frame));
        EXPECT_EQ(Stars(), each.stars);
        EXPECT_EQ(The<Label>("Level").State(), each.level);
        EXPECT_THAT(Read("CountTxt"), HasSubstr(each.copies));
        EXPECT_EQ(IsShown("Awakened"), each.isAwakened);
        EXPECT_EQ(IsShown("Ready"), each.isReady);
        // The flag `own` drives the worn mark. Possession is another matter: the third case has
        // `use` false and reads "미보유" in spite of its count of 4.
        EXPECT_EQ(IsShown("Worn"), each.gear.own);
        if (each.isAwakened)
            EXPECT_EQ(Read("AwakenLevel"), "50");
    }
}

TEST_F(GoodsWidgets, ALayoutSetsTheTintOfWhatIsWorn)
{
    MakeCanvas(
        R"({"name": "Card", "use": "ItemCard", "ItemCard": {"enableColor": "#00ff00", "disableColor": "#ff0000"}})");
    for (const bool isWorn : {true, false}) {
        The<ItemCard>("Card").Show({.code = "w_item1", .own = isWorn, .use = true});
        // Worn gear takes disableColor, and gear that is not worn takes enableColor.
        EXPECT_EQ(The<Image>("Picture").shade.tint, Color::Rgb(isWorn ? 0xff0000 : 0x00ff00));
    }
}

TEST_F(GoodsWidgets, ARewardShowsItsGradeAndAmount)
{
    MakeCanvas(R"({"name": "Slot", "use": "RewardSlot"})");
    RewardSlot& slot = The<RewardSlot>("Slot");
    slot.Show({"equip", "w_item10", "2"});
    EXPECT_THAT(Read("Back"), HasSubstr("Slot_Frame3"));
    EXPECT_EQ(Stars(), 2);

    slot.Show({"dia", "", "1500"});
    EXPECT_EQ(Read("CountTxt"), "1,500");
    EXPECT_EQ(Stars(), 0);

    // A type that is not known leaves the picture without a sprite, so the one of the diamonds
    // before must go.
    slot.Show("pebbles", "");
    EXPECT_FALSE(The<Image>("Picture").GetSprite());
}

TEST_F(GoodsWidgets, AMaterialTellsWhatIsHeldOfIt)
{
    DataManager::Instance()->goods.soulstone = 1500;
    MakeCanvas(R"({"Row": {}, "children": [{"name": "Slot", "use": "MaterialSlot", "repeat": 2}]},
                  {"use": "SlotToolTip"})");
    const View<MaterialSlot> slots[] = {&The<MaterialSlot>("Slot1"), &The<MaterialSlot>("Slot2")};
    // One material for two slots: the first shows 1500 / 6000 = 0.25, and the slot left over is
    // hidden.
    ShowMaterials(slots, {{{"money", "soul_stone", 6000}}});
    RunFrames(1);
    EXPECT_EQ(Read("Slot1/CountTxt"), "1,500/6,000");
    EXPECT_EQ(The<Gauge>("Slot1/Gauge").Value(), 0.25f);
    EXPECT_FALSE(IsShown("Slot2"));
    Tap("Slot1");
    EXPECT_EQ(Read("TipName"), "이름 : 소울스톤");
}

TEST_F(GoodsWidgets, ACountStaysInItsRange)
{
    MakeCanvas(R"({"name": "Selector", "use": "CountSelector"})");
    CountSelector& selector = The<CountSelector>("Selector");
    const auto hold = [&](std::string_view button, double seconds) {
        const Vec2 point = PressPoint(FindOnScreen(button));
        Finger(Kind::Down, point);
        RunSeconds(seconds);
        Finger(Kind::Up, point);
        return selector.Count();
    };
    selector.Reset(0, 5);
    EXPECT_EQ(hold("Minus", 0.1), 0);
    // Half a second still counts as one press. Two seconds repeat it often enough to reach 5,
    // where the count stops.
    EXPECT_EQ(hold("Plus", 0.5), 1);
    EXPECT_EQ(hold("Plus", 2), 5);
    EXPECT_EQ(hold("Min", 0), 0);

    selector.wrapsAround = true;
    EXPECT_EQ(hold("Minus", 0.1), 5);
    selector.isUsable = false;
    hold("Minus", 0.1);
    EXPECT_EQ(Read("CountTxt"), "5");
}

} // namespace
} // namespace game
