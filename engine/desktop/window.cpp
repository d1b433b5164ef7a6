#include "engine/desktop/window.h"

#include "engine/app/cursor.h"
#include "engine/base/log.h"
#include "engine/desktop/desktop.h"
#include "engine/draw/display.h"
#include "engine/draw/pictures.h"
#include "engine/draw/screen.h"
#include "engine/draw/sdl.h"
#include "engine/record/json.h"
#include "engine/store/files.h"

#include <csignal>

namespace engine {
namespace {

constexpr int LeastWidth = 480;
constexpr int LeastHeight = 270;
/// Of its width and height, unless the player has left a window there that fits. Half of the rest has to hold the title
/// bar, whose height is not told.
constexpr double MostOfDesktop = 0.875;

/// Finding no display, SDL settles for a driver that shows nothing.
bool ShowsNothing()
{
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    return driver == "offscreen" || driver == "dummy";
}

void StartVideo()
{
    SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");

    // For Korean, ibus takes every key, and hands back spaces, digits and Enter in a way that SDL doesn't hear. Asked
    // for fcitx, SDL leaves ibus alone, and the fields make the syllables themselves.
    if (LocaleLanguage().value_or("").starts_with("ko_"))
        SDL_setenv("SDL_IM_MODULE", "fcitx", /*overwrite=*/false);

    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0 || (ShowsNothing() && !SDL_GetHint(SDL_HINT_VIDEODRIVER)))
        throw std::runtime_error("There is no display to open a window on. Start the game from a desktop, or under "
                                 "xvfb-run; build/drive plays it without any window.");
    SDL_StopTextInput();

    // SDL takes SIGTERM for a wish to quit. So is closing the terminal that the game was started from.
    if (std::signal(SIGHUP, [](int) { std::raise(SIGTERM); }) == SIG_IGN)
        std::signal(SIGHUP, SIG_IGN);
}

/// Without the desktop's panels.
SDL_Rect UsableDesktop()
{
    SDL_Rect desktop{};
    SDL_GetDisplayUsableBounds(0, &desktop);
    return desktop;
}

bool AsksForFullScreen(const SDL_Event& event)
{
    if (event.type != SDL_KEYDOWN || event.key.repeat)
        return false;
    const SDL_Keysym& key = event.key.keysym;
    return key.sym == SDLK_F11 || (key.sym == SDLK_RETURN && (key.mod & KMOD_ALT));
}

} // namespace

void ShowLastWords(const std::string& title, const std::string& words)
{
    const bool hasDisplay = SDL_InitSubSystem(SDL_INIT_VIDEO) == 0 && !ShowsNothing();
    // With the video off again, the box can also be ended by a signal.
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    if (hasDisplay)
        SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, title.c_str(), words.c_str(), nullptr);
}

Window::Window(const std::string& title, std::filesystem::path memoryFile) : memoryFile(std::move(memoryFile))
{
    StartVideo();
    Recall();
    if (MayHaveGraphicsCard()) {
        Open(title);
        display = OpenCardDisplay(*window);
    }
    if (!display) {
        // A new window, as one that OpenGL has touched is of no use for anything else.
        Open(title);
        display = OpenSoftwareDisplay(*window);
    }
    SDL_ShowWindow(window.get());
}

Window::~Window()
{
    Remember();
    display.reset();
    window.reset();
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void Window::Recall()
{
    const std::optional<std::string> text = ReadFile(memoryFile);
    if (text)
        LogFailureOf([&] { memory = FromJson<Memory>(*text, memoryFile.string(), UnknownKeys::Skip); },
                     [] { return "the window's last shape"; });
    const SDL_Rect desktop = UsableDesktop();
    const auto fit = [&](int size, int room, int least) {
        const bool wasLeftHere = text && size < room;
        return std::max(wasLeftHere ? size : std::min(size, static_cast<int>(room * MostOfDesktop)), least);
    };
    memory.width = fit(memory.width, desktop.w, LeastWidth);
    memory.height = fit(memory.height, desktop.h, LeastHeight);
}

void Window::Remember()
{
    std::ignore = WriteFileAtomically(memoryFile, ToJson(memory, 2));
}

void Window::Open(const std::string& title)
{
    const Uint32 flags = SDL_WINDOW_HIDDEN | SDL_WINDOW_RESIZABLE | (memory.maximized ? SDL_WINDOW_MAXIMIZED : 0) |
                         (memory.fullScreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
    const SDL_Rect desktop = UsableDesktop();
    window = sdl::Owned<SDL_Window>(SDL_CreateWindow(title.c_str(), desktop.x + (desktop.w - memory.width) / 2,
                                                     desktop.y + (desktop.h - memory.height) / 2, memory.width,
                                                     memory.height, flags));
    if (!window)
        throw std::runtime_error(fmt::format("The window cannot be opened: {}", SDL_GetError()));
    SDL_SetWindowMinimumSize(window.get(), LeastWidth, LeastHeight);
}

void Window::SetIcon(std::string_view atlas, std::string_view sprite)
{
    if (const SpritePtr icon = FindSprite({std::string(atlas), std::string(sprite)})) {
        const BitmapPtr& pixels = Service<Pictures>().OfSprite(*icon, 1);
        SDL_SetWindowIcon(window.get(), sdl::SurfaceOf(*pixels, SDL_PIXELFORMAT_ARGB8888).get());
    }
}

void Window::TellShape(World& world) const
{
    Screen& screen = world.Get<Screen>();
    SDL_GetWindowSize(window.get(), &screen.windowWidth, &screen.windowHeight);
    if (float dpi = 0; SDL_GetDisplayDPI(SDL_GetWindowDisplayIndex(window.get()), nullptr, nullptr, &dpi) == 0)
        screen.dpi = dpi;
}

bool Window::TellEvents(World& world)
{
    bool hasInput = false;
    for (const SDL_Event& event : input.Poll()) {
        if (event.type == SDL_QUIT)
            world.RequestClose();
        else if (event.type == SDL_WINDOWEVENT)
            Notice(event.window, world);
        else if (AsksForFullScreen(event))
            ToggleFullScreen();
        else if (const auto meant = input.Translate(event, world.Get<Screen>())) {
            world.Get<Input>().Push(*meant);
            hasInput = true;
        }
    }

    const bool outOfSight = Has(SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN);
    world.SetPaused(outOfSight);
    if (outOfSight)
        SDL_EnableScreenSaver();
    else
        SDL_DisableScreenSaver();
    OfferTyping(world);
    if (const bool locked = world.Get<Cursor>().locked; locked != SDL_GetRelativeMouseMode())
        SDL_SetRelativeMouseMode(locked ? SDL_TRUE : SDL_FALSE);
    return hasInput;
}

void Window::Notice(const SDL_WindowEvent& event, World& world)
{
    switch (event.event) {
    case SDL_WINDOWEVENT_FOCUS_GAINED:
    case SDL_WINDOWEVENT_FOCUS_LOST: world.SetFocused(event.event == SDL_WINDOWEVENT_FOCUS_GAINED); break;
    case SDL_WINDOWEVENT_SIZE_CHANGED:
        TellShape(world);
        memory.fullScreen = Has(SDL_WINDOW_FULLSCREEN);
        if (!memory.fullScreen)
            memory.maximized = Has(SDL_WINDOW_MAXIMIZED);
        if (!memory.fullScreen && !memory.maximized)
            SDL_GetWindowSize(window.get(), &memory.width, &memory.height);
        [[fallthrough]];
    case SDL_WINDOWEVENT_EXPOSED: display->Forget(); break;
    }
}

void Window::ToggleFullScreen()
{
    SDL_SetWindowFullscreen(window.get(), Has(SDL_WINDOW_FULLSCREEN) ? 0 : SDL_WINDOW_FULLSCREEN_DESKTOP);
    memory.fullScreen = Has(SDL_WINDOW_FULLSCREEN);
    Remember();
}

void Window::OfferTyping(World& world)
{
    const std::optional<Box> wanted = world.Get<Input>().typingArea;
    if (std::exchange(typingArea, wanted) == wanted)
        return;
    if (!wanted)
        return SDL_StopTextInput();

    const Box box = world.Get<Screen>().CanvasToWindow() * *wanted;
    const SDL_Rect rect{int(box.min.x), int(box.min.y), int(box.Size().x), int(box.Size().y)};
    if (!SDL_IsTextInputActive())
        SDL_StartTextInput();
    SDL_SetTextInputRect(&rect);
}

void Window::WaitForEvent(std::chrono::milliseconds longest)
{
    SDL_WaitEventTimeout(nullptr, static_cast<int>(longest.count()));
}

bool Window::Show(World& world)
{
    const Screen& screen = world.Get<Screen>();
    world.Get<Pictures>().decodesInBackground = true;
    return display->Show(screen.Compose(), screen.InWindow());
}

bool Window::Has(uint32_t flags) const
{
    return (SDL_GetWindowFlags(window.get()) & flags) != 0;
}

} // namespace engine
