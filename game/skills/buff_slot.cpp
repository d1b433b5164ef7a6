/*
 * Counts a buff down on its icon and tells of it in a tooltip. `SetData` fixes the moment of the
 * end, and gauge, number, flashing and tooltip are all worked out from what is left until then. It
 * must come before the other calls, and the table row must outlive the icon, which keeps only a
 * pointer to it.
 */
#include "game/skills/buff_slot.h"

#include "engine/scene/template.h"
#include "engine/widget/tooltip.h"
#include "game/core/audio_manager.h"
#include "game/skills/buffs.h"

namespace game {
namespace {

constexpr double FlashingSeconds = 2;
constexpr double FadeSeconds = 0.1; ///< Out, and as long in again.
constexpr double FlashPeriod = 0.4;
constexpr double ToolTipSeconds = 2;

// Each period fades out for 0.1 seconds and in for 0.1; for the rest the value exceeds 1 and is
// clamped to full. With 1.95 seconds left, `since` is 0.05 and the opacity 0.5.
float FlashOpacity(double secondsLeft)
{
    const double since = std::max(FlashingSeconds - secondsLeft, 0.0);
    return ClampShare(std::abs(std::fmod(since, FlashPeriod) / FadeSeconds - 1));
}

} // namespace

COMPONENT(BuffSlotBase);
COMPONENT(BuffSlotToolTip);

void BuffSlotBase::SetData(const TableData::BuffInfo& row)
{
    buff = &row;
    endsAt = Time().Seconds() + row.duration;
    Owner().SetActive(true);
    icon->SetSprite({"AtlasIcon", row.imagePath});
    spent.SetActive(row.duration > 0);
    if (row.duration > 0)
        countdown.Restart(BuffSlotCoolTime());
}

std::optional<double> BuffSlotBase::SecondsLeft() const
{
    return buff->duration > 0 ? std::optional(std::max(endsAt - Time().Seconds(), 0.0)) : std::nullopt;
}

Routine BuffSlotBase::BuffSlotCoolTime()
{
    for (int shownSeconds = 0; SecondsLeft() > 0; co_await NextFrame()) {
        const double left = *SecondsLeft();
        spent->SetValue(1 - left / buff->duration);
        icon.Owner().opacity = FlashOpacity(left);
        // Rounded up, so 2.3 seconds left read as 3, and the text is set only when that number
        // changes.
        if (const int seconds = static_cast<int>(std::ceil(left)); std::exchange(shownSeconds, seconds) != seconds)
            timer->SetText(Raw(std::to_string(seconds)));
    }
    Owner().SetActive(false);
}

void BuffSlotToolTip::ShowToolTip(BuffSlotBase& slot)
{
    PlaySound(Sfx::Click);
    // Otherwise the call left over from the icon shown before would cut this one short.
    CancelCalls("HideToolTip");
    if (Owner().IsActiveSelf() && shown.Get() == &slot)
        return HideToolTip();

    shown = slot;
    Owner().SetActive(true);
    buffImage->SetSprite({"AtlasIcon", slot.Buff().imagePath});
    titleTxt->SetText(Tr(slot.Buff().name));
    descTxt->SetText(DescriptionOf(slot.Buff()));
    ShowTime();
    PlaceBeside(*Owner().Get<Rect>(), slot.Owner().Get<Rect>()->OnScreen(), Side::Below);
    CallLater("HideToolTip", ToolTipSeconds, [this] { HideToolTip(); });
}

void BuffSlotToolTip::ShowTime()
{
    // An icon that has run out or been hidden takes its tooltip with it.
    if (!shown || !shown->IsActive())
        return HideToolTip();
    const std::optional<double> left = shown->SecondsLeft();
    durationTxt->SetText(left ? Tr("남은 시간:  {0}초", std::nearbyint(*left * 10) / 10) : Tr("남은 시간:  지속"));
}

} // namespace game
