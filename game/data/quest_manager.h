#pragma once

#include "game/core/event_bus.h"
#include "game/data/quest_types.h"

namespace game {

/// What a counter needs done on a higher floor.
enum class QuestMilestone {
    TutorialFinished,  ///< The player is congratulated.
    GuideStepCompleted ///< The steps are saved at once.
};

/// The whole game reports its progress here. The counters change the player's records and publish their `List`, with
/// true if the goal has just been reached; they pay nothing. Without a record or a table row nothing happens, and a
/// counter never throws, so that it cannot cut short the kill or the result that feeds it.
namespace QuestManager {

/// Has no end, but for the kills, of which a day counts only so many.
void AddQuestProgressPoint(QuestType questType, int point);

// These count up to their goal.
void AddQuestTodayProgressPoint(QuestType questType, int point);
/// Not while the server has shut the missions.
void AddEventQuestTodayProgressPoint(EventQuestType questType, int point);
/// Until all of a newcomer's steps are claimed. It is the HUD's strip that completes, pays and saves the step.
void AddTutorialProgressPoint(TutorialType tutorialType, int point);
/// Until all steps of the guide are claimed.
void AddGuideProgressPoint(GuideType guideType, int point);

/// The quest that counts the levels of a gold stat; for any other text, the first of all quests.
QuestType GetStatsQuestType(std::string_view statsType);

} // namespace QuestManager
} // namespace game

CHANNEL(game::EventBus<game::QuestMilestone>);
