#include "tests/rooms/hostile_rooms.h"

#include "engine/store/files.h"

#include <gtest/gtest.h>

namespace {

// The fuzzer starts from these too, and what it finds belongs among them.
TEST(HostileRooms, DoNoHarm)
{
    HostileRooms rooms;
    for (const auto& file : std::filesystem::directory_iterator("tests/rooms/hostile"))
        EXPECT_TRUE(rooms.Try(engine::ReadFile(file).value())) << file;
}

} // namespace
