#pragma once

#include "engine/widget/text.h"
#include "game/data/stats/skill_values.h"

namespace game {

/// What the hero does until his skill lets him go.
enum class SkillHold {
    Stands,
    Walks,  ///< He may also strike, but doesn't by himself.
    Dashes, ///< The dash, which ends by itself.
};

/// What the code knows of a skill beside its row in the table. What a cast does, its script tells.
struct SkillTraits {
    using Number = float (*)(const SkillAtLevel&);
    /// What {0}, {1} and so on stand for in a text.
    using Numbers = std::array<Number, 5>;

    struct Sound {
        std::string_view id;
        double delay = 0;
    };

    std::string_view code;
    SkillHold hold = SkillHold::Stands;
    Number multiplier = nullptr; ///< Of its damage, or a buff's factor on that of others. None deals no damage.
    Sound hitSound;
    Numbers description{};
    Numbers buffDescription{};
};

/// Those of an unknown skill say nothing, not even a code.
const SkillTraits& TraitsOf(std::string_view skillCode);

Text Describe(const SkillAtLevel& skill, std::string_view text, const SkillTraits::Numbers& numbers);

} // namespace game
