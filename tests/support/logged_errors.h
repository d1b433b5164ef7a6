#pragma once

#include "engine/base/log.h"

#include <string>
#include <vector>

/// A logged error fails the running test, unless one of these lives and collects it.
struct LoggedErrors {
    std::vector<std::string> lines;
    engine::ErrorTrap trap{[this](const std::string& line) { lines.push_back(line); }};
};
