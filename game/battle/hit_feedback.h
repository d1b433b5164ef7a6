#pragma once

#include "engine/scene/pool.h"
#include "game/core/attack_type.h"
#include "game/game.h"

// What is seen and heard when a hit lands. The effects come from the scene's effect pool, if it stocks them.

namespace game::GameUtil {

/// Nothing while the screen is full of that aura already.
void ShowAttackEffect(AttackType type, Vec2 point);
Loan ShowPetAttackEffect(Vec2 point);

/// Some skills have none.
void MonsterHitSound(std::string_view skillCode, AttackType type);

} // namespace game::GameUtil
