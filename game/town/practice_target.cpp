#include "engine/scene/template.h"
#include "game/battle/hitable_object.h"

namespace game {
namespace {

constexpr double FlinchSeconds = 0.35;

/// Beside the town's `HitableObject`: the straw figure rocks under the player's hits.
class PracticeTarget : public Component {
    void OnCreated() override
    {
        Owner().Get<HitableObject>()->onDamaged.Listen(
            *this, [this](std::string_view, const Hit&) { flinching.StartUnlessRunning(Flinch()); });
    }

    Routine Flinch()
    {
        Skeleton& figure = *Owner().Find<Skeleton>();
        figure.Play("hit");
        co_await Seconds(FlinchSeconds);
        figure.Play("idle", Repeat::Loop);
    }

    RoutineGroup flinching{this};
};

} // namespace

COMPONENT(PracticeTarget);

} // namespace game
