/*
 * Shows ten points for each second since the scene was loaded, and lets keys restart the scene or
 * step through a list of them. `WinCondition` shows the panel and disables the score.
 */
#include "game/core/trial_scenes.h"

#include "engine/app/input.h"
#include "engine/app/world.h"
#include "engine/scene/scene.h"
#include "engine/scene/template.h"
#include "engine/widget/label.h"

namespace game {
namespace {

constexpr double ScorePerSecond = 10;

} // namespace

COMPONENT(Score);
COMPONENT(Continue);

void Score::Tick()
{
    // The conversion to int drops the fraction: 2.57 seconds give 25 points.
    const int points = Service<Scene>().SecondsSinceLoad() * ScorePerSecond;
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
    // A scene that is not listed gives `scenes.size() + 1` and the last one `scenes.size()`; both
    // lead back to the first.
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

} // namespace game
