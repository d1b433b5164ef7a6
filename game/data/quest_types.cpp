/*
 * Turns enum members into the codes of their records, counting each member's place from 1 or, for
 * event missions, looking the code up.
 */
#include "game/data/quest_types.h"

namespace game {
namespace {

// Indexed by the enum's value, so the order must follow `EventQuestType`. The numbers skip from 5
// to 7 and cannot be counted.
constexpr std::string_view MissionCodes[] = {"eq_1", "eq_2", "eq_3", "eq_4", "eq_5", "eq_7"};

template <class Enum>
int NumberOf(Enum member, Enum first = {})
{
    return static_cast<int>(member) - static_cast<int>(first) + 1;
}

} // namespace

std::string CodeOf(QuestType quest)
{
    // From this member on the count starts again, at dq_1.
    constexpr QuestType FirstDaily = QuestType::DAILY_QUEST_MON_KILL;
    return quest < FirstDaily ? fmt::format("q_{}", NumberOf(quest))
                              : fmt::format("dq_{}", NumberOf(quest, FirstDaily));
}

std::string CodeOf(EventQuestType mission)
{
    return std::string(MissionCodes[static_cast<size_t>(mission)]);
}

std::string CodeOf(TutorialType step)
{
    return std::to_string(NumberOf(step));
}

std::string CodeOf(GuideType step)
{
    return std::to_string(NumberOf(step));
}

} // namespace game
