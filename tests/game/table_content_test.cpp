#include "tests/support/real_tables.h"
#include "engine/app/platform.h"
#include <gmock/gmock.h>
TEST(TableContent, EveryTableLoads)
{
    EXPECT_TRUE(game::Tables().LoadAll(game::TableFilesIn(engine::PacksBesideProgram())));
}
