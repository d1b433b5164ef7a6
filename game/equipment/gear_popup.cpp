/*
 * Fills and drives the head that the detail popups of all gear share. SetData stores a record and
 * draws it with the choices reset, while a goods refresh or a change of the record's own list goes
 * through KeepUp, which draws it again with the choices kept. Show and Kind read the record
 * unchecked, so whatever calls them has to make sure first that there is one.
 */
#include "game/equipment/gear_popup.h"

#include "engine/draw/particles.h"
#include "engine/widget/clips.h"
#include "game/core/amount_text.h"
#include "game/core/audio_manager.h"
#include "game/data/data_manager.h"
#include "game/data/items.h"
#include "game/data/tables/table_manager.h"
#include "game/equipment/equipment_rules.h"
#include "game/ui/popup_openers.h"
#include "game/ui/red_dots.h"
#include "game/ui/refusal.h"
#include "game/ui/ui_type.h"

namespace game {
namespace {

// Each GearKind's upload needs a row here, because Of dereferences the result of its search
// without comparing it with the end.
constexpr GearScreens ScreensOfKinds[] = {
    {Upload::Weapon, List::Weapon, UIType::PopupEquipInfo, "weapon", RedDotKey::Weapon},
    {Upload::Armor, List::Armor, UIType::PopupEquipInfo, "armor", RedDotKey::Armor},
    {Upload::Hat, List::Hat, UIType::PopupEquipInfo, "hat", RedDotKey::Hat},
    {Upload::Orora, List::Orora, UIType::PopupOroraInfo, "orora", ""},
};

bool WearsCostume(std::string_view type)
{
    return std::ranges::any_of(DataManager::Instance()->costumeList, [type](const GameData::Costume& costume) {
        return costume.own && costume.type == type;
    });
}

} // namespace

const GearScreens& GearScreens::Of(std::string_view code)
{
    const GearKind* kind = GearKind::Of(code);
    // A code of no known kind gets the first row, the weapon's.
    return kind ? *std::ranges::find(ScreensOfKinds, kind->upload, &GearScreens::upload) : ScreensOfKinds[0];
}

void GearPopup::OnCreated()
{
    closeBtn->onClick.Listen(*this, CloseDetailPopups);
    equipBtn->OnBusyClick(*this, ButtonRestSeconds, [this] { ToggleWear(); });
    Subscribe(*this, UI::TopGoodsRefresh, [this] { KeepUp(); });
    Subscribe<EventBus<List>>(*this, [this](const EventBus<List>& changed) {
        // The record is tested first, as Kind reads its code. With an armor shown, an event of
        // List::Weapon draws nothing.
        if (gear && changed.event == Kind().list)
            KeepUp();
    });
}

void GearPopup::SetData(std::shared_ptr<GameData::Gear> record)
{
    gear = std::move(record);
    Show(Choices::Reset);
}

void GearPopup::Close()
{
    // The mark is cleared before the list is published, so listeners already find it off. Closing
    // again without a new selection publishes nothing.
    if (gear && std::exchange(gear->selected, false))
        Publish(Kind().list);
}

void GearPopup::KeepUp()
{
    // An inactive popup skips the redraw, as SetData draws it in full when it is given a record.
    if (gear && Owner().IsActive())
        Show(Choices::Keep);
}

void GearPopup::Show(Choices)
{
    // Without a table row the name stays empty and the grade's name comes from the number in the
    // code. The colour comes from that number in either case.
    const TableData::EquipInfo* item = TableManager::Instance()->equipInfoData.GetEquipInfo(gear->code);
    const int grade = GameUtil::GetItemGrade(GameUtil::GetItemNumber(gear->code));
    nameTxt->SetText(item ? Tr(item->name) : Text());
    gradeTxt->SetText(Tr(item ? item->grade : GameUtil::GetItemGradeName(grade)));
    gradeTxt.Owner().GetOrAdd<Panel>().style.color = GameUtil::GetItemGradeColor(grade);
    card->Show(*gear);
    heldTxt->SetText(Tr("{0}개", GameUtil::GetUnitFormat(gear->count)));
    equipBtn->SetText(Tr(gear->own ? "장착해제" : "장착하기"));
    equipBtn->SetLook(gear->own ? "quietButton" : "buyButton");
}

bool GearPopup::IsTooPrecious() const
{
    if (!CanBeDismantled(gear->code))
        UIManager::Instance()->ShowToast(Tr("신화등급 장비는 분해가 불가능합니다."));
    return !CanBeDismantled(gear->code);
}

void GearPopup::Cheer()
{
    card.Owner().GetOrAdd<Clips>().Play("cheer");
    View<Particles>(card.Owner().Find<Particles>())->Play();
}

void GearPopup::ToggleWear()
{
    if (!gear || !ToggleWorn(*DataManager::Instance(), gear->code))
        return;
    PlaySound(Sfx::ItemEquip);
    // The override runs before the head is drawn again, so Show sees whatever it has changed. The
    // costume notice follows taking off as well as putting on.
    OnWearToggled();
    if (WearsCostume(Kind().costumeType))
        UIManager::Instance()->ShowToast(Tr("코스튬을 장착중이므로 외형이 변경되지 않습니다."));
    Show(Choices::Reset);
}

void TellEnhancements(HoldToRepeat& hold, Component& popup)
{
    hold.onSuccess.Listen(popup, [&popup] {
        if (popup.Owner().IsActive())
            UIManager::Instance()->ShowToast(Tr("강화가 완료되었습니다."));
    });
}

void GearExchange::ShowAmounts(int64_t consumed, int64_t obtained) const
{
    amountTxt->SetText(Tr("{0}개 소모", GameUtil::GetCommaFormat(consumed)));
    obtainedTxt->SetText(Tr("{0}개 획득", GameUtil::GetCommaFormat(obtained)));
    // Consuming 8 for 2 lights the arrow and the button; consuming 0 greys them. Only the look
    // changes here, so a grey button can still be pressed.
    lit.SetActive(consumed > 0);
    act->SetLook(consumed > 0 ? "primaryButton" : "greyButton");
}

} // namespace game
