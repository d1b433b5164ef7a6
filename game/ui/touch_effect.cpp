#include "game/ui/touch_effect.h"

#include "engine/app/input.h"
#include "engine/asset/assets.h"
#include "engine/draw/drawable.h"
#include "game/core/sleep_state.h"

namespace game {
namespace {

constexpr std::string_view Effect = "VFXTouch";
constexpr int CopiesInAdvance = 10;
constexpr double EffectSeconds = 2;
constexpr int OverAllWindows = 2000;

/// At the first start, the title takes touches before the effects have been downloaded.
bool IsEffectAtHand()
{
    return Service<Assets>().Has<Template>(Effect) && HasSprite({"AtlasEffect", "ring"});
}

/// Keys and text count like touches; a mouse that only moves does not.
bool HasPlayerActed()
{
    return std::ranges::any_of(Service<Input>().Events(), [](const InputEvent& event) {
        const auto* pointer = std::get_if<PointerEvent>(&event);
        return !pointer || pointer->kind == PointerEvent::Kind::Down;
    });
}

} // namespace

void MouseTouchEffect::OnCreated()
{
    Owner().Add<Canvas>().order = OverAllWindows;
}

Routine MouseTouchEffect::ClickUpdate()
{
    while (true) {
        co_await NextFrame();
        if (HasPlayerActed())
            RestartSleepCountdown();
        for (const Vec2 point : Service<Input>().TouchesBegun())
            StartEffect(point);
    }
}

void MouseTouchEffect::StartEffect(Vec2 point)
{
    Pool& pool = Owner().GetOrAdd<Pool>();
    if (!pool.Stocks(Effect) && IsEffectAtHand())
        if (const auto source = Load<Template>(Effect))
            pool.Stock(source, {.size = CopiesInAdvance});
    if (const Loan sparkle = pool.Spawn(Effect, point))
        CallLater("EffectEnd", EffectSeconds, [sparkle] { sparkle.GiveBack(); });
}

} // namespace game
