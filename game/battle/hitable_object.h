#pragma once

#include "engine/app/event.h"
#include "game/battle/monster.h"

namespace game {

/// Something in a room that can be struck for ever: it neither moves nor dies. It stands in the template of its map,
/// and its `SharedTarget` passes on to the room what its two events tell.
class HitableObject : public Monster {
public:
    void Damage(std::string_view skillCode, int hitCount, bool isHelperAttack) override;
    /// The room's message "ShowEffect": the stun of that skill, and its bolt if it has one.
    void ShowEffect(std::string_view skillCode);

    /// With the skill's code, to be sent as "ShowEffect" to all members, the sender included.
    Event<std::string_view> onStunned;
    /// For the other members, who show its number at `damageHUDPoint`. It has been shown here.
    Event<std::string_view, const Hit&> onDamaged;

private:
    void OnStarted() override;
    void OnActivated() override;
    void OnDeactivated() override;
};

} // namespace game
