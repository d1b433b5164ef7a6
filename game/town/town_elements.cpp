#include "game/town/town_elements.h"

#include "engine/app/random.h"
#include "engine/scene/template.h"
#include "game/battle/fighter.h"

namespace game {
namespace {

/// Beside a trigger: it tells of the player's own avatar, and takes no notice of the others.
class TownSpot : public Component {
    void OnContactEnter(Collider& other) override
    {
        if (const Fighter* hero = Fighter::Local(); hero && &hero->Owner() == &other.Owner()) {
            visitor = &other;
            Publish(AvatarContact::Entered, Owner().tag);
        }
    }

    void OnContactExit(Collider& other) override
    {
        if (&other == visitor) {
            visitor = nullptr;
            Publish(AvatarContact::Left, Owner().tag);
        }
    }

    /// Only compared. A `Ref` would be empty by the time that a destroyed avatar's contact ends.
    const Collider* visitor = nullptr;
};

/// The palace's gate, which lights up while somebody stands before it.
class GyeongBokView : public Component {
    void OnContactEnter(Collider& other) override
    {
        if (other.Owner().tag == "player" && ++visitors == 1)
            Owner().Get<Clips>()->Play("in");
    }

    void OnContactExit(Collider& other) override
    {
        if (other.Owner().tag == "player" && --visitors == 0)
            Owner().Get<Clips>()->Play("out");
    }

    int visitors = 0;
};

} // namespace

COMPONENT(TownSpot);
COMPONENT(GyeongBokView);
COMPONENT(TownElementControl);

void TownElementControl::OnCreated()
{
    for (const ElementSlot run : {ElementSlot::Slot1Run, ElementSlot::Slot2Run, ElementSlot::Slot3Run})
        Subscribe(*this, run, [this, run] { PayOut(*slot[static_cast<size_t>(run)]); });
    Subscribe<std::string>(*this, AvatarContact::Entered, [this](const std::string& tag) {
        if (tag == door.Owner().tag)
            door->Trigger("open");
    });
}

void TownElementControl::PayOut(Clips& machine)
{
    machine.Play("open");
    Object& coins = *machine.Owner().FindNamed("Coins");
    coins.SetActive(false);
    coins.SetActive(true);
}

Vec2 TownElementControl::GetRandomSpawn() const
{
    return EngineRandom().PointIn(townRespawn->Bounds());
}

} // namespace game
