/*
 * Keeps a count between 0 and `most`. Button presses pass through Choose, which checks isUsable
 * and clicks; Reset goes straight to Set, which clamps, draws and reports.
 */
#include "game/ui/count_selector.h"

#include "engine/scene/template.h"
#include "game/core/audio_manager.h"

namespace game {
namespace {

constexpr double JumpRestSeconds = 0.5;

} // namespace

COMPONENT(CountSelector);

void CountSelector::OnCreated()
{
    // Without wrapping, minus at 0 asks for -1, which Set clamps back to 0.
    hold.Attach(*minus, HoldFromFirstTick, [this] { Choose(count == 0 && wrapsAround ? most : count - 1); });
    // Widened before adding, so the largest int cannot overflow.
    hold.Attach(*plus, HoldFromFirstTick, [this] { Choose(int64_t{count} + 1); });
    min->OnBusyClick(*this, JumpRestSeconds, [this] { Choose(0); });
    max->OnBusyClick(*this, JumpRestSeconds, [this] { Choose(most); });
}

void CountSelector::Reset(int newCount, int newMost)
{
    most = std::max(newMost, 0);
    Set(newCount);
}

void CountSelector::Choose(int64_t wanted)
{
    if (!isUsable)
        return;
    PlaySound(Sfx::Click);
    Set(wanted);
}

void CountSelector::Set(int64_t wanted)
{
    count = static_cast<int>(std::clamp<int64_t>(wanted, 0, most));
    countTxt->SetText(Raw(std::to_string(count)));
    onChanged(count);
}

} // namespace game
