#include "engine/base/log.h"

#include <gtest/gtest.h>

#include <filesystem>

int main(int argc, char** argv)
{
    std::filesystem::current_path(PROJECT_FOLDER); // Tests name its files from there, wherever they are started.
    testing::InitGoogleTest(&argc, argv);
    engine::SetLowestLogLevel(engine::LogLevel::Warning);
    const engine::ErrorTrap failOnErrors([](const std::string& line) { ADD_FAILURE() << "logged error: " << line; });
    return RUN_ALL_TESTS();
}
