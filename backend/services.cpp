/*
 * Brings requests and sockets to the game server, the chat, the rooms, the push relay and the
 * hosted files, one at a time under a single mutex. `Handle` shows the request to the watcher,
 * lets a waiting fault change its fate, and passes what remains to `Answer`. `OpenSocket` picks an
 * opener by exact path and wraps its session, so that later messages, ticks and the end take the
 * same mutex. That mutex is recursive because methods call each other while holding it, as
 * `Answer` calls `Now`.
 */
#include "backend/services.h"

#include "backend/account_platform.h"
#include "backend/api/accounts.h"
#include "backend/api/boards.h"
#include "backend/api/community.h"
#include "backend/api/game_server.h"
#include "backend/chat/chat_service.h"
#include "backend/push_relay.h"
#include "backend/room_service.h"
#include "game/account/links.h"
#include "game/core/parse_number.h"

namespace backend {

using namespace std::chrono;

/// Makes a session take its turns with everything else, its end too.
class Services::GuardedSession : public SocketSession {
public:
    GuardedSession(Services& services, std::unique_ptr<SocketSession> session)
        : services(services), session(std::move(session))
    {
        services.sessions.push_back(this);
    }

    ~GuardedSession() override
    {
        const std::scoped_lock lock(services.mutex);
        std::erase(services.sessions, this);
        // Done here, not left to the member's own destruction, which would come after the lock is
        // released.
        session.reset();
    }

    void Receive(std::string_view message) override
    {
        const std::scoped_lock lock(services.mutex);
        lastHeard = services.stopwatch();
        LogFailureOf([&] { session->Receive(message); }, [] { return "a message to the local services"; });
    }

    // Expects the mutex to be held, as `Tick` does. Silence counts from the opening until a first
    // message comes.
    void TellSilence(UtcTime now)
    {
        LogFailureOf([&] { session->Tick(duration<double>(now - lastHeard).count()); },
                     [] { return "a socket of the local services"; });
    }

private:
    Services& services;
    std::unique_ptr<SocketSession> session;
    UtcTime lastHeard = services.stopwatch();
};

Services::Services(ServiceOptions given)
    : options(std::move(given)),
      clockShift(minutes(options.utcOffsetMinutes)),
      files(options.packs),
      gameServer(std::make_unique<GameServer>(options, switches))
{
    // A given clock serves as calendar and stopwatch alike. This must precede the push relay and
    // the routes below, which take copies of `stopwatch`.
    stopwatch = options.clock;
    if (!options.clock) {
        options.clock = [] { return floor<milliseconds>(system_clock::now()); };
        stopwatch = [] { return UtcTime(floor<milliseconds>(steady_clock::now().time_since_epoch())); };
    }
    push = std::make_unique<PushRelay>(stopwatch);
    RouteChat();
    RouteRooms(*this, stopwatch, [this] { return gameServer->data.Settings().roomAppId; });
    RouteSockets(std::string(PushSocketPath),
                 [this](const Request& request, Peer peer) { return push->Open(request, std::move(peer)); });
}

// Defined here because the header only declares some of the types that its `unique_ptr` members
// hold.
Services::~Services() = default;

std::optional<StorageTrouble> Services::OpenStorage(bool setsAside)
{
    const std::scoped_lock lock(mutex);
    return gameServer->OpenStorage(setsAside);
}

std::optional<StorageTrouble> Services::ExamineStorage()
{
    const std::scoped_lock lock(mutex);
    return gameServer->ExamineStorage();
}

Outcome Services::Handle(const Request& request)
{
    const std::scoped_lock lock(mutex);
    if (watcher)
        watcher(request);
    const std::optional<Fault> fault = TakeFault(request.Path());
    if (!fault)
        return {Answer(request)};
    switch (fault->kind) {
    case Fault::Delay: return {Answer(request), fault->seconds};
    case Fault::Fail: return {.hasArrived = false};
    // The request takes full effect; only its response is discarded, and `hasArrived` stays true.
    case Fault::LoseReply: Answer(request); return {};
    case Fault::Refuse: return {Answer(request, &*fault)};
    }
}

Response Services::Answer(const Request& request, const Fault* refusal)
{
    // Comes before the refusal, so a body of more than 4 MiB gets 413 even when a fault would
    // refuse it.
    if (request.body.size() > MostRequestBytes)
        return Response::Plain(413, "too large");
    try {
        if (GameServer::Serves(request))
            return gameServer->Answer(request, Now(), refusal);
        if (refusal) {
            // "504" gives 504, while "200" or a text that is no number gives 500, so a refusal
            // never looks like a success.
            const int status = ParseNumber<int>(refusal->code).value_or(0);
            return Response::Plain(status >= 400 && status < 600 ? status : 500, refusal->message);
        }
        if (request.method == "POST" && request.Path() == AccountLoginPath)
            return IssueAccessToken(gameServer->Storage(), request, Now());
        if (request.method == "POST" && request.Path() == AccountLeavePath)
            return LetMemberLeave(gameServer->Storage(), request, Now());
        if (request.method == "POST" && request.Path() == PushTokenPath)
            return Response::Plain(200, NewToken());
        if (request.method == "POST" && request.Path() == PushTestPath)
            return push->SendTest(request);
        if (request.method != "GET")
            return Response::NotFound();
        if (request.Path().starts_with(NoticesPath))
            return ServeNotice(gameServer->data, request.Path());
        if (request.Path().starts_with(game::CommunityPath))
            return ServeCommunity(gameServer->data, request.Path());
        return files.Get(request.Path(), switches);
    } catch (const std::exception& error) {
        LogError("the local services: {}", error.what());
        return Response::Plain(500, "internal error");
    }
}

bool Services::IsSignedIn(std::string_view token)
{
    const std::scoped_lock lock(mutex);
    // Stays false unless the lookup finishes and finds a caller.
    bool isSignedIn = false;
    LogFailureOf([&] { isSignedIn = FindCaller(gameServer->Storage(), token).has_value(); },
                 [] { return "the token of a long request"; });
    return isSignedIn;
}

std::unique_ptr<SocketSession> Services::OpenSocket(const Request& request, Peer peer)
{
    const std::scoped_lock lock(mutex);
    const auto route = socketRoutes.find(request.Path());
    // Taken even if the path has no route, so the fault loses a turn either way. Any kind but
    // `Delay` turns the socket away.
    const std::optional<Fault> fault = TakeFault(request.Path());
    if (route == socketRoutes.end() || (fault && fault->kind != Fault::Delay))
        return nullptr;
    std::unique_ptr<SocketSession> session;
    LogFailureOf([&] { session = route->second(request, std::move(peer)); }, [&] { return route->first; });
    return session ? std::make_unique<GuardedSession>(*this, std::move(session)) : nullptr;
}

void Services::RouteSockets(std::string path, SocketOpener opener)
{
    const std::scoped_lock lock(mutex);
    // A second opener for a path replaces the first; sockets already open keep their sessions.
    socketRoutes[std::move(path)] = std::move(opener);
}

void Services::RouteSignedIn(std::string path, SocketLimits limits, SocketDoor::Opener opener)
{
    RouteSockets(std::move(path), [=, this](const Request& request, Peer peer) {
        // Keeps a copy of the query, as the request may be gone when the token comes as the first
        // message. It runs inside the guarded `Receive`, so the mutex is held.
        const auto identify = [this, query = request.Query()](std::string_view token) {
            std::optional<Caller> caller = FindCaller(gameServer->Storage(), token);
            if (caller)
                caller->query = query;
            return caller;
        };
        return std::make_unique<SocketDoor>(std::move(peer), limits, stopwatch, identify, opener);
    });
}

void Services::RouteChat()
{
    chat = std::make_unique<ChatService>(stopwatch);
    RouteSignedIn(std::string(ChatPath), ChatService::Limits, [this](Caller caller, Peer peer) {
        const bool isMuted = IsBarredFromChat(gameServer->Storage(), caller.playerId);
        return chat->Open({std::move(caller), isMuted, gameServer->data.Settings().chatProjectId}, std::move(peer));
    });
}

void Services::Announce(const std::string& channel, std::string_view text)
{
    const std::scoped_lock lock(mutex);
    chat->Announce(channel, text);
}

void Services::Push(const PushMessage& message)
{
    const std::scoped_lock lock(mutex);
    push->Send(message);
}

void Services::Tick()
{
    const std::scoped_lock lock(mutex);
    const UtcTime now = stopwatch();
    // A session's `Tick` must not destroy a guarded session on the spot, as the destructor erases
    // from this vector.
    for (GuardedSession* session : sessions)
        session->TellSilence(now);
}

ServerTime Services::Now() const
{
    const std::scoped_lock lock(mutex);
    // With an offset of 60 minutes the shift starts at 3600 seconds, so 12:00:00 from the clock
    // reads 13:00:00.
    return ServerTime(floor<seconds>(options.clock()).time_since_epoch() + clockShift);
}

void Services::SetTime(ServerTime time)
{
    const std::scoped_lock lock(mutex);
    // Only the shift moves, so silences and limits are undisturbed. Setting 10:05:00 when it is
    // 10:00:00 adds 300 seconds to it.
    clockShift += time - Now();
}

void Services::Seed(uint64_t seed)
{
    const std::scoped_lock lock(mutex);
    gameServer->random = Random(seed);
}

std::string Services::ExportPlayer(std::string_view nickname)
{
    const std::scoped_lock lock(mutex);
    return WritePlayerFile(gameServer->Storage(), nickname);
}

void Services::ImportPlayer(std::string_view json, const std::string& source)
{
    const std::scoped_lock lock(mutex);
    // If reading throws, an earlier import that still waits stays as it was.
    gameServer->arrival = ReadPlayerFile(json, source, NewPlayer(gameServer->data, Now()));
}

void Services::Change(const std::function<void(Switches&)>& change)
{
    const std::scoped_lock lock(mutex);
    change(switches);
}

void Services::Inject(Fault fault)
{
    const std::scoped_lock lock(mutex);
    faults.push_back(std::move(fault));
}

void Services::ClearFaults()
{
    const std::scoped_lock lock(mutex);
    faults.clear();
}

void Services::Watch(std::function<void(const Request&)> newWatcher)
{
    const std::scoped_lock lock(mutex);
    // An empty function ends the watching. The watcher runs with the mutex held, so a slow one
    // holds up everything else.
    watcher = std::move(newWatcher);
}

std::optional<Fault> Services::TakeFault(std::string_view path)
{
    // A fault with `times` 2 strikes twice, falls to 0 and is dropped here at the next request.
    // `Always` is -1 and never counted down, so it stays until cleared.
    std::erase_if(faults, [](const Fault& fault) { return fault.times == 0; });
    for (Fault& fault : faults) {
        if (path.find(fault.path) != path.npos) {
            if (fault.times != Fault::Always)
                --fault.times;
            return fault;
        }
    }
    return std::nullopt;
}

} // namespace backend
