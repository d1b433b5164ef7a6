#pragma once

#include "game/game.h"

/// The game's pages on the web.
namespace game {

std::string StorePage();
/// Japanese players have a page of their own.
std::string CommunityPage();

void OpenAppStoreMarket();
void OpenOfficialCommunity();

} // namespace game
