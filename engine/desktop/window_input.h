#pragma once

#include "engine/app/input.h"

union SDL_Event;

namespace engine {

class Screen;

/// Turns what the window reports of mouse, fingers and keys into the engine's events.
class WindowInput {
public:
    /// All that has happened since the last call. SDL reports the key that ends a Korean syllable before the syllable;
    /// here that key, and all that follows it, comes after.
    std::vector<SDL_Event> Poll();
    /// None if it means nothing to the game.
    std::optional<InputEvent> Translate(const SDL_Event& event, const Screen& screen);

private:
    /// The mouse is pointer 0. Fingers count from 1, each taking the lowest number that is free.
    int PointerOf(int64_t finger, bool lifted);

    std::vector<std::optional<int64_t>> fingers;
    bool isComposing = false;
};

} // namespace engine
