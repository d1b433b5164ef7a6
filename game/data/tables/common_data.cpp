#include "game/data/tables/common_data.h"

#include "engine/base/numbers.h"
#include "game/core/rand_util.h"

namespace game::TableData {
namespace {

/// Tips that speak of honour coins are never shown.
constexpr std::string_view WithheldTopic = "명예코인";

constexpr std::pair<int, std::string_view> JobStatsByCost[] = {
    {400, "stats2"}, {600, "stats3"}, {800, "stats4"}, {1000, "stats5"}, {10000, "stats6"}, {20000, "stats7"},
};
constexpr std::string_view JobStatsOfOtherCosts = "stats1";

const Common* FirstOf(const CommonData::List& rows, auto matches)
{
    const auto found = std::ranges::find_if(rows, [&](const Common* row) { return matches(*row); });
    return found == rows.end() ? nullptr : *found;
}

} // namespace

int CommonData::GetChatRankView() const
{
    const List rows = GetCommonData("chatRankView");
    return Whole("chatRankView", rows.empty() ? "" : rows.front()->type);
}

std::string CommonData::GetRandomLoadingTip(GameRandom& random) const
{
    List tips = FindAll("desc", "tip");
    std::erase_if(tips, [](const Common* tip) { return tip->title.find(WithheldTopic) != std::string::npos; });
    return tips.empty() ? "" : tips[random.Range(0, static_cast<int>(tips.size()))]->title;
}

const Common* CommonData::GetJobStats(std::string_view stat, int grade, int cost) const
{
    for (const auto& [slotCost, type] : JobStatsByCost)
        if (slotCost == cost)
            return StatOf("job", type, stat, grade);
    return StatOf("job", JobStatsOfOtherCosts, stat, grade);
}

const Common* CommonData::GetAuthorityGrade(int64_t floor) const
{
    const Common* last = GetLastAuthorityGrade();
    return last && floor <= last->value2 ? GradeOf("authority", floor) : nullptr;
}

const Common* CommonData::GetLastAuthorityGrade() const
{
    const List grades = FindAll("authority", "grade");
    return grades.empty() ? nullptr : grades.back();
}

std::string CommonData::GetAuthorityToIndexStatusType(int slot) const
{
    return Needed("authority", "grade", slot).condition1;
}

const Common* CommonData::GetAuthorityStats(std::string_view stat, int grade) const
{
    return StatOf("authority", "stats", stat, grade);
}

const Common* CommonData::GetAbilityStats(std::string_view stat, int grade) const
{
    return StatOf("ability", "stats", stat, grade);
}

const Common& CommonData::Needed(std::string_view key, std::string_view type, std::optional<int> index) const
{
    const auto hasIndex = [&](const Common& row) { return row.index == index; };
    if (const Common* row = index ? FirstOf(FindAll(key, type), hasIndex) : Find(key, type))
        return *row;

    LogError("CommonData has no row {}/{}{}", key, type, index ? fmt::format("/{}", *index) : "");
    static const Common blank;
    return blank;
}

int CommonData::Whole(std::string_view key, std::string_view type, double Common::* column) const
{
    return Saturate<int>(Needed(key, type).*column);
}

int CommonData::WholeAt(std::string_view key, std::string_view type, int index) const
{
    return Saturate<int>(Needed(key, type, index).value1);
}

float CommonData::Real(std::string_view key, std::string_view type) const
{
    return static_cast<float>(Needed(key, type).value1);
}

const Common* CommonData::GradeOf(std::string_view key, int64_t floor) const
{
    return FirstOf(FindAll(key, "grade"),
                   [&](const Common& row) { return row.value1 <= floor && floor <= row.value2; });
}

const Common* CommonData::StatOf(std::string_view key, std::string_view type, std::string_view stat, int grade) const
{
    const std::string gradeText = std::to_string(grade);
    return FirstOf(FindAll(key, type),
                   [&](const Common& row) { return row.condition1 == stat && row.condition2 == gradeText; });
}

} // namespace game::TableData
