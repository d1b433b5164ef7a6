/*
 * Replays a strip for each count, and hides it on any event that its clips raise, whatever the
 * event's name.
 */
#include "game/hud/event_boss_count.h"

#include "engine/scene/template.h"

namespace game {
namespace {

constexpr int HighestCount = 3;

} // namespace

COMPONENT(EventBossCount);

void EventBossCount::OnCreated()
{
    root->onEvent.Listen(*this, [this](std::string_view) { HideEventBossCount(); });
}

void EventBossCount::Show(int count, bool hasTitle)
{
    root.SetActive(true);
    title.SetActive(hasTitle);
    // 5 reads 3, 2 reads 2, and 0 or less reads START.
    digit->SetText(count > 0 ? Raw(std::to_string(std::min(count, HighestCount))) : Raw("START"));
    root->Play("count");
}

void EventBossCount::HideEventBossCount()
{
    root.SetActive(false);
}

} // namespace game
