#pragma once

#include "game/data/quest_manager.h"
#include "game/server/pending_saves.h"
#include "game/ui/red_dots.h"

namespace game {

/// Temple and laboratory count for their daily quest when they are entered, and again at the result.
inline void CountDailyEntry(QuestType quest, GuideType guideStep)
{
    QuestManager::AddQuestTodayProgressPoint(quest, 1);
    QuestManager::AddGuideProgressPoint(guideStep, 1);
    PendingSaves::Instance()->Send({.lists = {Upload::QuestToday, Upload::EventQuest}, .money = true});
    RedDotNotificationManager::Instance()->Refresh(RedDotKey::DailyQuest);
    RedDotNotificationManager::Instance()->Refresh(RedDotKey::EventMission);
}

} // namespace game
