#include "game/battle/hp_bar.h"

#include "engine/app/world.h"
#include "engine/draw/camera.h"
#include "engine/scene/template.h"
#include "game/core/sleep_state.h"

namespace game {

COMPONENT(FollowHpBarControlPanel);

void FollowHpBarControlPanel::Show(double share)
{
    if (Service<SleepState>().sleepMode)
        return;
    hpGauge->SetValue(share);
    KeepSize();
    Owner().SetActive(share > 0);
}

void FollowHpBarControlPanel::LateTick()
{
    KeepSize();
    const Vec2 size = hpGauge->Area().Bounds().Size() * Owner().scale / PixelsPerUnit;
    if (const Camera* camera = Camera::Main();
        camera && !camera->View().Overlaps(Box::Around(Owner().WorldPosition(), size)))
        Hide();
}

void FollowHpBarControlPanel::KeepSize()
{
    if (const Camera* camera = Camera::Main())
        Owner().scale = Vec2{1, 1} * (camera->orthographicSize * 2 * PixelsPerUnit / CanvasHeight);
}

} // namespace game
