#pragma once

#include "engine/draw/color.h"
#include "engine/draw/sprite.h"
#include "game/game.h"

// An item's code is its kind and a number: "w_item12" is a weapon; "d" stands for armor, "h" for hats, "o" for orora
// and "r" for rings. Four numbers in a row make a grade, with one to four stars.

namespace game {

/// So many copies of a weapon, armor or hat make one of the next.
constexpr int CopiesOfASynthesis = 4;

} // namespace game

namespace game::GameUtil {

/// 0 for a code without one.
int GetItemNumber(std::string_view code);

/// From 1 to 7; a number beyond the grades has the first.
int GetItemGrade(int number);
int GetItemStarCount(int number, int grade);

/// A source text; empty for an unknown grade.
std::string_view GetItemGradeName(int grade);

inline std::string_view MutationGradeText(int grade)
{
    return GetItemGradeName(grade);
}

/// White for an unknown grade.
Color GetItemGradeColor(int grade);

/// The frame of an item's card.
SpriteName GetCardImage(int number);

inline SpriteName GetCardImage(std::string_view code)
{
    return GetCardImage(GetItemNumber(code));
}

} // namespace game::GameUtil
