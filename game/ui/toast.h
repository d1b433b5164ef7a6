#pragma once

#include "engine/scene/pool.h"
#include "engine/widget/clips.h"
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

/// A banner that shows its message for a second.
class UIPopup_SystemAlarm : public UIBase {
public:
    void SetData(Text alarm) { showing.Restart(StartAlarm(std::move(alarm))); }

    VIEWS(banner, message)

private:
    Routine StartAlarm(Text alarm);

    View<Clips> banner;
    View<Label> message;
    RoutineGroup showing{this, Step::Frame, EndsOn::Deactivation};
};

} // namespace game
