/*
 * Keeps panels in the world at a steady size on the screen and hides them once the camera no
 * longer sees them.
 */
#include "game/battle/hp_bar.h"

#include "engine/app/world.h"
#include "engine/draw/camera.h"
#include "engine/scene/template.h"
#include "game/core/sleep_state.h"

namespace game {

COMPONENT(HudScreenSpacePanel);
COMPONENT(FollowHpBarControlPanel);

void HudScreenSpacePanel::Show()
{
    if (Service<SleepState>().sleepMode)
        return;
    // Before it appears, as the zoom may have changed while it was hidden.
    KeepSize();
    Owner().SetActive(true);
}

void HudScreenSpacePanel::LateTick()
{
    // First, because the bounds below depend on the scale.
    KeepSize();
    const Vec2 size = element->Size() * Owner().scale / PixelsPerUnit;
    if (const Camera* camera = Camera::Main();
        camera && !camera->View().Overlaps(Box::Around(Owner().WorldPosition(), size)))
        Hide();
}

void HudScreenSpacePanel::KeepSize()
{
    // If the camera sees 1.5 canvas heights, the scale is 1.5.
    if (const Camera* camera = Camera::Main())
        Owner().scale = Vec2{1, 1} * (camera->orthographicSize * 2 * PixelsPerUnit / CanvasHeight);
}

void FollowHpBarControlPanel::Show(double share)
{
    hpGauge->SetValue(share);
    // The base has to be named, since this class's own `Show` hides it.
    share > 0 ? HudScreenSpacePanel::Show() : Hide();
}

} // namespace game
