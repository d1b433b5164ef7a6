/*
 * Serves HTTP and WebSocket clients on one thread of its own. Accept starts a Serve coroutine for
 * a connection, which reads requests, has Services handle them and writes the replies; an upgrade
 * passes the connection on to ServeSocket. KeepTime ticks Services on the same loop, so requests
 * and ticks take turns, and a slow call holds up the others. Sessions answer through a Peer, whose
 * calls are handed to the loop when they come from another thread.
 */
#include "backend/front.h"

#include "engine/base/signal_stack.h"
#include "engine/net/address.h"
#include "engine/net/line.h"
#include "game/rooms/room_wire.h"

#include <sys/resource.h>

#include <thread>

namespace backend {
namespace {

using namespace engine::sockets;
using Message = http::request<http::string_body>;

// Also the longest that a kept connection may idle between requests, since the clock starts before
// the next header is awaited.
constexpr std::chrono::seconds HeaderTime(5);
constexpr std::chrono::seconds BodyTime(30);
constexpr std::chrono::minutes ReplyTime(10);
constexpr double PauseAfterFailedAcceptSeconds = 0.1;
constexpr double TickSeconds = 0.25;
constexpr size_t ReadChunkBytes = 64 << 10;
/// Nobody needs more than that to sign in.
constexpr size_t MostBytesOfStranger = 16 << 10;
/// No client has more to say at once, and a message that isn't finished is kept for as long as the client likes.
constexpr size_t MostBytesOfSocketMessage = game::MostRoomBatchBytes;

awaitable<void> Sleep(double seconds)
{
    asio::steady_timer timer(co_await asio::this_coro::executor);
    timer.expires_after(std::chrono::microseconds(std::llround(seconds * 1e6)));
    co_await timer.async_wait(use_awaitable);
}

/// Every client takes one, and a system's usual limit is only a suggestion.
void AllowManyOpenFiles()
{
    rlimit files{};
    getrlimit(RLIMIT_NOFILE, &files);
    files.rlim_cur = files.rlim_max;
    setrlimit(RLIMIT_NOFILE, &files);
}

std::string AddressOf(const tcp::endpoint& endpoint)
{
    const std::string host = endpoint.address().to_string();
    // An IPv6 host needs brackets, or its colons would run into the port's: ::1 and 8080 give
    // [::1]:8080.
    return fmt::format("http://{}:{}", endpoint.address().is_v6() ? '[' + host + ']' : host, endpoint.port());
}

Request ToRequest(Message& message, const tcp::socket& socket)
{
    // A missing or unreadable Host header falls back to the address that the client reached. The
    // body is moved out, while the headers are copied, because Serve still reads the message
    // afterwards.
    const auto asked = engine::Address::Parse("http://" + std::string(message[http::field::host]));
    Request request{.method = std::string(message.method_string()),
                    .target = std::string(message.target()),
                    .origin = asked ? "http://" + asked->authority : AddressOf(socket.local_endpoint()),
                    .body = std::move(message.body())};
    for (const auto& header : message)
        request.headers.emplace_back(header.name_string(), header.value());
    return request;
}

void Fill(std::string& body, Response& response)
{
    body = std::move(response.body);
}

void Fill(http::file_body::value_type& body, const Response& response)
{
    beast::error_code error;
    // A file that cannot be opened throws, which ends the connection without a reply.
    body.open(response.file.c_str(), beast::file_mode::scan, error);
    if (error)
        throw beast::system_error(error);
}

template <class Body>
awaitable<void> Reply(beast::tcp_stream& stream, Response response, bool keepAlive)
{
    http::response<Body> message;
    message.result(response.status);
    message.set(http::field::content_type, response.contentType);
    message.keep_alive(keepAlive);
    Fill(message.body(), response);
    // Sets the length from the body, so it has to follow Fill.
    message.prepare_payload();
    stream.expires_after(ReplyTime);
    co_await http::async_write(stream, message, use_awaitable);
}

} // namespace

struct Front::Server {
    Server(Services& services, const tcp::endpoint& endpoint, const std::function<void()>& prepare)
        : services(services), acceptor(loop, endpoint)
    {
        // The acceptor already holds the port here, but nothing is served until the thread runs.
        // If prepare throws, there is no thread to stop.
        if (prepare)
            prepare();
        thread = std::thread([this] {
            const SignalStack forCrashes;
            asio::co_spawn(loop, Accept(), asio::detached);
            asio::co_spawn(loop, KeepTime(), asio::detached);
            loop.run();
        });
    }

    ~Server()
    {
        // Accept and KeepTime loop for ever, so join would wait without end if the loop were not
        // stopped first. Coroutines that are still waiting are destroyed together with loop.
        loop.stop();
        thread.join();
    }

    awaitable<void> Accept()
    {
        while (true) {
            beast::error_code error;
            tcp::socket socket = co_await acceptor.async_accept(asio::redirect_error(use_awaitable, error));
            // When file handles run out, for example, accept would fail again at once and keep the
            // thread busy. The error goes into a variable, as an exception would end the
            // accepting.
            if (error)
                co_await Sleep(PauseAfterFailedAcceptSeconds);
            else
                asio::co_spawn(loop, Serve(std::move(socket)), asio::detached);
        }
    }

    awaitable<void> KeepTime()
    {
        while (true) {
            co_await Sleep(TickSeconds);
            services.Tick();
        }
    }

    /// A client that breaks off, dawdles or speaks no HTTP loses its connection, and that is all.
    awaitable<void> Serve(tcp::socket socket)
    {
        socket.set_option(tcp::no_delay(true));
        beast::tcp_stream stream(std::move(socket));
        // Lives across requests, because a read can already take in the start of the next one.
        beast::flat_buffer buffer;
        buffer.reserve(ReadChunkBytes);
        for (bool keepAlive = true; keepAlive;) {
            http::request_parser<http::string_body> parser;
            parser.body_limit(MostRequestBytes);
            stream.expires_after(HeaderTime);
            // The header by itself: read in one go with its body, this version of Beast overlooks the limit.
            co_await http::async_read_header(stream, buffer, parser, use_awaitable);
            Message& message = parser.get();
            if (websocket::is_upgrade(message)) {
                // A body would be kept for as long as the socket is open.
                const Request request = ToRequest(message, stream.socket());
                co_return co_await ServeSocket(stream.release_socket(), message, request);
            }
            stream.expires_after(BodyTime);
            for (bool isKnown = false; !parser.is_done();) {
                co_await http::async_read_some(stream, buffer, parser, use_awaitable);
                // Up to 16384 bytes are kept without a question. Above that IsSignedIn is asked,
                // and on a no the body is emptied and may fill again, so Handle gets only what
                // came after the last emptying. After a yes it isn't asked again for this request.
                if (isKnown || message.body().size() <= MostBytesOfStranger)
                    continue;
                // Who isn't signed in gets his answer too, but what he sends isn't kept.
                isKnown = services.IsSignedIn(std::string(message[http::field::authorization]));
                if (!isKnown)
                    message.body().clear();
            }

            Outcome outcome = services.Handle(ToRequest(message, stream.socket()));
            // Without a response, the client sees the connection close unanswered.
            if (!outcome.response)
                co_return;
            if (outcome.delaySeconds > 0)
                co_await Sleep(outcome.delaySeconds);
            keepAlive = message.keep_alive();
            const auto reply = outcome.response->file.empty() ? Reply<http::string_body> : Reply<http::file_body>;
            co_await reply(stream, std::move(*outcome.response), keepAlive);
        }
    }

    awaitable<void> ServeSocket(tcp::socket socket, const Message& upgrade, const Request& request)
    {
        const auto line = std::make_shared<Line>(std::move(socket), MostUnsentBytes);
        // Asked before the handshake, so a refusal closes the connection without a WebSocket
        // having opened.
        const std::unique_ptr<SocketSession> session = services.OpenSocket(request, PeerOf(line));
        if (!session)
            co_return;
        const auto stream = MakeWebSocket<tcp::socket&>(line->socket);
        stream->read_message_max(MostBytesOfSocketMessage);
        co_await stream->async_accept(upgrade, use_awaitable);
        co_await Converse(line, stream, [&](const std::string& message) { session->Receive(message); });
    }

    Peer PeerOf(std::weak_ptr<Line> line)
    {
        // Sessions mostly speak on the loop's own thread, where nothing has to be handed over.
        const auto use = [this, line](auto work) {
            // The peer holds the line weakly, so a session cannot keep a finished connection
            // alive, and what it says afterwards is dropped.
            if (line.expired())
                return;
            if (loop.get_executor().running_in_this_thread())
                std::invoke(work, *line.lock());
            else
                PostTo(loop, line, std::move(work));
        };
        const auto sender = [use](void (Line::*put)(std::string)) {
            return [use, put](std::string message) {
                use([put, message = std::move(message)](Line& open) mutable { (open.*put)(std::move(message)); });
            };
        };
        return {.send = sender(&Line::Queue), .close = [use] { use(&Line::Finish); }, .append = sender(&Line::Append)};
    }

    Services& services;
    asio::io_context loop{1};
    tcp::acceptor acceptor;
    // Read from the bound socket, so with port 0 it names the port that the system chose. It needs
    // acceptor, and acceptor needs loop, so the order of these members matters.
    const std::string address = AddressOf(acceptor.local_endpoint());
    std::thread thread;
};

Front::Front(Services& services, uint16_t port, const std::string& interface, const std::function<void()>& prepare)
{
    AllowManyOpenFiles();
    try {
        server = std::make_unique<Server>(services, tcp::endpoint(asio::ip::make_address(interface), port), prepare);
    } catch (const beast::system_error& error) {
        throw std::runtime_error(
            fmt::format("cannot listen on {}, port {}: {}", interface, port, error.code().message()));
    }
}

// Defined here, where Server is complete, because unique_ptr has to destroy it.
Front::~Front() = default;

const std::string& Front::Address() const
{
    return server->address;
}

} // namespace backend
