#pragma once

#include "engine/scene/object.h"
#include "game/game.h"

namespace game {

/// What every fighter is: the hero, an avatar in a room, a monster.
class Character : public Component {
public:
    int viewId = 0;      ///< By which the members of a room name it to each other.
    int ownerNumber = 0; ///< The number in the room of the member whose it is.
};

} // namespace game
