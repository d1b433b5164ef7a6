/*
 * Carries requests out in batches and notices in, through the same queues whether the other end is
 * a socket or a hub in this process. Queue packs a request into the last batch, Tick counts
 * frames, pings and decides when Flush sends, and Receive unpacks what comes, for TakeNotice to
 * hand over one at a time. End stops both directions and adds a Farewell. Offline, the answers
 * arrive while Flush is still running.
 */
#include "game/rooms/room_line.h"

#include "engine/app/world.h"
#include "engine/net/address.h"
#include "game/core/prefs_util.h"

namespace game {
namespace {

// Counted in frames, so that the time in which this program stands still is not held against the service.
constexpr int FramesPerSecond = TicksPerSecond / FrameTicks;
constexpr int FramesBetweenSendings = FramesPerSecond / RoomBatchesPerSecond;
constexpr int FramesBetweenPings = FramesPerSecond;
constexpr int FramesUntilTimeout = 10 * FramesPerSecond;

// With every `Flush`, a client stays well below the service's limit.
constexpr double MostBatchesPerSecond = 1.5 * RoomBatchesPerSecond;
constexpr double MostBatchesAtOnce = 20;

// Five minutes in the background of a full town fit into these.
constexpr size_t MostBacklogBytes = 4 << 20;
constexpr size_t MostBacklogNotices = 80'000;

} // namespace

struct RoomLine::OfflineHub {
    explicit OfflineHub(RoomHub::Wire wire) : connection(hub, PrefsUtil::GetString("UID", ""), std::move(wire)) {}

    // Declared before the connection, so it is built first and destroyed last; the connection uses
    // it in both its constructor and its destructor.
    RoomHub hub{RoomHub::Serves::OfflineRoom, [] { return World::Current().UtcNow(); }};
    RoomHub::Connection connection;
};

RoomLine::RoomLine(bool isOffline, RoomTraffic& traffic)
    : traffic(traffic), sendings(MostBatchesPerSecond, MostBatchesAtOnce)
{
    sendings.Refill(Time().RealSeconds());
    const auto receive = [this](const std::string& batch) { Receive(batch); };
    // A socket that closes before anything was heard gives a different cause from one that had
    // already worked.
    const auto closed = [this](const std::string&) {
        End(hasHeard ? DisconnectCause::Exception : DisconnectCause::Other);
    };
    if (isOffline)
        offline = std::make_shared<OfflineHub>(RoomHub::Wire{receive, [] {}});
    else
        socket.emplace(fmt::format("{}?{}", RoomServicePath,
                                   EncodeForm({{std::string(RoomApplicationKey), Service<RoomApplication>().id}})),
                       SocketListener{.onMessage = receive, .onClosed = closed});
    // This has to be the first request, because the hub ends a connection that begins with
    // anything else.
    Queue(room_request::Hello{World::Current().platform.facts.version});
}

void RoomLine::Queue(const RoomRequest& request)
{
    if (hasEnded)
        return;
    const std::string packed = PackRequest(request);
    if (batches.empty() || batches.back().size() + packed.size() > MostRoomBatchBytes)
        batches.emplace_back();
    batches.back() += packed;
}

void RoomLine::Flush()
{
    while (!batches.empty() && sendings.Spend()) {
        // Taken out before it is passed on, since offline the answer comes back inside this very
        // call and may run End, which clears the batches.
        std::string batch = std::move(batches.front());
        batches.pop_front();
        framesSinceSending = 0;
        if (offline) {
            offline->connection.Receive(batch);
        } else {
            traffic.sentBytes += batch.size();
            socket->Send(std::move(batch));
        }
    }
}

void RoomLine::Tick(bool isPaused)
{
    sendings.Refill(Time().RealSeconds());
    if (isPaused)
        return Flush();

    if (++framesSinceHearing > FramesUntilTimeout)
        return End(DisconnectCause::ClientTimeout);
    // A ping lets the service hear of this client, and its answer lets this client hear of the service.
    if (++framesSinceSending >= FramesBetweenPings || framesSinceHearing % FramesBetweenPings == 0)
        Queue(room_request::Ping{});
    if (framesSinceSending >= FramesBetweenSendings)
        Flush();
}

std::optional<RoomLine::News> RoomLine::TakeNotice()
{
    // The byte count falls only here, so the caller has to take notices until there are none, or
    // the count grows until it reaches its limit.
    if (notices.empty()) {
        backlogBytes = 0;
        return std::nullopt;
    }
    News news = std::move(notices.front());
    notices.pop_front();
    return news;
}

void RoomLine::Receive(std::string_view batch)
{
    if (hasEnded)
        return;
    hasHeard = true;
    framesSinceHearing = 0;
    backlogBytes += batch.size();
    if (!offline)
        traffic.receivedBytes += batch.size();

    std::optional<std::vector<RoomNotice>> news = UnpackNotices(batch);
    if (!news)
        return End(DisconnectCause::Exception);
    if (backlogBytes > MostBacklogBytes || notices.size() + news->size() > MostBacklogNotices) {
        // The backlog is thrown away, so the Farewell that End adds is the next thing taken.
        notices.clear();
        return End(DisconnectCause::ClientTimeout);
    }
    for (RoomNotice& notice : *news)
        notices.push_back({std::move(notice), Time().real});
}

void RoomLine::End(DisconnectCause cause)
{
    if (std::exchange(hasEnded, true))
        return;
    // The offline hub is left in place, because End may be running inside a call from it.
    batches.clear();
    socket.reset();
    notices.push_back({room_notice::Farewell{cause}, Time().real});
}

} // namespace game
