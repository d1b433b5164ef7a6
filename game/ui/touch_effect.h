#pragma once

#include "engine/scene/pool.h"
#include "game/core/singletons.h"

namespace game {

/// Answers every touch with a sparkle over all windows, and puts off the sleep screen while somebody plays.
class MouseTouchEffect : public Singletons<MouseTouchEffect> {
public:
    /// From now on, for the rest of the run.
    void StartTouchEffect() { watch.Restart(ClickUpdate()); }

private:
    void OnCreated() override;
    Routine ClickUpdate();
    void StartEffect(Vec2 point);

    RoutineGroup watch{this};
};

} // namespace game
