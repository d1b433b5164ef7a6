#pragma once

#include "engine/app/clock.h"

#include <algorithm>
#include <utility>
#include <vector>

namespace engine {

/// Says by the clock how many frames to step before the next picture. Times count from the World's start.
class Pacer {
public:
    /// A machine that needs more than this to catch up plays slower instead.
    static constexpr int MostFramesAPicture = 4;

    Ticks NextDue() const { return due; }

    /// For each frame that is due, the real time it stands for. A paused World takes one step, however long it was.
    std::vector<Ticks> TakeDue(Ticks now, bool paused)
    {
        due = paused ? now : std::max(due, now - (MostFramesAPicture - 1) * FrameTicks);
        std::vector<Ticks> frames;
        for (; due <= now; due += FrameTicks)
            frames.push_back(due - std::exchange(lastStep, due));
        return frames;
    }

private:
    Ticks due = 0;
    Ticks lastStep = 0;
};

} // namespace engine
