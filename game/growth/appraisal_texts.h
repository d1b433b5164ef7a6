#pragma once

#include "engine/widget/text.h"
#include "game/growth/appraisal_rules.h"

// What the tabs of jobs, titles and cores say. Their help quotes the tables that the rolls use.

namespace game::AppraisalText {

/// How players read the name that a table gives a rank: "과장", but "7급 파수꾼".
Text RankName(SlotKind kind, std::string_view rank);

/// "D" to "SS"; a slot that was never rolled shows the lowest.
std::string_view GradeLetter(int grade);

Text SlotRow(SlotKind kind, const GameData::JobStatus& slot);
/// What opens a slot that is still locked.
Text SlotHint(const Tables& tables, SlotKind kind, int index);
/// Asks before one of the two best grades is rolled away.
Text SlotQuestion(SlotKind kind, const GameData::JobStatus& slot);
Text RankHelp(const Tables& tables, SlotKind kind);
Text SlotOddsHelp(const Tables& tables, SlotKind kind);

Text CoreCard(const GameData::AbilityStatus& core);
Text CoreHelp(const Tables& tables);

} // namespace game::AppraisalText
