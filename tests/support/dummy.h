#pragma once

#include "game/battle/character.h"

/// Stands still, never dies, and writes down its hits.
struct Dummy : game::Character {
    void Damage(std::string_view skillCode, int hitCount, bool isHelperAttack) override
    {
        hits.push_back(fmt::format("{} {}{}", skillCode, hitCount, isHelperAttack ? " clone" : ""));
    }

    std::vector<std::string> hits;
};
