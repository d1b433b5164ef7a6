#include "game/chat/chat_wire.h"
#include "tests/backend/hostile_bytes.h"
#include "tests/game/hostile_server.h"
#include "tests/rooms/hostile_rooms.h"

#include <csignal>

namespace {

/// Tells the fuzzer to forget an input.
constexpr int NotForThisEnd = -1;
constexpr int InputsBetweenReports = 10'000;
constexpr int OneThoroughTryIn = 64;

/// Who gets to read an input, as its first line says.
std::string_view EndOf(std::string_view bytes)
{
    const std::string_view firstLine = bytes.substr(0, bytes.find('\n'));
    if (firstLine == "room peers")
        return "room-service";
    if (firstLine == "room service")
        return "room-client";
    if (firstLine == game::ChatPath)
        return "chat-service";
    if (firstLine == "<chat")
        return "chat-client";
    return firstLine.starts_with('<') ? "replies" : "requests";
}

bool Try(std::string_view end, std::string_view bytes)
{
    // By the bytes alone, so that a finding can be repeated.
    const bool isThorough = std::hash<std::string_view>()(bytes) % OneThoroughTryIn == 0;
    // Never freed: a World cannot end among the program's statics.
    if (end.starts_with("room")) {
        static HostileRooms& rooms = *new HostileRooms;
        return rooms.Try(bytes);
    }
    if (end == "replies" || end == "chat-client") {
        static HostileServer& server = *new HostileServer;
        return server.TryReply(bytes, isThorough);
    }
    TryHostileBytes(bytes, isThorough);
    return true;
}

} // namespace

/// FUZZ_END names the one end that is tried, and FUZZ_INPUTS how often; only inputs that have reached it count.
extern "C" int LLVMFuzzerTestOneInput(const char* data, size_t size)
{
    static const char* const wantedEnd = std::getenv("FUZZ_END");
    static const int64_t wantedInputs = std::getenv("FUZZ_INPUTS") ? std::atoll(std::getenv("FUZZ_INPUTS")) : 0;
    static int64_t inputs = 0;

    engine::SetLowestLogLevel(engine::LogLevel::Error);
    const engine::ErrorTrap trap([](const std::string& line) {
        fmt::print(stderr, "logged error: {}\n", line);
        std::abort();
    });
    const std::string_view bytes(data, size);
    const std::string_view end = EndOf(bytes);
    if ((wantedEnd && end != wantedEnd) || !Try(end, bytes))
        return NotForThisEnd;
    if (++inputs % InputsBetweenReports == 0 || inputs == wantedInputs)
        fmt::print(stderr, "tried {} inputs\n", inputs);
    // The fuzzer takes a plain exit for a crash, but ends in good order on this signal.
    if (inputs == wantedInputs)
        std::raise(SIGINT);
    return 0;
}
