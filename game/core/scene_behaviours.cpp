// Small behaviours for whoever draws scenes and maps: a template names them, and no code has to know. The game's own
// templates use none yet. content/README.md lists them.

#include "game/core/scene_behaviours.h"

#include "engine/app/cursor.h"
#include "engine/app/input.h"
#include "engine/app/random.h"
#include "engine/app/world.h"
#include "engine/scene/scene.h"
#include "engine/scene/template.h"
#include "engine/widget/label.h"

namespace game {

void Score::Tick()
{
    constexpr int PerSecond = 10;
    const int points = static_cast<int>(Service<Scene>().SecondsSinceLoad() * PerSecond);
    if (Label* label = Owner().Get<Label>())
        label->SetText(Raw(fmt::format("Score:{}", points)));
}

void Continue::WinCondition()
{
    panel.SetActive(true);
    score->Stop();
}

void Continue::Reset() const
{
    Service<Scene>().Load(Service<Scene>().LoadedName());
}

void Continue::Next() const
{
    const size_t next = std::ranges::find(scenes, Service<Scene>().LoadedName()) - scenes.begin() + 1;
    if (!scenes.empty())
        Service<Scene>().Load(scenes[next < scenes.size() ? next : 0]);
}

void Continue::Tick()
{
    if (Service<Input>().WentDown(Key::F2))
        Reset();
    else if (Service<Input>().WentDown(Key::Tab))
        Next();
}

namespace {

constexpr float MouseAxisPerCanvasUnit = 0.1f;

void MoveAlongOwnAxes(Object& object, Vec2 way)
{
    object.position += Affine::Of({}, object.rotation).Direction(way);
}

/// Bobs up and down.
class Whigle : public Component {
public:
    float magnitude = 1;
    float speed = 0.1f; ///< A physics step, as is `drift`.
    float drift = 0;    ///< To the right.
    FIELDS(magnitude, speed, drift)

private:
    void OnStarted() override { home = Owner().WorldPosition(); }

    void PhysicsTick() override
    {
        // Only on its way out: rounding can leave it a hair too far after the first step back.
        const Vec2 away = Owner().WorldPosition() - home;
        if (away.Length() > magnitude && Dot(away, Owner().WorldTransform().yAxis) * speed > 0)
            speed = -speed;
        MoveAlongOwnAxes(Owner(), {drift, speed});
    }

    Vec2 home;
};

/// Wobbles in width, height and tilt, each at its own pace.
class Womble : public Component {
public:
    float xrate = 0.02f; ///< The share of its swing that it goes in a frame.
    float yrate = 0.01f;
    float zrate = 0.5f;  ///< Degrees a frame.
    float amount = 0.2f; ///< The swing of its size, as a share of that.
    float angle = 20;
    FIELDS(xrate, yrate, zrate, amount, angle)

private:
    struct Swing {
        float* value;
        float rest;
        float reach;
        float step;
    };

    void OnStarted() override
    {
        Object& object = Owner();
        const Vec2 reach = object.scale * amount;
        swings = {{{&object.scale.x, object.scale.x, reach.x, reach.x * xrate},
                   {&object.scale.y, object.scale.y, reach.y, reach.y * yrate},
                   {&object.rotation, object.rotation, angle, zrate}}};
        for (const Swing& swing : swings)
            *swing.value += EngineRandom().Range(0.0f, swing.reach);
    }

    void Tick() override
    {
        for (auto& [value, rest, reach, step] : swings) {
            if (std::abs(*value - rest) > std::abs(reach))
                step = std::copysign(step, rest - *value);
            *value += step;
        }
    }

    std::array<Swing, 3> swings;
};

class SimpleProjectileMovement : public Component {
public:
    Vec2 direction{-1, 0}; ///< Ahead, as everything faces left.
    float speed = 2;
    FIELDS(direction, speed)

private:
    void Tick() override { MoveAlongOwnAxes(Owner(), direction.Normalized() * (speed * Time().Delta())); }
};

/// The mouse turns it about its upright axis, which narrows and then mirrors a flat thing.
class OrientView : public Component {
public:
    float mSpeed = 90;
    FIELDS(mSpeed)

private:
    void OnStarted() override { width = Owner().scale.x; }

    void Tick() override
    {
        for (const InputEvent& event : Service<Input>().Events()) {
            if (const auto* mouse = std::get_if<PointerEvent>(&event)) {
                const Vec2 moved = mouse->moved.value_or(mouse->position - last.value_or(mouse->position));
                degrees += moved.x * MouseAxisPerCanvasUnit * mSpeed * Time().Delta();
                last = mouse->position;
            }
        }
        Owner().scale.x = width * std::cos(Radians(degrees));
    }

    float width = 1;
    float degrees = 0;
    std::optional<Vec2> last;
};

/// A press locks the mouse, and the back key frees it.
class CursorLock : public Component {
    void Tick() override
    {
        const Input& input = Service<Input>();
        bool& locked = Service<Cursor>().locked;
        locked = (locked || !input.TouchesBegun().empty()) && !input.WentDown(Key::Back);
    }

    void OnDeactivated() override { Service<Cursor>().locked = false; }
};

class SelfDestruct : public Component {
public:
    float selfdestructIn = 4; ///< Seconds, or 0 for never.
    FIELDS(selfdestructIn)

private:
    void OnStarted() override
    {
        if (selfdestructIn != 0)
            CallLater("destroy", selfdestructIn, [this] { Owner().Destroy(); });
    }
};

class ChangeSceneCountdown : public Component {
public:
    float waitForSeconds = 5;
    std::string sceneToLoad = "New Scene";
    FIELDS(waitForSeconds, sceneToLoad)

private:
    void OnStarted() override
    {
        CallLater("change the scene", waitForSeconds, [this] { Service<Scene>().Load(sceneToLoad); });
    }
};

COMPONENT(Score);
COMPONENT(Continue);
COMPONENT(Whigle);
COMPONENT(Womble);
COMPONENT(SimpleProjectileMovement);
COMPONENT(OrientView);
COMPONENT(CursorLock);
COMPONENT(SelfDestruct);
COMPONENT(ChangeSceneCountdown);

} // namespace
} // namespace game
