#include "game/town/town_elements.h"

#include "engine/app/random.h"
#include "engine/scene/template.h"
#include "game/core/event_bus.h"

namespace game {

COMPONENT(TownElementControl);

void TownElementControl::OnCreated()
{
    for (const ElementSlot run : {ElementSlot::Slot1Run, ElementSlot::Slot2Run, ElementSlot::Slot3Run})
        Subscribe(*this, run, [this, run] {
            slot[static_cast<size_t>(run)]->Play("open");
            Publish(UI::SlotGaugeRefresh);
        });
}

Vec2 TownElementControl::GetRandomSpawn() const
{
    return EngineRandom().PointIn(townRespawn->Bounds());
}

} // namespace game
