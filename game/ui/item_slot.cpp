/*
 * Answers a press on an item's slot with a window about that item. The slot keeps what `SetData`
 * gave it; its button searches outward through the parents for a tooltip and hands it the data,
 * its own object and the side. The tooltip fills itself, measures itself and moves to the slot.
 */
#include "game/ui/item_slot.h"

#include "engine/draw/screen.h"
#include "engine/scene/template.h"
#include "engine/widget/button.h"
#include "game/core/audio_manager.h"
#include "game/core/event_bus.h"

namespace game {

COMPONENT(SlotToolTip);
COMPONENT(SlotBase);

void SlotToolTip::OnCreated()
{
    Subscribe(*this, ToolTipBind::Hide, [this] { HideToolTip(); });
    Service<Pointers>().onTouch.Listen(*this, [this](const Pressable* touched) {
        if (touched && touched->Owner().Get<SlotBase>())
            SetActive(false); // Silently, as the slot is about to answer.
        else
            HideToolTip();
    });
}

void SlotToolTip::ShowToolTip(const GameData::ToolTip& toolTip, const Object& slot, Direction direction)
{
    tipName->SetText(Tr("이름 : {0}", toolTip.name));
    tipType->SetText(Tr("종류 : {0}", toolTip.type));
    tipGrade->SetText(Tr("등급 : {0}", toolTip.grade));
    tipCount->SetText(Tr("필요 갯수 : {0}", toolTip.count));
    SetActive(true);
    PlaySound(Sfx::Click);

    // Laid out before it is measured, as it has only just been filled and shown.
    Rect& rect = Owner().GetOrAdd<Rect>();
    rect.LayOutNow();
    const Box now = rect.OnScreen();
    const Vec2 half = now.Size() / 2;
    // This is the window's centre: one of 200 by 100 with `Left`, at a slot on (300, 400), gets
    // (400, 350), so its upper left corner is on the slot.
    const Vec2 wanted = slot.WorldPosition() + Vec2{direction == Direction::Left ? half.x : -half.x, -half.y};
    const Box inSight = Inside(Service<Screen>().SafeArea(), {half.x, half.y, half.x, half.y});
    rect.MoveTo(rect.Placed().at + rect.FromScreen(inSight.Nearest(wanted)) - rect.Bounds().Center());
}

void SlotToolTip::HideToolTip()
{
    // Touches elsewhere come here too, and must not click while nothing is shown.
    if (!IsActive())
        return;
    SetActive(false);
    PlaySound(Sfx::Click);
}

void SlotBase::OnCreated()
{
    Owner().GetOrAdd<Button>().onPress.Listen(*this, [this] { ShowToolTip(); });
}

void SlotBase::SetData(GameData::ToolTip newToolTip, SlotToolTip::Direction newDirection)
{
    toolTip = std::move(newToolTip);
    direction = newDirection;
}

void SlotBase::ShowToolTip() const
{
    if (!toolTip)
        return;
    for (const Object* around = &Owner(); around; around = around->Parent())
        if (SlotToolTip* tip = around->Find<SlotToolTip>())
            return tip->ShowToolTip(*toolTip, Owner(), direction);
    LogError("{}: the slot's window has no SlotToolTip", Owner().Path());
}

} // namespace game
