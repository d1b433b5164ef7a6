/*
 * Carries HTTP requests and WebSockets over real connections, each as a coroutine on the one
 * thread of Loop. RealNetwork makes a Line and a Call for each, starts RunExchange or RunSocket
 * with them and returns a Handle. The coroutine dials, does the TLS handshake if the address asks
 * for it, and reports through the listener from the loop's thread. Handle posts its work to that
 * thread instead of touching the Line, so lines and the TLS context need no lock. Exceptions on
 * the way end in the catch blocks, which pass them to the listener.
 */
#include "engine/base/signal_stack.h"
#include "engine/net/address.h"
#include "engine/net/line.h"

#include <boost/asio/connect.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/beast/websocket/ssl.hpp>

#include <thread>

namespace engine {
namespace {

using namespace sockets;
using TlsStream = asio::ssl::stream<tcp::socket&>;

constexpr size_t ReadChunkBytes = 64 << 10;
constexpr size_t BytesBetweenProgress = 4 << 10;
constexpr size_t MostUnsentBytes = 8 << 20;

/// The thread on which all sockets live.
class Loop {
public:
    ~Loop()
    {
        // While keepRunning lives, run does not return by itself, so the join would hang without
        // the stop.
        context.stop();
        thread.join();
    }

    /// Reading the system's certificates takes a while, so it waits until one is needed.
    asio::ssl::context& Tls()
    {
        if (!tls) {
            tls.emplace(asio::ssl::context::tls_client);
            tls->set_default_verify_paths();
            tls->set_verify_mode(asio::ssl::verify_peer);
            SSL_CTX_set_min_proto_version(tls->native_handle(), TLS1_2_VERSION);
        }
        return *tls;
    }

    asio::io_context context{1};

private:
    std::optional<asio::ssl::context> tls;
    asio::executor_work_guard<asio::io_context::executor_type> keepRunning{context.get_executor()};
    // Declared last, so that the context and its work guard exist before the thread enters run.
    std::thread thread{[this] {
        const SignalStack forCrashes;
        context.run();
    }};
};

/// A connection in the making. It knows how far it has come, and so what a failure would mean.
struct Call {
    Loop& loop;
    std::shared_ptr<Line> line;
    Address address;
    // What an exception thrown now would be reported as; each stage sets it before it starts.
    NetFailure failure = NetFailure::BadAddress;

    awaitable<void> Dial(std::string text)
    {
        const std::optional<Address> parsed = Address::Parse(text);
        if (!parsed)
            throw std::invalid_argument("not a web address");
        address = *parsed;

        failure = NetFailure::Refused;
        tcp::resolver resolver(loop.context);
        const auto endpoints = co_await resolver.async_resolve(address.host, std::to_string(address.port),
                                                               tcp::resolver::numeric_service, use_awaitable);
        // Closing a socket that is not open yet does not stop the connect below, which opens it,
        // so a Cut during the lookup has to be noticed here. A finished line with waiting messages
        // still connects in order to deliver them.
        if (line->isEnding && line->outbox.empty())
            throw std::runtime_error("given up");
        co_await asio::async_connect(line->socket, endpoints, use_awaitable);
        line->socket.set_option(tcp::no_delay(true));
        failure = NetFailure::Broken;
    }

    awaitable<void> Secure(TlsStream& stream)
    {
        SSL_set_tlsext_host_name(stream.native_handle(), address.host.c_str());
        // The verify_peer mode checks only the certificate's chain. This ties the certificate to
        // the host that was asked for, and has to be in place before the handshake.
        stream.set_verify_callback(asio::ssl::host_name_verification(address.host));
        failure = NetFailure::Untrusted;
        co_await stream.async_handshake(TlsStream::client, use_awaitable);
        failure = NetFailure::Broken;
    }
};

http::request<http::string_body> ToMessage(HttpRequest request, const Address& address)
{
    http::request<http::string_body> message;
    message.method_string(request.method);
    message.target(address.target);
    message.set(http::field::host, address.authority);
    for (const auto& [name, value] : request.headers) {
        // Values such as tokens come from outside, and a line break would begin a header of their own.
        if ((name + value).find_first_of("\r\n") != std::string::npos)
            throw std::invalid_argument("a header holds a line break");
        // Here insert adds and does not replace, so a name given twice travels twice.
        message.insert(name, value);
    }
    message.keep_alive(false);
    message.body() = std::move(request.body);
    // Derives the Content-Length from the body, so it has to follow the body's assignment.
    message.prepare_payload();
    return message;
}

template <class Stream>
awaitable<HttpReply> Ask(Stream& stream, const Address& address, HttpRequest request, const HttpListener& listener)
{
    // Read before the request is moved away.
    const size_t mostBytes = request.mostReplyBytes;
    auto message = ToMessage(std::move(request), address);
    co_await http::async_write(stream, message, use_awaitable);

    http::response_parser<http::string_body> parser;
    parser.body_limit(mostBytes);
    beast::flat_buffer buffer;
    buffer.reserve(ReadChunkBytes);
    std::string& body = parser.get().body();
    for (size_t told = 0; !parser.is_done();) {
        beast::error_code error;
        co_await http::async_read_some(stream, buffer, parser, asio::redirect_error(use_awaitable, error));
        // Returned rather than thrown, since RunExchange would report an exception as Broken.
        if (error == http::error::body_limit)
            co_return HttpReply::Failed(NetFailure::TooLarge, error.message());
        if (error)
            throw beast::system_error(error);
        // At least 4096 new bytes must have come since the last call: after a report at 5000 the
        // next comes at 9096 or more.
        if (body.size() >= told + BytesBetweenProgress)
            listener.onProgress(told = body.size());
    }
    co_return HttpReply{static_cast<int>(parser.get().result_int()), std::move(body)};
}

awaitable<void> RunExchange(Call call, HttpRequest request, HttpListener listener)
{
    try {
        co_await call.Dial(request.address);
        if (call.address.isSecure) {
            // Wraps the line's socket by reference, so Line::Cut closes the connection under the
            // TLS stream as well.
            TlsStream stream(call.line->socket, call.loop.Tls());
            co_await call.Secure(stream);
            listener.onReply(co_await Ask(stream, call.address, std::move(request), listener));
        } else {
            listener.onReply(co_await Ask(call.line->socket, call.address, std::move(request), listener));
        }
    } catch (const std::exception& error) {
        listener.onReply(HttpReply::Failed(call.failure, error.what()));
    }
}

template <class Stream>
awaitable<void> Talk(Call& call, std::shared_ptr<Stream> stream, const SocketListener& listener)
{
    co_await stream->async_handshake(call.address.authority, call.address.target, use_awaitable);
    listener.onOpen();
    // Converse returns the reason for the end, while a failed handshake throws and reaches
    // onClosed through RunSocket's catch.
    listener.onClosed(co_await Converse(call.line, stream, listener.onMessage));
}

awaitable<void> RunSocket(Call call, std::string address, SocketListener listener)
{
    try {
        co_await call.Dial(address);
        if (call.address.isSecure) {
            const auto stream = MakeWebSocket<TlsStream>(call.line->socket, call.loop.Tls());
            // The stream's own time-outs begin only with the handshake that follows.
            asio::steady_timer patience(call.loop.context, HandshakeTime);
            // The handler owns a share of the line, so the line is still there to be cut. A
            // cancelled wait means that the handshake was over before the time ran out.
            patience.async_wait([line = call.line](beast::error_code cancelled) {
                if (!cancelled)
                    line->Cut();
            });
            co_await call.Secure(stream->next_layer());
            patience.cancel();
            co_await Talk(call, stream, listener);
        } else {
            co_await Talk(call, MakeWebSocket<tcp::socket&>(call.line->socket), listener);
        }
    } catch (const std::exception& error) {
        listener.onClosed(error.what());
    }
}

/// The game's hold on a line.
class Handle : public Network::Exchange, public Network::Socket {
public:
    Handle(std::shared_ptr<Loop> loop, std::weak_ptr<Line> line, void (Line::*end)())
        : loop(std::move(loop)), line(std::move(line)), end(end)
    {}
    ~Handle() override { PostTo(loop->context, line, end); }

    void Send(std::string message) override
    {
        // Posted work runs in the order in which it came, so messages keep their order and the
        // destructor's end follows them.
        PostTo(loop->context, line, [message = std::move(message)](Line& open) { open.Queue(message); });
    }

private:
    // Keeps the loop's context and thread alive for the destructor's post, even if the network
    // itself is gone already.
    std::shared_ptr<Loop> loop;
    std::weak_ptr<Line> line;
    void (Line::*end)();
};

class RealNetwork : public Network {
public:
    std::unique_ptr<Exchange> Send(HttpRequest request, HttpListener listener) override
    {
        const Call call = NewCall();
        asio::co_spawn(loop->context, RunExchange(call, std::move(request), std::move(listener)), asio::detached);
        return std::make_unique<Handle>(loop, call.line, &Line::Cut);
    }

    std::unique_ptr<Socket> Connect(std::string address, SocketListener listener) override
    {
        const Call call = NewCall();
        asio::co_spawn(loop->context, RunSocket(call, std::move(address), std::move(listener)), asio::detached);
        return std::make_unique<Handle>(loop, call.line, &Line::Finish);
    }

private:
    Call NewCall()
    {
        // Simultaneous first calls start one Loop only, and none goes on before it exists.
        std::call_once(started, [this] { loop = std::make_shared<Loop>(); });
        return {*loop, std::make_shared<Line>(tcp::socket(loop->context), MostUnsentBytes)};
    }

    std::once_flag started;
    std::shared_ptr<Loop> loop;
};

} // namespace

std::shared_ptr<Network> MakeRealNetwork()
{
    return std::make_shared<RealNetwork>();
}

} // namespace engine
