#pragma once

#include "game/hud/arrival.h"

/// While one lives, neither the notices nor the attendance board greet a player who arrives.
struct NoBoards {
    game::OnArrival notices{game::ArrivalStep::NoticeBoard, nullptr};
    game::OnArrival attendance{game::ArrivalStep::Attendance, nullptr};
};
