/*
 * Keeps one set of the shipped tables for the whole process and assigns it over the current
 * World's own tables.
 */
#include "tests/support/real_tables.h"

#include "game/data/tables/table_manager.h"

using namespace game;

const Tables& RealTables()
{
    static const Tables tables = [] {
        Tables shipped;
        shipped.LoadOnFirstUse(TableFilesIn(PacksBesideProgram()));
        return shipped;
    }();
    return tables;
}

Tables& UseRealTables()
{
    Tables& tables = *TableManager::Instance();
    return tables = RealTables();
}
