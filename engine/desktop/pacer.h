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
    /// Of a covered window some desktops take only a picture a second. In a longer wait, the program was stopped.
    static constexpr Ticks LongestWait = TicksPerSecond;

    Ticks NextDue() const { return due; }

    /// The desktop has kept the last picture waiting for so long. What fell due meanwhile comes on top of those four.
    void NoteWait(Ticks wait) { lastWait = std::clamp<Ticks>(wait, 0, LongestWait); }

    /// For each frame that is due, the real time it stands for. A paused World takes one step, however long it was.
    /// New input forfeits what a wait has left, or a click that is under way would count as held for as long.
    std::vector<Ticks> TakeDue(Ticks now, bool paused, bool hasInput)
    {
        const Ticks excused = std::exchange(lastWait, 0);
        due = paused ? now : std::max(due, now - (MostFramesAPicture - 1) * FrameTicks - (hasInput ? 0 : excused));
        std::vector<Ticks> frames;
        for (; due <= now; due += FrameTicks)
            frames.push_back(due - std::exchange(lastStep, due));
        return frames;
    }

private:
    Ticks due = 0;
    Ticks lastStep = 0;
    Ticks lastWait = 0;
};

} // namespace engine
