/*
 * Fills what the key dungeons' entry and result popups have in common, and carries out what
 * follows a payment that is already in the player's data.
 */
#include "game/dungeons/key_popups.h"

#include "game/data/quest_manager.h"
#include "game/dungeons/key_rules.h"
#include "game/server/network_manager.h"
#include "game/ui/red_dots.h"

namespace game {

void KeyEntryPopup::ShowBestRun(const DBData::Dungeon& record, Text count, Text reward)
{
    // One flag drives the sweep button and both views, so exactly one of the views is on.
    const bool hasBestRun = HasBestRun(record);
    sweepBtn->SetInteractable(hasBestRun);
    finalOnView.SetActive(hasBestRun);
    finalOffView.SetActive(!hasBestRun);
    finalCountTxt->SetText(std::move(count));
    finalRewardTxt->SetText(std::move(reward));
}

void KeyResultPopup::Announce()
{
    title->SetText(IsSweep() ? Tr("소탕 성공") : Tr("전투 결과"));
    retryBtn->SetText(IsSweep() ? Tr("소탕하기") : Tr("다시 하기"));
}

Text KeyResultPopup::PlayTimeText(double seconds)
{
    // The cast drops the fraction: 59.9 seconds are shown as 59.
    return IsSweep() ? Tr("즉시획득") : Tr("{0}초", static_cast<int>(seconds));
}

void SaveKeyPayment(DungeonType type, const GoodsReceipt& receipt)
{
    if (type != DungeonType::Supply)
        QuestManager::AddQuestTodayProgressPoint(QuestType::DAILY_QUEST_DUNGEON_INFINITE, 1);
    RedDotNotificationManager::Instance()->Refresh(receipt);
    // Runs in the background, so the caller can show its result at once.
    InBackground(NetworkManager::API().SaveDungeon(type, true));
}

} // namespace game
