#pragma once

#include "gallery/gallery.h"
#include "game/data/tables/combat_tables.h"

namespace gallery {

class Hero;

/// How the gallery acts out one of the game's skills, with the effects that there are.
struct Skill {
    std::string_view code;
    std::string_view animation;
    std::string_view sound;
    std::string_view effect;
    /// At each hit of the animation.
    void (*act)(Hero& hero, const Skill& skill);

    /// Its name, icon, cooldown and damage.
    const game::TableData::SkillInfo& Info() const;
};

constexpr int PresetCount = 3;
using Preset = std::array<const Skill*, 6>;

/// Counted from 0.
Preset PresetAt(int index);

} // namespace gallery
