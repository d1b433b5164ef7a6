#pragma once

#include "engine/motion/collider.h"
#include "engine/scene/view.h"
#include "engine/widget/clips.h"
#include "game/game.h"

namespace game {

/// On the town's map: it moves the props, and knows the places that the town's room needs.
/// The map's spots notice the player's own fighter by themselves and bring up their buttons; see `TownPanels`.
class TownElementControl : public Component {
public:
    /// Anywhere in the area where avatars appear.
    Vec2 GetRandomSpawn() const;
    /// Where the town boss appears and wanders.
    Box BossArea() const { return bossArea->Bounds(); }

    View<> practicePoint; ///< Where the target to practise on stands.
    VIEWS(practicePoint, townRespawn, bossArea, slot, door)

private:
    void OnCreated() override;

    View<Collider> townRespawn;
    View<Collider> bossArea;
    std::array<View<Clips>, 3> slot; ///< The vending machines for 1, 10 and 50 draws.
    View<Clips> door;
};

} // namespace game
