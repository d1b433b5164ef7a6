#pragma once

#include "game/data/wire/envelope.h"

namespace game {

/// How much of a reply's envelope is taken over.
enum class EnvelopeUse {
    Times, ///< Of a post without a form.
    Login, ///< Also the buffs and the weekday.
    Whole, ///< Also the day, and whatever follows from a new day or weekday.
};

/// Copies what the server tells with every reply into `DataManager`. An empty text changes nothing.
void ApplyEnvelope(const DBData::BaseData& envelope, EnvelopeUse use);

/// Whether the server takes this version of the game.
bool IsAppVersionCheck(const DBData::BaseData& envelope, std::string_view appVersion);

/// In any letter case.
bool HasStatus(const DBData::BaseData& envelope, std::string_view upperCaseStatus);

inline bool IsSuccess(const DBData::BaseData& envelope)
{
    return HasStatus(envelope, "SUCESS");
}

/// The link if it leads to a web page, and else nothing: a server must not make us open files or programs.
std::string WebLink(const std::string& link);

} // namespace game
