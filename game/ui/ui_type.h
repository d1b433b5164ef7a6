#pragma once

#include "game/game.h"

namespace game {

/// The kinds of window. The layout of each bears its name.
NAMED_ENUM(UIType, PopupSystem, PopupToast, PopupEquipInfo, PopupBook, PopupCostume, PopupStore, PopupGacha,
           PopupOfflineReward, PopupEvent, PopupLogin, PopupOpening, PopupSkillInfo, PopupSkillRegist, PopupChatBlock,
           PopupBuilding, PopupBuildingClear, PopupSupply, PopupSupplyClear, PopupContent, PopupDefense,
           PopupDefenseClear, PopupMutation, PopupMutationClear, PopupMimic, PopupMimicClear, CanvasTitle, CanvasStory,
           CanvasMainUI, CanvasLoadingScreen, CanvasDisableClick, PopupSystemAlarm, BuffItem, PopupTooltip, PopupTerms,
           PopupNickName, PopupSleepMode, PopupEquipExpectation, PopupOroraInfo, PopupForceDailyDungeon,
           PopupForceDailyDungeonClear, PopupAttendance2, PopupOnlineRaid, PopupOnlineRaid_Clear, PopupArtifactResult,
           PopupArtifactDismantle, PopupInfiniteDefense, PopupInfiniteDefenseClear, PopupPrison, PopupPrisonClear,
           PopupCrafting, PopupProductPurchase, PopupRoulette, PopupRingInfo, PopupDamageMeter, PopupDamageMeterClear,
           PopupDiceGame, PopupMyInfo)

} // namespace game
