/*
 * Checks that slips in layouts and in the use of popups and managers are reported or do no harm.
 * One test opens each shipped layout in turn; the Mistakes tests make a slip on purpose and look
 * at the lines that LoggedErrors has gathered or at the state left behind; the last test ends a
 * whole world to see what its closing hooks still find.
 */
#include "engine/draw/screen.h"
#include "engine/scene/template.h"
#include "engine/widget/button.h"
#include "game/ui/popup_openers.h"
#include "game/ui/toast.h"
#include "game/ui/ui_type.h"
#include "tests/support/device.h"
#include "tests/support/logged_errors.h"
#include "tests/support/test_world.h"

using namespace game;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

using ShippedLayouts = PlayingTest;

/// A part that is missing or ambiguous, a wrong class and an unknown sprite all log an error, which fails the test.
TEST_F(ShippedLayouts, EveryOneOpensIsDrawnAndCloses)
{
    UIManager& ui = *UIManager::Instance();
    Object& canvas = Template("Canvas", R"({"layer": "UI", "Canvas": {}, "Rect": {}})").Instantiate();
    int opened = 0;
    for (const std::filesystem::path& file : std::filesystem::recursive_directory_iterator("content/layouts")) {
        if (file.extension() != ".json")
            continue;
        const std::string name = file.stem();
        SCOPED_TRACE(name);
        // A Ref turns false once its object is destroyed, so the checks below suit a popup that
        // Close destroys as well as one that it only hides.
        Ref<Object> shown;
        if (const std::optional<UIType> type = FromName<UIType>(name)) {
            ui.LoadUI(*type, false);
            const UIBase* window = ui.OpenPopup(*type, OnTop);
            ASSERT_TRUE(window);
            shown = window->Owner();
        } else {
            shown = Instantiate(name, &canvas, true);
        }
        RunSeconds(0.05);
        Service<Screen>().Compose();
        Object* const close = shown && name.starts_with("Popup") ? shown->FindNamed("Close") : nullptr;
        if (close && close->IsActive()) {
            close->Get<Button>()->onClick();
            RunSeconds(0.5);
            EXPECT_FALSE(shown && shown->IsActive()) << "its Close button does nothing";
        }
        if (shown)
            shown->Destroy();
        ++opened;
    }
    // Without this, an empty folder would let the test pass with nothing opened.
    EXPECT_GT(opened, 0);
}

struct Mistakes : WorldTest {
    UIManager& ui = *UIManager::Instance();
    LoggedErrors errors;
};

struct Buyer : Component {
    View<> buy;
    VIEWS(buy)
};

TEST_F(Mistakes, TwoEquallyDeepPartsOfOneNameAreNamed)
{
    Object& shop = Make(R"({"children": [{"name": "Left", "children": [{"name": "Buy"}]},
                                         {"name": "Right", "children": [{"name": "Buy"}]}]})");
    shop.Add<Buyer>();
    EXPECT_THAT(errors.lines, ElementsAre(HasSubstr("Test/Left/Buy or Test/Right/Buy")));

    // This third Buy lies one level below the shop and the other two lie two levels below, so the
    // shallowest is unique and no second error is added.
    Object::Create("Buy", &shop);
    shop.Add<Buyer>();
    EXPECT_EQ(errors.lines.size(), 1) << "the least deep one is plainly meant";
}

TEST_F(Mistakes, APopupThatIsNotLoadedOrOfAnotherClassIsNamed)
{
    // The order makes the two expected lines: opening before LoadUI logs the first, and searching
    // the loaded popup for a class that it lacks logs the second.
    ui.OpenPopup(UIType::PopupTerms, Stacked);
    ui.LoadUI(UIType::PopupTerms, false);
    ui.FindComponent<UIPopup_Toast>(UIType::PopupTerms);
    EXPECT_THAT(errors.lines, ElementsAre(HasSubstr("PopupTerms cannot be shown"), HasSubstr("no UIPopup_Toast")));
}

TEST_F(Mistakes, ClosingAPopupThatIsNotStackedLeavesTheStackAlone)
{
    for (const UIType type : {UIType::PopupTerms, UIType::PopupNickName})
        ui.LoadUI(type, false);
    ui.OpenPopup(UIType::PopupTerms, Stacked);
    // A popup opened with OnTop is not counted in the stack, so closing it must leave the count at
    // 1. The qualified call runs the base's ClosePopup whatever the popup's class overrides.
    ui.OpenPopup(UIType::PopupNickName, OnTop)->UIBase::ClosePopup();
    EXPECT_FALSE(ui.IsOpenUI(UIType::PopupNickName));
    EXPECT_TRUE(ui.IsOpenUI(UIType::PopupTerms));
    EXPECT_EQ(ui.StackUICount(), 1);
}

// gold shows whether OnCreated has run: 0 before it, 5 after. A second Purse is refused without
// that call, hence the 0 that the test reads from it.
struct Purse : Singletons<Purse> {
    void OnCreated() override { gold = 5; }
    int gold = 0;
};

TEST_F(Mistakes, ASecondManagerRemovesItselfAndADestroyedOneStaysAway)
{
    Purse& first = Object::Create("First").Add<Purse>();
    const Ref<Object> second = Object::Create("Second");
    EXPECT_EQ(second->Add<Purse>().gold, 0);
    EXPECT_FALSE(second);
    EXPECT_EQ(Purse::Instance(), &first);

    first.Owner().Destroy();
    RunFrames(1);
    EXPECT_EQ(Purse::Instance(), nullptr);
    EXPECT_THAT(errors.lines, ElementsAre(HasSubstr("Purse was destroyed")));
}

TEST(Managers, AreThereForTheLastHooksOfAWorld)
{
    struct Heir : Component {
        void OnDestroyed() override { *gold = Purse::Instance()->gold; }
        int* gold;
    };
    // When wasUsed, the Purse made earlier must survive until the hook reads its 7. Otherwise the
    // hook is the first to ask for a Purse, while the world is already going down, and gets a new
    // one with the 5 from OnCreated.
    for (const bool wasUsed : {true, false}) {
        int gold = 0;
        {
            TestWorld test;
            Object::Create("Heir").Add<Heir>().gold = &gold;
            if (wasUsed)
                Purse::Instance()->gold = 7;
        }
        EXPECT_EQ(gold, wasUsed ? 7 : 5);
    }
}

} // namespace
