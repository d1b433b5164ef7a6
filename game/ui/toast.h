#pragma once

#include "engine/scene/pool.h"
#include "engine/widget/label.h"
#include "game/ui/ui_base.h"

namespace game {

/// The layer on which toasts rise and fade, each on its own clock. It is open for as long as one shows.
class UIPopup_Toast : public UIPop {
public:
    void ShowToast(Text message, double customDuration);

    VIEWS(panel)

private:
    void OnCreated() override;
    void OnDeactivated() override;
    void ActionToastDespawn(Object& toast);

    View<> panel;
    Ref<Pool> items;
};

} // namespace game
