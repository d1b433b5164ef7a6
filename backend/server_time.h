#pragma once

#include <chrono>
#include <optional>
#include <string>

namespace backend {

/// The services' local time. Their days, weeks and months turn by it.
using ServerTime = std::chrono::local_seconds;

/// "2026-01-02 23:59:50"
std::string FormatTime(ServerTime time);
/// Also takes a "T" between date and time.
std::optional<ServerTime> ParseTime(const std::string& text);

} // namespace backend
