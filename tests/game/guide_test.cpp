/*
 * Drives the whole game by text commands and checks that the guide counts a step once the player
 * has done what it asks for. The deeds are plain data: a player to load, the commands to give and
 * the step that should be counted. One test lets requests go wrong, kills the game right after the
 * deed and looks again after a restart; the other compares the step before and after a first try.
 */
#include "game/data/data_manager.h"
#include "game/data/quest_types.h"
#include "game/startup/boot.h"
#include "tests/support/driven.h"

using namespace game;

namespace {

/// Something that can be done only once, and for which the guide waits.
struct Deed {
    // Names the file in tests/players that is loaded before the commands are given.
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

/// The guide asks the player to try each of these, and shows no later step before he has.
const Deed FirstTries[] = {
    {"collector",
     {"tap MenuBtn", "run 0.5", "tap Opening", "run 0.5", "tap Tabs/Artifacts", "tap Piece2/Slot", "tap UpgradeBtn"},
     GuideType::GUIDE_ARTIFACT_UPGRADE_ONE_CHALLENGE},
    {"collector",
     {"tap Equip", "run 0.5", "tap OroraTab", "tap o_item1", "run 0.5", "tap EnhanceBtn"},
     GuideType::GUIDE_ORORA_UPGRADE_ONE_CHALLENGE},
    {"smith",
     {"tap MenuBtn", "run 0.5", "tap Crafting", "run 0.5", "tap RingTab", "run 0.5", "tap Recipe1/CraftingBtn"},
     GuideType::GUIDE_CRAFTING_RING},
    {"veteran", {"go MimicScene"}, GuideType::GUIDE_DUNGEON_MIMIC_ONE_CHALLENGE},
    {"veteran", {"go ForceScene"}, GuideType::GUIDE_DUNGEON_FORCE_ONE_CHALLENGE},
    {"veteran", {"go InfiniteDefenseScene"}, GuideType::GUIDE_INFINITE_DEFENSE_ONE_CHALLENGE},
    {"veteran",
     {"tap MenuBtn", "run 0.5", "tap Dungeons", "run 0.5", "tap Card9/Face", "run 0.6", "tap CreateBtn", "run 0.5",
      "tap SingleToggle", "tap CreateRoomWindow/Ok", "until \"Waiting Room\" 15", "run 3", "tap ReadyBtn"},
     GuideType::GUIDE_ONLINE_RAID_ONE_CHALLENGE},
};

struct Guide : DrivenTest {
    Guide() : DrivenTest(game::Boot) {}

    void CarryOut(const Deed& deed)
    {
        for (const std::string_view command : deed.commands)
            Do(command);
        // Gives the game time to act on the last command before the step is read or the game is
        // killed.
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
            // The mishap is ended before the restart, so that the second run can load and save
            // normally.
            Play({"kill", "mend", "restart", "go BattleScene"});
            // If the deed was saved, it can't be done again and its step must be counted already.
            // If it was lost, the player can simply repeat it. The test fails when the deed
            // survived but its step did not.
            if (!IsCounted(deed))
                CarryOut(deed);
            EXPECT_TRUE(IsCounted(deed));
        }
}

TEST_F(Guide, CountsTheFirstTryOfEachFeature)
{
    for (const Deed& deed : FirstTries) {
        Play({fmt::format("player tests/players/{}.json", deed.player), "restart", "go BattleScene", "run 1.5"});
        // Without this a player whose step was counted from the start would pass without trying
        // anything.
        EXPECT_FALSE(IsCounted(deed)) << CodeOf(deed.step);
        CarryOut(deed);
        EXPECT_TRUE(IsCounted(deed)) << CodeOf(deed.step);
    }
}
