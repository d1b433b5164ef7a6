#pragma once

#include "driver/driver.h"

#include <gmock/gmock.h>

/// A test that plays through the driver and may look inside the World in between.
struct DrivenTest : testing::Test, driver::Driver {
    explicit DrivenTest(Boot boot) : Driver(std::move(boot)) {}

    /// The answer to the last of the commands. One that cannot be done ends the test.
    std::string Play(std::initializer_list<std::string_view> commands)
    {
        std::string answer;
        for (const std::string_view command : commands)
            answer = Do(command);
        return answer;
    }
};
