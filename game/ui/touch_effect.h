#pragma once

#include "engine/scene/pool.h"
#include "game/core/singletons.h"

namespace game {

/// Answers every touch with a sparkle over all windows. Touches and keys also put off the sleep screen.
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
