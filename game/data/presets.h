#pragma once

#include "game/data/stats/compute_stats.h"

namespace game {

/// What the player has several sets of, and chooses anew for each dungeon.
enum class PresetKind { Skill, Job, Ability };

/// The chosen set, counted from 0, in the mode of this name (`ModeSpec::ownPresets`). Ordinary play has no name. Where
/// nothing was chosen it is the first; but while the player has put nothing into that, it is the one of ordinary play,
/// unless its ranks would make him weaker. The cores of ordinary play also take the place of those that are weaker
/// against bosses and all others.
int StoredPreset(PresetKind kind, std::string_view mode = {});
void StorePreset(PresetKind kind, std::string_view mode, int preset);

/// The job and the abilities that the player has chosen for that mode; for ordinary play, those of his records.
StatPages PagesOf(std::string_view mode);

} // namespace game
