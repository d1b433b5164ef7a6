#pragma once

#include "engine/scene/pool.h"
#include "gallery/fight/blow.h"

// All that comes and goes on the field is borrowed from one pool.

namespace gallery {

/// A copy of the template, which is stocked when it is first asked for.
Loan Spawn(std::string_view name, Vec2 at);

/// It goes back by itself with its last particle. Effects face left; a negative x of `scale` turns them round.
Loan PlayEffect(std::string_view name, Vec2 at, Vec2 scale = {1, 1});

/// Throws the number up.
void ShowDamage(const Blow& blow, Vec2 at);

/// They bounce, then fly to the hero, who earns the gold as they touch him.
void ScatterCoins(Vec2 at, int count, double goldEach);

} // namespace gallery
