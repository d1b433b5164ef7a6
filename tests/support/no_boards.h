#pragma once

#include "game/hud/arrival.h"

/// While one lives, no notices greet a player who arrives.
struct NoBoards {
    game::OnArrival notices{game::ArrivalStep::NoticeBoard, nullptr};
};
