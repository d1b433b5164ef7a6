#include "tests/backend/hostile_bytes.h"
#include "tests/game/hostile_server.h"
#include "tests/rooms/hostile_rooms.h"

extern "C" int LLVMFuzzerTestOneInput(const char* data, size_t size)
{
    engine::SetLowestLogLevel(engine::LogLevel::Error);
    const engine::ErrorTrap trap([](const std::string& line) {
        fmt::print(stderr, "logged error: {}\n", line);
        std::abort();
    });

    // Never freed: a World cannot end among the program's statics.
    static HostileServer& server = *new HostileServer;
    static HostileRooms& rooms = *new HostileRooms;
    if (const std::string_view bytes(data, size); !rooms.Try(bytes) && !server.TryReply(bytes))
        TryHostileBytes(bytes);
    return 0;
}
