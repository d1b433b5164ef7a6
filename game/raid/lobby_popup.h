#pragma once

#include "game/game.h"

namespace game {

/// The server closes the raid around midnight, while it begins the new day.
bool IsRaidClosed();
constexpr std::string_view RaidClosedText = "23시50분부터 0시10분까지 연합레이드 입장이 불가합니다.";

/// Whether the raid is open to the player now. If not, he has been told why.
bool AdmitToRaid();
/// Opens the raid's lobby so that it closes to the hub. From anywhere else it is `ShowPopup(UIType::PopupOnlineRaid)`.
void ShowOnlineRaidFromHub();

} // namespace game
