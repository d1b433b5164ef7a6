#pragma once

#include "engine/draw/frame.h"

struct SDL_Window;

namespace engine {

/// Brings frames into a window, which must outlive it.
class Display {
public:
    virtual ~Display() = default;

    /// The frame is stretched over `inWindow`, and the rest is black. Does nothing if nothing visible has changed.
    /// False if it looks like the one before.
    bool Show(Frame frame, const PixelRect& inWindow);
    /// The window has lost its pixels: the next frame is drawn whole.
    void Forget() { shown = {}; }

private:
    /// Only the frame's pixels in `change` differ from those last presented.
    virtual void Present(const Frame& frame, const PixelRect& change, const PixelRect& inWindow) = 0;

    Frame shown;
};

/// Draws with the processor, straight into the window's pixels.
std::unique_ptr<Display> OpenSoftwareDisplay(SDL_Window& window);

/// False if there is surely none; finding that out through OpenGL would take longer than the rest of the start.
bool MayHaveGraphicsCard();
/// None without a real graphics card: OpenGL in software is many times slower than our own drawing.
/// Naming a renderer in the environment variable SDL_RENDER_DRIVER gets that one all the same.
std::unique_ptr<Display> OpenCardDisplay(SDL_Window& window);

} // namespace engine
