#pragma once

#include "engine/scene/pool.h"
#include "game/game.h"

namespace game {

/// These give the player what a monster has dropped, at once, and tell the loot log or the sleep screen. What then hops
/// and flies to the hero is only its picture. A code without a record is logged, and nothing drops.
void DropEquip(std::string_view code, int count, Vec2 position);
void DropMoney(std::string_view code, int count, Vec2 position);

/// Carries the object to the hero, wherever he goes, by so many units a frame. Without one, to the origin.
Routine FlyToHero(Ref<Object> object, float step);

} // namespace game
