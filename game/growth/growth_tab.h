#pragma once

#include "game/data/data_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/data/uploads.h"
#include "game/growth/buying.h"

namespace game {

/// One of the growth page's five tabs. It is drawn anew whenever it is shown, and when the purse changes meanwhile.
class GrowthTab : public Component {
protected:
    void OnCreated() override;
    void OnActivated() override { Redraw(); }
    virtual void Redraw() = 0;

    /// Asks the server for a list that the login did not bring.
    Routine Fetch(Upload list);
};

} // namespace game
