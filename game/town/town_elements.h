#pragma once

#include "engine/motion/collider.h"
#include "engine/scene/view.h"
#include "engine/widget/clips.h"
#include "game/core/event_bus.h"

namespace game {

/// The player's own avatar has walked onto or off one of the town's spots; the value is the spot's tag.
enum class AvatarContact { Entered, Left };

/// On the town's map: it moves the props, and knows the places that the town's room needs.
class TownElementControl : public Component {
public:
    /// Anywhere in the area where avatars appear.
    Vec2 GetRandomSpawn() const;
    /// Where the town boss appears and wanders.
    Box BossArea() const { return bossArea->Bounds(); }

    VIEWS(townRespawn, bossArea, slot, door)

private:
    void OnCreated() override;
    static void PayOut(Clips& machine);

    View<Collider> townRespawn;
    View<Collider> bossArea;
    std::array<View<Clips>, 3> slot; ///< The vending machines for 1, 10 and 50 draws.
    View<Clips> door;
};

} // namespace game

CHANNEL(game::EventBus<game::AvatarContact, std::string>);
