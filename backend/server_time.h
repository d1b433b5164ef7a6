#pragma once

#include "backend/backend.h"
#include "game/core/dates.h"

namespace backend {

/// The services' local time. Their days, weeks and months turn by it.
using ServerTime = DateTime;

/// "2026-01-02 23:59:50", also with a "T" between date and time.
std::optional<ServerTime> ParseTime(std::string text);

enum class Period { Day, Week, Month, Ever };

/// The first date of the period in which `time` lies; weeks begin on Monday. Like times, these sort as texts.
std::string StartOf(Period period, ServerTime time);

} // namespace backend
