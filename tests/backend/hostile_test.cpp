#include "engine/store/files.h"
#include "tests/backend/hostile_bytes.h"

#include <gtest/gtest.h>

namespace {

// The fuzzer starts from these too, and what it finds belongs among them.
TEST(HostileBytes, GetAnAnswerAndDoNoHarm)
{
    for (const auto& file : std::filesystem::directory_iterator("tests/backend/hostile"))
        EXPECT_NO_THROW(TryHostileBytes(engine::ReadFile(file).value())) << file;
}

} // namespace
