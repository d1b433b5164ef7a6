#include "engine/base/log.h"

#include <gtest/gtest.h>

int main(int argc, char** argv)
{
    testing::InitGoogleTest(&argc, argv);
    engine::SetLowestLogLevel(engine::LogLevel::Warning);
    const engine::ErrorTrap failOnErrors([](const std::string& line) { ADD_FAILURE() << "logged error: " << line; });
    return RUN_ALL_TESTS();
}
