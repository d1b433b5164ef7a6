#pragma once

#include "game/core/constants.h"

namespace game {

/// How far the rolls of a hit have come; `Penetrate` is a blessed hit. The numbers travel between a room's members.
enum class AttackType { Basic, Critical, SoulAtk, Penetrate, WardAtk };

enum class Attacker { Player, Pet };

namespace GameUtil {

/// One of those with which the pet strikes.
constexpr bool IsPetSkill(std::string_view code)
{
    return code == PetSkillCode::Arrow || code == PetSkillCode::Laser || code == PetSkillCode::Missile;
}

} // namespace GameUtil

} // namespace game
