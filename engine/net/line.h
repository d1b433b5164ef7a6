#pragma once

// What both ends of a real connection share. It costs seconds to compile: for the two sources that open sockets only.

#include <utility>

#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/redirect_error.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/http.hpp>
#include <boost/beast/websocket.hpp>

#include <deque>

namespace engine::sockets {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;
namespace websocket = beast::websocket;
using asio::awaitable;
using asio::use_awaitable;
using asio::ip::tcp;

constexpr size_t MostMessageBytes = 1 << 20;
/// A write costs far more than its bytes, so after one of appended bytes the next ones are gathered for a while.
constexpr std::chrono::milliseconds GatheringTime(12);
constexpr std::chrono::seconds HandshakeTime(15);
constexpr std::chrono::seconds LongestSilence(30); ///< A ping goes out after half of it.

/// A TCP connection and the messages that wait to be sent over it. Only its event loop's thread may touch it.
struct Line {
    Line(tcp::socket socket, size_t mostUnsentBytes) : socket(std::move(socket)), mostUnsentBytes(mostUnsentBytes) {}

    void Queue(std::string message)
    {
        if (isEnding)
            return;
        unsentBytes += message.size();
        if (unsentBytes > mostUnsentBytes)
            return Cut();
        outbox.push_back(std::move(message));
        isLastOpen = false;
        news.cancel();
    }

    /// Joins the bytes to those that were appended before, unless these are on their way.
    void Append(std::string bytes)
    {
        if (isLastOpen && unsentBytes + bytes.size() <= mostUnsentBytes) {
            unsentBytes += bytes.size();
            outbox.back() += bytes;
        } else {
            Queue(std::move(bytes));
            isLastOpen = !isEnding;
        }
    }

    /// Says goodbye after the messages that wait.
    void Finish()
    {
        isEnding = true;
        isLastOpen = false;
        news.cancel();
    }

    void Cut()
    {
        Finish();
        beast::close_socket(socket);
    }

    tcp::socket socket;
    size_t mostUnsentBytes; ///< A peer that lets more pile up is dropped.
    std::deque<std::string> outbox;
    size_t unsentBytes = 0;
    bool isLastOpen = false; ///< More may be appended to the last message of the outbox.
    bool isEnding = false;
    asio::steady_timer news{socket.get_executor(), asio::steady_timer::time_point::max()};
};

/// Lets any thread have something done to a line, if it is still there.
inline void PostTo(asio::io_context& loop, std::weak_ptr<Line> line, std::function<void(Line&)> work)
{
    asio::post(loop, [line = std::move(line), work = std::move(work)] {
        if (const auto living = line.lock())
            work(*living);
    });
}

template <class Stream>
std::shared_ptr<websocket::stream<Stream>> MakeWebSocket(auto&... parts)
{
    auto stream = std::make_shared<websocket::stream<Stream>>(parts...);
    stream->set_option(websocket::stream_base::timeout{HandshakeTime, LongestSilence, true});
    stream->read_message_max(MostMessageBytes);
    stream->binary(true);
    return stream;
}

/// A failure ends it in silence: the reading side meets the same one and tells of it.
template <class Stream>
awaitable<void> WriteOutbox(std::shared_ptr<Line> line, std::shared_ptr<Stream> stream)
{
    asio::steady_timer gathering(line->socket.get_executor());
    while (!line->outbox.empty() || !line->isEnding) {
        if (line->outbox.empty()) {
            beast::error_code woken;
            co_await line->news.async_wait(asio::redirect_error(use_awaitable, woken));
        } else {
            const bool wasOpen = line->outbox.size() == 1 && std::exchange(line->isLastOpen, false);
            gathering.expires_after(GatheringTime);
            co_await stream->async_write(asio::buffer(line->outbox.front()), use_awaitable);
            line->unsentBytes -= line->outbox.front().size();
            line->outbox.pop_front();
            if (wasOpen)
                co_await gathering.async_wait(use_awaitable);
        }
    }
    co_await stream->async_close(websocket::close_code::normal, use_awaitable);
}

/// Carries the messages of an open WebSocket both ways, and gives the reason for its end.
template <class Stream>
awaitable<std::string> Converse(std::shared_ptr<Line> line, std::shared_ptr<Stream> stream,
                                std::function<void(std::string)> onMessage)
{
    asio::co_spawn(line->socket.get_executor(), WriteOutbox(line, stream), asio::detached);
    beast::flat_buffer buffer;
    while (true) {
        beast::error_code error;
        co_await stream->async_read(buffer, asio::redirect_error(use_awaitable, error));
        if (error) {
            line->Cut();
            co_return error.message();
        }
        onMessage(beast::buffers_to_string(buffer.data()));
        buffer.clear();
    }
}

} // namespace engine::sockets
