#include "game/ui/popup_openers.h"

#include "game/core/constants.h"
#include "game/core/game_manager.h"
#include "game/data/data_manager.h"
#include "game/data/tables/table_manager.h"

namespace game {
namespace {

using enum UIType;
using enum PopupOpener::Screen;
using enum PopupOpener::Manner;

/// The play scenes load those that are built.
constexpr PopupOpener Openers[] = {
    // The way in
    {PopupTerms, Built},
    {PopupNickName, Built},
    {PopupEvent, NotBuiltYet},
    {PopupOfflineReward, NotBuiltYet, {}},
    {PopupAttendance2, NotBuiltYet, {}},

    // Gear and skills
    {PopupEquipInfo, NotBuiltYet, Stacked, ShowsDetail},
    {PopupRingInfo, NotBuiltYet, Stacked, ShowsDetail},
    {PopupOroraInfo, NotBuiltYet, Stacked, ShowsDetail},
    {PopupSkillInfo, NotBuiltYet, Stacked, ShowsDetail},
    {PopupSkillRegist, NotBuiltYet, Stacked, Rebinds},
    {PopupEquipExpectation, NotBuiltYet, OnTop},
    {PopupArtifactDismantle, NotBuiltYet},

    // The menu
    {PopupBook, NotBuiltYet},
    {PopupCostume, NotBuiltYet},
    {PopupOpening, NotBuiltYet},
    {PopupCrafting, NotBuiltYet},
    {PopupDiceGame, NotBuiltYet},
    {PopupRoulette, NotBuiltYet},
    {PopupStore, NotBuiltYet},
    {PopupProductPurchase, NotBuiltYet},
    {PopupChatBlock, NotBuiltYet},
    {PopupSleepMode, NotBuiltYet, {}},
    {PopupContent, NotBuiltYet},

    // The ways into the dungeons, and their results
    {PopupBuilding, NotBuiltYet},
    {PopupBuildingClear, NotBuiltYet},
    {PopupPrison, NotBuiltYet},
    {PopupPrisonClear, NotBuiltYet},
    {PopupSupply, NotBuiltYet},
    {PopupSupplyClear, NotBuiltYet},
    {PopupMimic, NotBuiltYet},
    {PopupMimicClear, NotBuiltYet},
    {PopupDefense, NotBuiltYet},
    {PopupDefenseClear, NotBuiltYet},
    {PopupInfiniteDefense, NotBuiltYet},
    {PopupInfiniteDefenseClear, NotBuiltYet},
    {PopupMutation, NotBuiltYet},
    {PopupMutationClear, NotBuiltYet},
    {PopupDamageMeter, NotBuiltYet},
    {PopupDamageMeterClear, NotBuiltYet},
    {PopupForceDailyDungeon, NotBuiltYet, Stacked, Rebinds},
    {PopupForceDailyDungeonClear, NotBuiltYet, Stacked, Rebinds},
    {PopupOnlineRaid, NotBuiltYet, Stacked, Rebinds},
    {PopupOnlineRaid_Clear, NotBuiltYet, Stacked, Rebinds},
};

} // namespace

std::span<const PopupOpener> PopupOpeners()
{
    return Openers;
}

UIBase* OpenByRow(UIType type)
{
    const PopupOpener* row = std::ranges::find(Openers, type, &PopupOpener::type);
    if (row == std::end(Openers))
        throw std::invalid_argument(NameOf(type) + " is no feature's popup");

    UIManager& ui = *UIManager::Instance();
    const bool staysAsItIs = row->manner != OpenedAgain && ui.IsOpenUI(type);
    UIBase* popup = staysAsItIs ? ui.FindComponent(type) : ui.OpenPopup(type, row->options);
    if (!popup && row->screen == NotBuiltYet)
        ui.ShowToast(Tr("준비 중인 기능입니다."));
    if (row->manner == ShowsDetail)
        ui.goodsBar.CloseIfOpen();
    return popup;
}

void ShowPopup(UIType type)
{
    if (UIBase* popup = OpenByRow(type))
        popup->Open();
}

void ShowContent()
{
    const TableData::Common* lock = TableManager::Instance()->commonData.GetStageUnLock("content");
    const auto unlockStage = static_cast<int64_t>(lock ? lock->value1 : 0);
    if (DataManager::Instance()->account.maxStage > unlockStage)
        ShowPopup(PopupContent);
    else
        UIManager::Instance()->ShowToast(Tr("{0}스테이지 돌파 완료 후 채널이동이 가능합니다", unlockStage));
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
    for (const PopupOpener& row : Openers)
        if (UIBase* popup = UIManager::Instance()->FindComponent(row.type); popup && row.manner == ShowsDetail)
            popup->ClosePopup();
}

} // namespace game
