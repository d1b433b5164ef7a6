#pragma once

#include "game/core/secret.h"
#include "game/core/singletons.h"

namespace game {

/// What the platform has answered. `KelvoPlus::CodesInWords` tells why it has refused; a login's text holds the access
/// token.
struct PlatformReply {
    bool isSuccess = false;
    Secret text;

    explicit operator bool() const { return isSuccess; }
};

/// The player's account on the publisher's platform: its policies, signing in and leaving.
/// A call starts when it is awaited, and answers once. Telling the player of a failure is up to the caller.
class AccountManager : public Singletons<AccountManager> {
public:
    /// Comes before all else, with the app configuration's choice of live or staging services. Only the first counts.
    void Init_RODI(bool isLive);

    /// Over when the player has agreed to both policies on the platform's page; off a phone, at once.
    Task<> RODI_CheckTermPrivacy();

    /// The player picks an account on the platform's page, or gives up. A success has filled the members below, and
    /// given `NetworkManager` the access token and nation that the game server's login needs.
    Task<PlatformReply> RODI_LoginByProvider(bool isApple);
    /// Likewise and without a page, as whoever last signed in on this device.
    Task<PlatformReply> RODI_AutoLogin();
    /// The platform forgets the member who is signed in. A success also if it has done so already.
    Task<PlatformReply> RODI_LeaveMember();

    /// The customer centre, in the game's language.
    void RODI_OpenCS();

    /// What the game server knows the player by: Google's id, or Apple's with "_" for every ".".
    std::string UserId(bool isApple) const;

    /// The stored push token, or else the device's as soon as it comes, which is then stored. Empty if none comes
    /// within a few seconds.
    Task<std::string> FcmToken();

    // Empty until a login has succeeded.
    std::string rodiLoginId;
    std::string rodiLoginIdGoogle;
    std::string rodiLoginIdApple;

private:
    Routine GetPushToken();
    /// Takes over the member of a good reply. One that cannot be used changes nothing, and becomes a failure.
    PlatformReply CheckLoginResult(PlatformReply reply);

    bool isRodiInit = false;
    bool hasLeft = false;
    std::string pushToken;
};

} // namespace game
