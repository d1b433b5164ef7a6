#pragma once

#include "backend/api/call.h"

/// Who a player is: signing in, the session, the facts of the account, and its end.
namespace backend {

/// Reads all that is stored of the player as the game does once he is in. Throws a `DatabaseError` if it cannot.
void ExamineRecords(Database& database, int64_t playerId);
void LogIn(Call& call);
/// Finds the player by the request's token.
void Authenticate(Call& call);
/// The player whose newest token this is.
std::optional<Caller> FindCaller(Database& database, std::string_view token);
bool IsBarredFromChat(Database& database, int64_t playerId);
void UpdateAccount(Call& call);
void DeleteAccount(Call& call);

/// False if someone else has it. An empty one makes the title ask for a new one.
bool TakeNickname(Call& call, const std::string& nick);

} // namespace backend
