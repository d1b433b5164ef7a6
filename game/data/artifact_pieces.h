#pragma once

#include "game/data/records.h"

#include <array>

namespace game {

/// Where an artifact counts its pieces, by their grade from 1.
inline constexpr std::array ArtifactPieces = {&GameData::Artifact::uncommonPiece, &GameData::Artifact::rarePiece,
                                              &GameData::Artifact::epicPiece};

} // namespace game
