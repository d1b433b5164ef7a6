#pragma once

#include "engine/app/clock.h"
#include "engine/app/event.h"
#include "engine/app/inbox.h"
#include "engine/app/platform.h"

#include <array>

namespace engine {

class Random;
class Scene;
class Scheduler;

/// The places in a frame at which a service can do its work, in the order they come.
enum class Phase {
    Input,     ///< The frame's input has just been collected.
    Movement,  ///< In each physics step, after its hooks and routines.
    Agents,    ///< After `Tick`, the frame's routines, the delayed calls and the tweens.
    Animation, ///< Skeletons and particles; `LateTick` follows.
    Layout,
    Cameras,
    Sound, ///< The last of the frame.
};

enum class Ending { Quit, Restart };

/// One run of the game: it owns everything that has state. A restart is a new World; two players are two Worlds.
class World {
public:
    /// The new World is the current one.
    explicit World(Platform platform);
    World(const World&) = delete;
    ~World();

    /// The World being stepped on this thread, or else the one that was last stepped, made or chosen.
    static World& Current() { return *current; }
    static bool Exists() { return current != nullptr; }
    void MakeCurrent() { current = this; }

    /// Runs one frame. While paused, only deliveries and real-time routines run.
    void Step(Ticks realTimePassed = FrameTicks);

    /// This World's one `T`, made when it is first asked for. Services are freed in reverse order, after all objects.
    template <class T>
    T& Get()
    {
        static const size_t index = NewServiceIndex();
        if (index >= services.size() || !services[index])
            Keep(index, std::make_shared<T>());
        return *static_cast<T*>(services[index]);
    }

    /// For services, which live as long as the World: `work` runs at that place of every frame from now on.
    void RunAt(Phase phase, std::function<void()> work);

    void SetPaused(bool paused);
    void SetFocused(bool focused);
    bool IsPaused() const { return paused; }
    bool IsFocused() const { return focused; }

    /// The window's close button: quits, unless the game has set `onCloseRequest` to save first.
    void RequestClose();
    /// Tells every component `OnQuit`, once. Whoever steps the World stops after this frame.
    void End(Ending how);
    std::optional<Ending> HowItEnded() const { return ending; }
    /// True while its objects are being destroyed for good; nothing new should be made then.
    bool IsTearingDown() const { return tearingDown; }

    UtcTime UtcNow() const;

    Platform platform;
    Clock clock;
    const std::shared_ptr<Inbox> inbox = std::make_shared<Inbox>();
    std::function<void()> onCloseRequest;
    Event<bool> onPaused; ///< For services; components have a hook.

private:
    static size_t NewServiceIndex();
    void Keep(size_t index, std::shared_ptr<void> service);
    void Run(Phase phase);
    void Deliver();
    void StepPhysics();

    static inline thread_local World* current = nullptr;

    std::vector<void*> services;
    std::vector<std::shared_ptr<void>> servicesByAge;
    std::array<std::vector<std::function<void()>>, static_cast<size_t>(Phase::Sound) + 1> work;
    Scheduler* scheduler;
    Scene* scene;
    std::optional<Ending> ending;
    bool paused = false;
    bool focused = true;
    bool tearingDown = false;
};

/// The current World's one `T`.
template <class T>
T& Service()
{
    return World::Current().Get<T>();
}

inline Clock& Time()
{
    return World::Current().clock;
}

/// The engine's own stream, for places and looks; the game's rules roll with theirs.
Random& EngineRandom();

} // namespace engine
