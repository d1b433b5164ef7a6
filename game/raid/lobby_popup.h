#pragma once

#include "game/game.h"

namespace game {

/// Whether the raid is open to the player now. If not, he has been told why.
bool AdmitToRaid();
/// Opens the raid's lobby so that it closes to the hub. From anywhere else it is `ShowPopup(UIType::PopupOnlineRaid)`.
void ShowOnlineRaidFromHub();

} // namespace game
