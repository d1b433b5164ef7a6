/*
 * Turns an item's code into its number, and that number into grade, stars, name, color and card
 * frame, by arithmetic and one fixed list of grades.
 */
#include "game/data/items.h"

#include "game/core/parse_number.h"

namespace game::GameUtil {
namespace {

struct Grade {
    std::string_view name;
    Color color;
};

constexpr Grade Grades[] = {
    {"일반", Color::Rgb(0x757c84)}, {"고급", Color::Rgb(0x8c6337)}, {"희귀", Color::Rgb(0x67723d)},
    {"영웅", Color::Rgb(0x47528a)}, {"전설", Color::Rgb(0x6c48a5)}, {"신화", Color::Rgb(0xac3c81)},
    {"파수", Color::Rgb(0x235e73)},
};
constexpr int GradeCount = std::size(Grades);
constexpr int ItemsInGrade = 4;

Grade GradeAt(int grade)
{
    return grade >= 1 && grade <= GradeCount ? Grades[grade - 1] : Grade{"", White};
}

} // namespace

int GetItemNumber(std::string_view code)
{
    constexpr std::string_view Stem = "_item";
    const size_t stem = code.find(Stem);
    // A code without the stem and one whose rest is not a number both end up as 0.
    return stem == code.npos ? 0 : ParseNumber<int>(code.substr(stem + Stem.size())).value_or(0);
}

int GetItemGrade(int number)
{
    // Number 4 gives (4 - 1) / 4 + 1 = 1, number 5 gives 2 and number 28, the last, gives 7.
    return number >= 1 && number <= GradeCount * ItemsInGrade ? (number - 1) / ItemsInGrade + 1 : 1;
}

int GetItemStarCount(int number, int grade)
{
    // Number 12 in grade 3 has 12 - 4 * 2 = 4 stars.
    return number - ItemsInGrade * (grade - 1);
}

std::string_view GetItemGradeName(int grade)
{
    return GradeAt(grade).name;
}

Color GetItemGradeColor(int grade)
{
    return GradeAt(grade).color;
}

SpriteName GetCardImage(int number)
{
    return {"AtlasUI", fmt::format("Slot_Frame{}", GetItemGrade(number))};
}

} // namespace game::GameUtil
