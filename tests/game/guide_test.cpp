#include "game/data/data_manager.h"
#include "game/data/quest_types.h"
#include "game/startup/boot.h"
#include "tests/support/driven.h"

using namespace game;

namespace {

/// Something that can be done only once, and for which the guide waits.
struct Deed {
    std::string_view player;
    std::vector<std::string_view> commands;
    GuideType step;
};

const Deed Deeds[] = {
    {"claimant",
     {"tap MenuBtn", "run 0.5", "tap SubMenu/Quest", "run 0.5", "tap GuideTab"},
     GuideType::GUIDE_NEWBIE_TUTORIAL_CLEAR},
    {"learner", {"tap Shortcuts/Pet", "run 0.5", "tap SpawnBtn"}, GuideType::GUIDE_OPENING_PET},
};

struct Guide : DrivenTest {
    Guide() : DrivenTest(game::Boot) {}

    void CarryOut(const Deed& deed)
    {
        for (const std::string_view command : deed.commands)
            Do(command);
        Do("run 1.5");
    }

    static bool IsCounted(const Deed& deed)
    {
        return DataManager::Instance()->tutorials.Find("guide", CodeOf(deed.step))->isComplete;
    }
};

} // namespace

TEST_F(Guide, WaitsForNothingThatWasDoneJustBeforeTheGameWasKilled)
{
    for (const Deed& deed : Deeds)
        for (const std::string_view mishap : {"fail _proc -1", "lose _proc -1", "fail item_proc -1"}) {
            SCOPED_TRACE(fmt::format("{} {}", deed.player, mishap));
            Play({fmt::format("player tests/players/{}.json", deed.player), "restart", "go BattleScene", mishap});
            CarryOut(deed);
            Play({"kill", "mend", "restart", "go BattleScene"});
            if (!IsCounted(deed))
                CarryOut(deed);
            EXPECT_TRUE(IsCounted(deed));
        }
}
