#pragma once

#include "engine/app/event.h"
#include "game/core/secret.h"
#include "game/core/singletons.h"
#include "game/server/network_behaviour.h"

namespace game {

enum class ServerType;

/// The way to the game server: where it is, what it has to tell the screens, and its operations (`API`).
class NetworkManager : public Singletons<NetworkManager> {
public:
    static NetworkBehaviour& API() { return Instance()->networkBehaviour; }

    /// Goes to this one of the build's servers and notes that on the device, or else to the one that was noted last.
    /// The title doesn't ask: it goes by the app configuration.
    void SetServer(ServerType type);
    void SetServer() { SetServer(GetServerType()); }
    static ServerType GetServerType();

    // The title sets these before the requests that need them.
    std::string currentServer; ///< The base address, without a slash at its end.
    Secret accessToken;        ///< The account platform's, for signing in and deleting the account.
    std::string nation;        ///< Where the player registered with the account platform.
    std::string storePage;     ///< Offered to a player whose version is too old; if empty, the server's link is.
    std::string communityPage; ///< Likewise.
    std::string supportAddress = "support@gateward.example";

    /// A reply has set the hot time and the bought buffs in `DataManager`, and the HUD is there to show them.
    Event<> buffsArrived;
    /// The server has shut the game, or the player out of it. He is told, and the game is about to end.
    Event<> shutOut;
    /// `DataManager::userInfoMyRank` was loaded, which the ranking buff goes by.
    Event<> myRankArrived;

    /// A request is out, and since then none has ended and nobody has closed the indicator. It blocks nothing.
    bool isRequestOut = false;

private:
    void OnCreated() override;

    NetworkBehaviour networkBehaviour;
};

/// For an operation whose answer nobody needs: `InBackground(NetworkManager::API().LoadMyRank());`
template <class T>
void InBackground(Task<T> operation)
{
    const auto run = [](Task<T> task) -> Routine { co_await task; };
    NetworkManager::Instance()->Start(run(std::move(operation)), Step::RealTime);
}

} // namespace game
