/*
 * Opens popups by their type, with a table for those that need other options or must not be opened
 * anew while shown. `ShowPopup` goes through `OpenByRow`, which loads the popup, asks whether it
 * may open, applies its row and returns it to be filled by `Open`. The same table tells which
 * popups are details, for closing them together or asking whether one is shown.
 */
#include "game/ui/popup_openers.h"

#include "engine/asset/assets.h"
#include "engine/scene/template.h"
#include "game/core/constants.h"
#include "game/core/game_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/ui/stage_gate.h"
#include "game/ui/ui_type.h"

namespace game {
namespace {

using enum UIType;

/// What a second call does while the popup is shown.
enum class Manner {
    // Goes through `OpenPopup` even while the popup is shown.
    OpenedAgain,
    Rebinds,    ///< It stays as and where it is, and only gets the new data.
    ShowsDetail ///< The same, for an entry of a side page. It takes the place of the goods bar.
};
using enum Manner;

// The defaults are the usual behaviour, so a row names just what differs from it.
struct PopupOpener {
    UIType type;
    OpenOptions options = Stacked;
    Manner manner = OpenedAgain;
};

/// Every other popup is stacked, and opened again by a second call.
constexpr PopupOpener UnusualOpeners[] = {
    {PopupOfflineReward, {}},
    {PopupSleepMode, {}},
    {PopupChatBlock, {.isStack = true}}, // Its layout puts it over the sleep screen.
    {PopupEquipExpectation, OnTop},

    {PopupEquipInfo, Stacked, ShowsDetail},
    {PopupRingInfo, Stacked, ShowsDetail},
    {PopupOroraInfo, Stacked, ShowsDetail},
    {PopupSkillInfo, Stacked, ShowsDetail},

    {PopupSkillRegist, Stacked, Rebinds},
    {PopupForceDailyDungeon, Stacked, Rebinds},
    {PopupForceDailyDungeonClear, Stacked, Rebinds},
    {PopupOnlineRaid, Stacked, Rebinds},
    {PopupOnlineRaid_Clear, Stacked, Rebinds},
};

PopupOpener OpenerOf(UIType type)
{
    // A type without a row gets the defaults: stacked, and opened again.
    const PopupOpener* row = std::ranges::find(UnusualOpeners, type, &PopupOpener::type);
    return row == std::end(UnusualOpeners) ? PopupOpener{type} : *row;
}

bool HasLayout(UIType type)
{
    return Service<Assets>().Has<Template>(NameOf(type));
}

} // namespace

std::vector<UIType> BuiltPopups()
{
    std::vector<UIType> popups;
    // The names come from the enum itself, so `FromName` finds a value for each. Types that lack
    // the prefix or a template are left out.
    for (const std::string_view name : SplitNames(EnumNames(UIType{})))
        if (const UIType type = *FromName<UIType>(name); name.starts_with("Popup") && HasLayout(type))
            popups.push_back(type);
    return popups;
}

UIBase* OpenByRow(UIType type)
{
    UIManager& ui = *UIManager::Instance();
    // Loaded first, so that `MayOpen` can be asked before anything is shown. A refusal returns
    // null, and `ShowPopup` then does nothing.
    ui.LoadUI(type, true);
    if (UIBase* popup = ui.FindComponent(type); popup && !popup->MayOpen())
        return nullptr;

    const PopupOpener row = OpenerOf(type);
    // Both conditions count: a `Rebinds` popup that is closed still goes through `OpenPopup`, with
    // its row's options.
    const bool staysAsItIs = row.manner != OpenedAgain && ui.IsOpenUI(type);
    UIBase* popup = staysAsItIs ? ui.FindComponent(type) : ui.OpenPopup(type, row.options);
    // Done for a popup that stays as well, since the goods bar may have been opened in the
    // meantime.
    if (row.manner == ShowsDetail)
        ui.goodsBar.CloseIfOpen();
    return popup;
}

void ShowPopup(UIType type)
{
    // `Open` also runs for a popup that stayed as it was, which is how it gets its new data.
    if (UIBase* popup = OpenByRow(type))
        popup->Open();
}

bool ShowContent()
{
    // Without a row in the table the gate stands at stage 0. The result tells the caller whether
    // the popup was shown.
    const TableData::Common* lock = TableManager::Instance()->commonData.GetStageUnLock("content");
    const StageGate gate{static_cast<int64_t>(lock ? lock->value1 : 0),
                         "{0}스테이지 돌파 완료 후 채널이동이 가능합니다"};
    if (!gate.Admit())
        return false;
    ShowPopup(PopupContent);
    return true;
}

void ShowSleepMode()
{
    if (GameManager::Instance()->IsBattleScene())
        ShowPopup(PopupSleepMode);
    else
        UIManager::Instance()->ShowToast(Tr("스테이지에서만 사용할 수 있습니다."), Sfx::Error);
}

void CloseDetailPopups()
{
    // Works from the table, so a new `ShowsDetail` row is closed here and counted in
    // `IsDetailPopupOpen` without further changes. A popup that isn't found is passed over.
    for (const PopupOpener& row : UnusualOpeners)
        if (UIBase* popup = UIManager::Instance()->FindComponent(row.type); popup && row.manner == ShowsDetail)
            popup->ClosePopup();
}

bool IsDetailPopupOpen()
{
    return std::ranges::any_of(UnusualOpeners, [](const PopupOpener& row) {
        return row.manner == ShowsDetail && UIManager::Instance()->IsOpenUI(row.type);
    });
}

} // namespace game
