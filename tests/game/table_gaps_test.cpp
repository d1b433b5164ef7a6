/*
 * Plays the program with tables from which rows were removed, and checks that monsters still
 * appear, stages still advance and no logged error mentions a routine. EnterWithTables stops at
 * the nickname screen, thins out the sheets, loads them again and only then goes on to the battle.
 * The tests choose the rows to keep by table name and row number.
 */
#include "engine/asset/assets.h"
#include "engine/asset/downloads.h"
#include "game/battle/stage_arena.h"
#include "game/core/constants.h"
#include "game/data/data_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/hud/boss_button.h"
#include "game/hud/ui_control_manager.h"
#include "game/startup/boot.h"
#include "tests/support/driven.h"
#include "tests/support/logged_errors.h"

#include <sstream>

using namespace game;
using namespace testing;

namespace {

/// Tables that have lost rows on their way cost the player what stood in them, and nothing else.
struct TableGaps : DrivenTest {
    TableGaps() : DrivenTest(game::Boot) {}

    /// Once they have been downloaded and read, before the player's records are made of them.
    void EnterWithTables(const std::function<bool(std::string_view table, int row)>& isKept)
    {
        Game().Get<Downloads>().Borrow(platform.shippedPacks);
        Play({"until nickname 10", "run 3"});
        for (const std::string_view table : Tables::Names()) {
            // The thinned sheet is put under the name of the old one, so loading the table again
            // reads it from there. Binding the table's name leaves a question about the row alone.
            const std::string file = fmt::format("{}.csv", table);
            Service<Assets>().AddFile(file, Thinned(*Service<Assets>().Bytes(file), std::bind_front(isKept, table)));
            ASSERT_TRUE(TableManager::Instance()->Load(table, TableManager::MountedFiles())) << table;
        }
        Play({"go BattleScene", "run 3"});
    }

    /// The heading stays, and rows count from 0.
    static std::string Thinned(std::string_view sheet, const std::function<bool(int row)>& isKept)
    {
        std::string kept;
        std::istringstream lines{std::string(sheet)};
        // The heading finds -1 and is kept, which raises the count to 0; the next line raises it
        // to 1 and asks about row 0. Empty lines are dropped without being counted.
        int row = -1;
        for (std::string line; std::getline(lines, line);)
            if (!line.empty() && (row++ < 0 || isKept(row - 1)))
                kept += line + '\n';
        return kept;
    }

    static int64_t LivingMonsters()
    {
        return std::ranges::count_if(StageArena::Current()->Candidates(), &Character::IsLive);
    }

    LoggedErrors errors;
};

TEST_F(TableGaps, ANewcomerHuntsWhenOnlyStagesMonstersAndConfigurationHaveRows)
{
    EnterWithTables([](std::string_view table, int) {
        return table == "StageInfoData" || table == "MonsterInfoData" || table == "CommonData";
    });
    EXPECT_GT(LivingMonsters(), 0);
    EXPECT_THAT(errors.lines, Each(Not(HasSubstr("routine"))));
}

TEST_F(TableGaps, TheRoadLeadsOverEveryGap)
{
    // Rows 0, 2, 4 and so on are lost, the first one included, while the configuration stays
    // whole.
    EnterWithTables([](std::string_view table, int row) { return table == "CommonData" || row % 2 == 1; });
    for (const int stage : {2, 3, 4}) {
        Hud<BossButton>().onSummon();
        RunSeconds(1.1);
        Character* boss = StageArena::Current()->Boss();
        ASSERT_TRUE(boss);
        // With no hit points left, a blow of 1 is enough, and the boss still falls by way of
        // Damage, as in a fight.
        boss->currentHp = 0;
        boss->Damage(SkillCode::BaseAttack, 1, false);
        RunSeconds(2.1);
        EXPECT_EQ(DataManager::Instance()->account.stage, stage + 1);
        EXPECT_GT(LivingMonsters(), 0);
    }
    EXPECT_THAT(errors.lines, Each(Not(HasSubstr("routine"))));
}

} // namespace
