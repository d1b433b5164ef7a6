#pragma once

#include "game/game.h"

/// The game's pages on the web.
namespace game {

std::string StorePage();
/// Japanese players have a page of their own. A community without an address is found at the services', in the player's
/// language.
std::string CommunityPage();
/// Where that is; the language's name follows.
constexpr std::string_view CommunityPath = "/community/";

void OpenAppStoreMarket();
void OpenOfficialCommunity();

} // namespace game
