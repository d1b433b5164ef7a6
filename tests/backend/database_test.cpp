/*
 * Opens SQLite files of different ages with a list of schema steps and checks that each file gets
 * just the steps it lacks, or stays untouched if one of them fails. A prefix of the list stands in
 * for an older program.
 */
#include "backend/database.h"

#include "engine/app/temporary_folder.h"
#include "engine/store/files.h"

#include <gmock/gmock.h>

using namespace backend;
using testing::ElementsAre;

namespace {

// The UPDATE reaches only rows that exist when its step runs, while later rows get the default.
// This makes a repeated step visible.
constexpr Sql Steps[] = {
    "CREATE TABLE IF NOT EXISTS heroes (name TEXT)",
    "ALTER TABLE heroes ADD COLUMN level INTEGER NOT NULL DEFAULT 1",
    "ALTER TABLE heroes ADD COLUMN rank INTEGER NOT NULL DEFAULT 2; UPDATE heroes SET rank = level + 4",
};

struct DatabaseTest : testing::Test {
    std::optional<StorageTrouble> TroubleWith(std::span<const Sql> schema)
    {
        try {
            Database(file, schema).Examine();
            return std::nullopt;
        } catch (const DatabaseError& error) {
            return error.trouble;
        }
    }

    engine::TemporaryFolder folder;
    const std::filesystem::path file = folder.path / "heroes.sqlite";
};

TEST_F(DatabaseTest, AFileOfAnyVersionGetsWhatItLacksOnce)
{
    for (const size_t version : {0, 1, 2, 3}) {
        SCOPED_TRACE(version);
        std::filesystem::remove(file);
        {
            // Version 0 also needs the table, so it runs the first step and then resets its
            // number. That step will run again, which IF NOT EXISTS allows.
            Database old(file, std::span(Steps).first(std::max<size_t>(version, 1)));
            old.Run("INSERT INTO heroes (name) VALUES ('Ann')");
            // The first players' files have no version yet.
            if (version == 0)
                old.Run("PRAGMA user_version = 0");
        }
        // A second opening must find nothing to do, as adding a column twice is an error.
        for (int opening = 0; opening < 2; ++opening)
            EXPECT_EQ(TroubleWith(Steps), std::nullopt);
        Database current(file, Steps);
        current.Run("INSERT INTO heroes (name) VALUES ('Bo')");
        // Ann has level 1, so the last step gives her rank 1 + 4 = 5. At version 3 she came after
        // that step and keeps the default 2.
        EXPECT_THAT(current.Rows<std::string>("SELECT name || level || rank FROM heroes ORDER BY name"),
                    ElementsAre(version == 3 ? "Ann12" : "Ann15", "Bo12"));
    }
}

TEST_F(DatabaseTest, AFileThatCannotBeBroughtUpToDateStaysAsItIs)
{
    Database(file, std::span(Steps).first(1)).Run("INSERT INTO heroes (name) VALUES ('Ann')");
    const auto before = engine::ReadFile(file);

    // The second step succeeds before the third fails for want of a table, so the equal bytes show
    // that both were undone.
    constexpr Sql Impossible[] = {Steps[0], Steps[1], "ALTER TABLE villains ADD COLUMN level INTEGER"};
    EXPECT_EQ(TroubleWith(Impossible), StorageTrouble::Damaged);
    EXPECT_TRUE(engine::ReadFile(file) == before);
    EXPECT_EQ(TroubleWith(Steps), std::nullopt);
}

} // namespace
