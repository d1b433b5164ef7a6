#pragma once

#include "engine/widget/text.h"
#include "game/data/records.h"

namespace game {

/// Opens the detail popup beside the equipment page, or hands the open one this ring.
void ShowRingInfo(const GameData::Ring& ring);

/// The ring as an `ItemCard` shows it.
GameData::Gear AsCard(const GameData::Ring& ring);

// The line that describes an option; none if the tables don't know it.
std::optional<Text> MainOptionLine(const GameData::Ring& ring);
std::optional<Text> SubOptionLine(const GameData::Ring::Option& option);

} // namespace game
