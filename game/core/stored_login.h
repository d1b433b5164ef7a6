#pragma once

#include <string_view>

/// The keys in `PrefsUtil` by which a phone signs its player in again. Deleting the account empties them.
namespace game::StoredLogin {

constexpr std::string_view Id = "LoginID";
constexpr std::string_view Site = "LoginSite"; ///< "google" or "apple".
constexpr std::string_view FcmToken = "FcmToken";

} // namespace game::StoredLogin
