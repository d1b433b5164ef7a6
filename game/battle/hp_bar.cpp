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
    Owner().SetActive(share > 0);
}

void FollowHpBarControlPanel::LateTick()
{
    const Box bar = Box::Around(Owner().WorldPosition(), hpGauge->Area().Bounds().Size() / PixelsPerUnit);
    if (const Camera* camera = Camera::Main(); camera && !camera->View().Overlaps(bar))
        Hide();
}

} // namespace game
