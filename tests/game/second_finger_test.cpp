// A finger holds a button, and another chooses something else meanwhile.

#include "game/data/data_manager.h"
#include "game/startup/boot.h"
#include "tests/support/driven.h"

namespace game {
namespace {

struct SecondFinger : DrivenTest {
    SecondFinger() : DrivenTest(game::Boot) {}
};

// Holds a purchase button with one finger and picks another item with a second. The text of the
// new choice must stay the same while the hold goes on.
TEST_F(SecondFinger, ChoosesWithoutHavingTheFirstBuyForThat)
{
    struct Case {
        // The steps that open the right page, the button held, the item chosen meanwhile, and the
        // text a wrong purchase would change.
        std::vector<std::string> way;
        std::string held, choice, bought;
    };
    Play({"player tests/players/legend.json"});
    for (const auto& [way, held, choice, bought] : std::vector<Case>{
             {{"MenuBtn", "SubMenu/Book", "BookItem[4]"}, "MomentlyRegisterBtn", "BookItem[5]", "BookItem[5]/LevelTxt"},
             {{"Stats", "JobTab", "JobItem[4]"}, "Reappraise", "JobItem[5]", "JobItem[5]/Bonus"},
             {{"Stats", "CoreTab", "Pages/Preset4"}, "Reappraise", "Pages/Preset5", "Core1/Bonus"}}) {
        Play({"restart", "go BattleScene"});
        for (GameData::Book& entry : DataManager::Instance()->bookList)
            entry.level = 1; // The last levels would end the hold.
        for (const std::string& step : way)
            Play({"tap " + step, "run 0.5"});

        // This finger is not lifted, so the hold lasts through the rest of the case.
        Send(PointerEvent{PointerEvent::Kind::Down, PressPoint(FindOnScreen(held))});
        RunSeconds(0.1);
        for (const auto kind : {PointerEvent::Kind::Down, PointerEvent::Kind::Up})
            Send(PointerEvent{kind, PressPoint(FindOnScreen(choice)), 1});
        // Read after the choice, so that the choice itself does not count as a change.
        const std::string before = Play({"read " + bought});
        RunSeconds(1);
        EXPECT_EQ(Play({"read " + bought}), before) << held;
    }
}

} // namespace
} // namespace game
