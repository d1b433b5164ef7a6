#pragma once

#include "engine/scene/object.h"
#include "game/game.h"

namespace game {

NAMED_ENUM(ActionState, Idle, Return, Tracking, Skill, Skill_Attack_Move, Skill_Move, Attack, Die)

/// Whoever stands in a fight: the hero, an avatar in a room, a monster, the mine cart. Its position is between its
/// feet.
class Character : public Component {
public:
    /// A hit of the player's own fighter or pet. `hitCount` tells how many targets that hit has found, and
    /// `isHelperAttack` that the shadow clone strikes. Heroes take no damage.
    virtual void Damage(std::string_view /*skillCode*/, int /*hitCount*/, bool /*isHelperAttack*/) {}

    /// In the fight and with hit points left, so that it can be hunted and struck.
    bool IsLive() const { return IsActive() && actionState != ActionState::Die && currentHp > 0; }
    Vec2 Position() const { return Owner().WorldPosition(); }

    ActionState actionState = ActionState::Idle;
    double currentHp = 0;
    double maxHp = 0;
    bool isShock = false; ///< Stunned.
    float girth = 0;      ///< The hero stops so much further from a large one, which would else hide him.

    int viewId = 0;      ///< By which the members of a room name it to each other.
    int ownerNumber = 0; ///< The number in the room of the member whose it is.
};

} // namespace game
