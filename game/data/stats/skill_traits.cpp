/*
 * Maps a skill code to how the hero is held, how the damage multiplier is worked out, which sound
 * a hit makes and which numbers its texts show. The table holds function pointers instead of
 * values, so one constant row serves every level: `TraitsOf` finds the row, and the caller or
 * `Describe` applies its functions to a `SkillAtLevel`. Percents are turned into factors by
 * `Share` and `Bonus`, while the texts show the percents themselves.
 */
#include "game/data/stats/skill_traits.h"

#include "game/core/constants.h"

namespace game {
namespace {

// clang-format off
float Targets(const SkillAtLevel& skill) { return static_cast<float>(skill.row.skillTarget); }
float Length(const SkillAtLevel& skill) { return skill.row.keepSkillTime; }
float Fixed1(const SkillAtLevel& skill) { return skill.row.skillValue1; }
float Fixed2(const SkillAtLevel& skill) { return skill.row.skillValue2; }
float Fixed3(const SkillAtLevel& skill) { return skill.row.skillValue3; }
float Value1(const SkillAtLevel& skill) { return skill.Value1(); }
// For a value that counts whole things: 5.8 is shown as 5, not rounded up to 6.
float Whole1(const SkillAtLevel& skill) { return std::trunc(skill.Value1()); }
float Value2(const SkillAtLevel& skill) { return skill.Value2(); }
float Value2WithGrowth1(const SkillAtLevel& skill) { return skill.Value2WithGrowth1(); }
// Without the fixed second value, so it is 0 at level 0 and `Bonus` of it starts from a factor of
// exactly 1.
float Growth2(const SkillAtLevel& skill) { return skill.Growth2(); }

// The percent is the whole factor: 250 gives 2.5.
template <SkillTraits::Number percent>
float Share(const SkillAtLevel& skill) { return percent(skill) * 0.01f; }
// The percent comes on top of the full hit: 30 gives 1.3, and 0 leaves the hit as it is.
template <SkillTraits::Number percent>
float Bonus(const SkillAtLevel& skill) { return 1 + percent(skill) * 0.01f; }
// clang-format on

using enum SkillHold;
using namespace SkillCode;

/// In the order in which they are opened.
constexpr SkillTraits Skills[] = {
    {XCut, Stands, Share<Value1>, {"쿼드슬래시폭발"}, {Targets, Value1}},
    {Move, Dashes},
    {Lunge, Stands, Share<Value2>, {"사이트쇼크타격"}, {Targets, Value1, Length, Value2}},
    {Clipping, Stands, Share<Fixed1>, {"윈드커터타격"}, {Targets, Fixed1, Value2WithGrowth1}},
    {Chain, Walks, Share<Value1>, {"체인그랩타격"}, {Targets, Value1}},
    {SwordBless, Walks, Bonus<Value1>, {}, {Length, Value1}, {Value1}},
    {SparkStun, Stands, Share<Value2>, {"커즈임팩트타격"}, {Targets, Value1, Length, Value2}},
    {Boom, Stands, Share<Fixed1>, {"트리플스텀프1타", 0.05}, {Targets, Fixed1, Value2WithGrowth1}},
    {Speed, Walks, Bonus<Growth2>, {}, {Length, Value2}, {Length, Value2}},
    {Tornado, Stands, Share<Value1>, {"토네이도히트"}, {Length, Value1}},
    {SoulSword, Stands, Share<Value1>, {}, {Targets, Value1}},
    {Linoleum, Stands, Share<Value1>, {}, {Length, Fixed3, Value1, Fixed2, Growth2}, {Fixed3, Value1, Fixed2, Growth2}},
    {ShadowAlter, Stands, Share<Value1>, {}, {Length, Value1}, {Value1}},
    {Lightning, Stands, Share<Value1>, {"플래시볼트후반단일타격"}, {Targets, Value1}},
    {BigSword, Stands, Share<Value2>, {"소드크래시타격"}, {Whole1, Value2}},
    {Draclaw, Stands, Share<Value1>, {"드로우코어히트"}, {Targets, Value1, Length, Value2}},
    {RoundAttack, Stands, Share<Value1>, {"어택리와인드타격"}, {Targets, Value1}},
    {DefaultDragon, Walks, Share<Value1>, {}, {Length, Value1}, {Value1}},
    {XLunge, Stands, Share<Value1>, {"블레싱리어타격"}, {Targets, Value1, Length, Value2}},
    {FireBeam, Stands, Share<Value1>, {"파이널어택타격"}, {Targets, Value1, Fixed2, Fixed3}},
};

} // namespace

const SkillTraits& TraitsOf(std::string_view skillCode)
{
    // Static because the function returns a reference, which must outlive the call.
    static constexpr SkillTraits none;
    const auto found = std::ranges::find(Skills, skillCode, &SkillTraits::code);
    return found == std::end(Skills) ? none : *found;
}

Text Describe(const SkillAtLevel& skill, std::string_view text, const SkillTraits::Numbers& numbers)
{
    std::vector<Text::Argument> arguments;
    // Unused places are null and add no argument. Those in use must come first, since a gap would
    // shift each later number to a lower placeholder.
    for (const SkillTraits::Number number : numbers)
        if (number)
            arguments.push_back(number(skill));
    return Text::FromKey(text, std::move(arguments));
}

} // namespace game
