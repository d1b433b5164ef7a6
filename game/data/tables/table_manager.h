#pragma once

#include "game/core/singletons.h"
#include "game/data/tables/tables.h"

namespace game {

/// The tables of the running game; each is empty until it has been loaded.
class TableManager : public Singletons<TableManager>, public Tables {
public:
    // Out of line, so that not everyone who asks for the instance compiles the making of every table.
    TableManager();
    ~TableManager() override;

    /// The files of this World's mounted packs, to load from.
    static TableFiles MountedFiles();
};

} // namespace game
