#pragma once

#include "game/data/wire/envelope.h"
#include "game/server/reply.h"

namespace game {

/// The codes that mean more than a message.
namespace ServerCode {

constexpr std::string_view TryAgain = "404";
constexpr std::string_view ShopHasChanged = "700";
constexpr std::string_view NoSuchLogin = "777";

} // namespace ServerCode

NetworkError NoConnectionError();
NetworkError UnreadableReplyError();
NetworkError OutdatedVersionError(const DBData::BaseData& envelope);
/// By the code of a reply to a post to `path`.
NetworkError ServerError(const DBData::BaseData& envelope, std::string_view path);

/// Whether the game has words of its own for this code on this path.
bool IsKnownError(std::string_view code, std::string_view path);

/// Tells the player, and after a grave error ends the game. Of the request only the path matters.
void OnErrorHandler(const NetworkError& error, std::string_view path);

/// Whether the server has shut the game, or the player out of it: any of its replies may say so.
bool IsShutOut(const NetworkError& error);

/// A grave error is on the screen, and the game will end by itself.
bool IsGameEndingOnError();

/// The title is the one scene in which a request does not itself tell the player of a lost connection.
void TellIfOffline(const NetworkError& error);

} // namespace game
