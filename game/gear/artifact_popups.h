#pragma once

#include "game/data/records.h"

namespace game {

/// Turns the artifact's pieces into powder, and shows what they left.
void ShowArtifactDismantle(GameData::Artifact& artifact);
/// Opens so many bundles, and reveals their pieces one by one.
void OpenArtifactGacha(int gachaCount);

} // namespace game
