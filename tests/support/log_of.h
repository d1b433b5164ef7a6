#pragma once

#include "engine/base/log.h"

#include <gtest/gtest.h>

/// All that is logged meanwhile, not only warnings.
inline std::string LogOf(const std::function<void()>& work)
{
    engine::SetLowestLogLevel(engine::LogLevel::Info);
    testing::internal::CaptureStderr();
    work();
    const std::string log = testing::internal::GetCapturedStderr();
    engine::SetLowestLogLevel(engine::LogLevel::Warning);
    return log;
}
