#pragma once

#include "backend/file_host.h"
#include "backend/socket_door.h"
#include "engine/app/platform.h"
#include "game/data/wire/push_message.h"

#include <mutex>

namespace backend {

class ChatService;
class GameServer;
class PushRelay;

struct ServiceOptions {
    std::filesystem::path dataFolder; ///< Where the database lives.
    std::filesystem::path packs = PacksBesideProgram();
    /// If none, the system's: its calendar, and for silences and limits the steady clock, which nobody can set.
    std::function<UtcTime()> clock;
    int utcOffsetMinutes = 0;
    /// Files that stand in for those of the packs "table" and "server", by name.
    std::map<std::string, std::string> replacedFiles;
};

/// What becomes of a request.
struct Outcome {
    std::optional<Response> response; ///< Without one the connection is dropped.
    double delaySeconds = 0;
    bool hasArrived = true;
};

/// All local services behind one door, without any socket: `Front` and `DirectNetwork` bring the requests.
/// Any thread may call; one thing happens at a time. Nothing is opened or read before a request needs it.
class Services {
public:
    /// Gives none to turn the client away.
    using SocketOpener = std::function<std::unique_ptr<SocketSession>(const Request& request, Peer peer)>;

    explicit Services(ServiceOptions options);
    ~Services();

    /// See `Platform::openStorage`.
    std::optional<StorageTrouble> OpenStorage(bool setsAside);
    /// Tells what is wrong with the file itself. The records of players in it are for their sign-ins to judge.
    std::optional<StorageTrouble> ExamineStorage();

    Outcome Handle(const Request& request);
    /// Whether this is a player's newest token.
    bool IsSignedIn(std::string_view token);
    /// None if no service takes the connection.
    std::unique_ptr<SocketSession> OpenSocket(const Request& request, Peer peer);
    void RouteSockets(std::string path, SocketOpener opener);
    /// The same behind a `SocketDoor`, for players who are signed in.
    void RouteSignedIn(std::string path, SocketLimits limits, SocketDoor::Opener opener);
    /// Tells every socket's session how long its client has been silent. Whoever brings the requests calls it.
    void Tick();

    /// An operator writes into the chat channel of this id.
    void Announce(const std::string& channel, std::string_view text);
    /// An operator sends this to every phone that listens to its topic.
    void Push(const game::PushMessage& message);

    ServerTime Now() const;
    /// The clock runs on from there.
    void SetTime(ServerTime time);

    /// Makes the draws repeatable from here on.
    void Seed(uint64_t seed);

    /// All that is kept of the player of this nickname, or else of the last to sign in, as JSON to read and edit.
    /// Throws a `DataError` if there is no such player.
    std::string ExportPlayer(std::string_view nickname = {});
    /// The next account to sign in becomes this player; what the file leaves out is as for a new one.
    /// Throws a `DataError` that begins with `source`.
    void ImportPlayer(std::string_view json, const std::string& source);

    void Change(const std::function<void(Switches&)>& change);
    /// Of several faults that match a request, the oldest strikes.
    void Inject(Fault fault);
    void ClearFaults();
    /// Shows `watcher` every request, before any fault strikes.
    void Watch(std::function<void(const Request&)> watcher);

private:
    class GuardedSession;

    void RouteChat();
    std::optional<Fault> TakeFault(std::string_view path);
    Response Answer(const Request& request, const Fault* refusal = nullptr);

    mutable std::recursive_mutex mutex;
    ServiceOptions options;
    std::function<UtcTime()> stopwatch;
    std::chrono::seconds clockShift;
    Switches switches;
    std::vector<Fault> faults;
    std::function<void(const Request&)> watcher;
    std::map<std::string, SocketOpener, std::less<>> socketRoutes;
    std::vector<GuardedSession*> sessions;
    FileHost files;
    std::unique_ptr<GameServer> gameServer;
    std::unique_ptr<ChatService> chat;
    std::unique_ptr<PushRelay> push;
};

} // namespace backend
