#pragma once

#include "engine/app/world.h"
#include "engine/desktop/window_input.h"

struct SDL_Window;
struct SDL_WindowEvent;

namespace engine {

class Display;

/// In a box of the system's own, until it is closed. Without a display nothing happens.
void ShowLastWords(const std::string& title, const std::string& words);

/// The desktop window. It outlasts restarts, and opens next time as the player has left it.
class Window {
public:
    /// Throws if there is no display.
    Window(const std::string& title, std::filesystem::path memoryFile);
    ~Window();

    /// From the sprite of this name in the program's own content.
    void SetIcon(std::string_view atlas, std::string_view sprite);
    void TellShape(World& world) const;
    /// Hands on all that has happened since the last call. True if the player has done something.
    bool TellEvents(World& world);
    void WaitForEvent(std::chrono::milliseconds longest);
    /// False if nothing has changed since the last picture.
    bool Show(World& world);

private:
    struct Memory {
        int width = 1600; ///< With `height`, its size when it is neither maximised nor full screen.
        int height = 900;
        bool maximized = false;
        bool fullScreen = false;
        FIELDS(width, height, maximized, fullScreen)
    };

    void Recall();
    void Remember();
    void Open(const std::string& title);
    void Notice(const SDL_WindowEvent& event, World& world);
    void ToggleFullScreen();
    void OfferTyping(World& world);
    bool Has(uint32_t flags) const;

    std::filesystem::path memoryFile;
    Memory memory;
    std::shared_ptr<SDL_Window> window;
    std::unique_ptr<Display> display;
    WindowInput input;
    std::optional<Box> typingArea;
};

} // namespace engine
