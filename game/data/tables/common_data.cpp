/*
 * Answers questions about the configuration sheet by narrowing its rows by key and type, then by
 * index, stat, grade or range. Questions for a row give null when nothing matches. Questions for a
 * number or a text go through `Needed`, which logs the miss and supplies a blank row, so callers
 * get a value either way. Stat questions first collect the rows of one stat with `StatsOf`, then
 * pick the grade with `OfGrade`.
 */
#include "game/data/tables/common_data.h"

#include "engine/base/numbers.h"
#include "game/core/rand_util.h"

namespace game::TableData {
namespace {

/// Tips that speak of honour coins are never shown.
constexpr std::string_view WithheldTopic = "명예코인";

// Costs must match exactly: 600 gives "stats3", but 500 falls through to "stats1".
constexpr std::pair<int, std::string_view> JobStatsByCost[] = {
    {400, "stats2"}, {600, "stats3"}, {800, "stats4"}, {1000, "stats5"}, {10000, "stats6"}, {20000, "stats7"},
};
constexpr std::string_view JobStatsOfOtherCosts = "stats1";

const Common* FirstOf(const CommonData::List& rows, auto matches)
{
    const auto found = std::ranges::find_if(rows, [&](const Common* row) { return matches(*row); });
    return found == rows.end() ? nullptr : *found;
}

// Grades are compared as text, so grade 3 matches "3" but not "03".
const Common* OfGrade(int grade, const CommonData::List& stats)
{
    return FirstOf(stats, [text = std::to_string(grade)](const Common& row) { return row.condition2 == text; });
}

} // namespace

int CommonData::GetChatRankView() const
{
    const List rows = GetCommonData("chatRankView");
    // The setting is held in the row's `type`, which is read first and then used to look up its
    // number. Without rows the lookup misses, which logs an error and gives 0.
    return Whole("chatRankView", rows.empty() ? "" : rows.front()->type);
}

std::string CommonData::GetRandomLoadingTip(GameRandom& random) const
{
    List tips = FindAll("desc", "tip");
    // Filtering comes before the draw, so that the index is drawn from showable tips alone.
    std::erase_if(tips, [](const Common* tip) { return tip->title.find(WithheldTopic) != std::string::npos; });
    return tips.empty() ? "" : tips[random.Range(0, static_cast<int>(tips.size()))]->title;
}

const Common* CommonData::GetJobStats(std::string_view stat, int grade, int cost) const
{
    return OfGrade(grade, GetJobStatus(stat, cost));
}

CommonData::List CommonData::GetJobStatus(std::string_view stat, int cost) const
{
    for (const auto& [slotCost, type] : JobStatsByCost)
        if (slotCost == cost)
            return StatsOf("job", type, stat);
    return StatsOf("job", JobStatsOfOtherCosts, stat);
}

const Common* CommonData::GetAuthorityGrade(int64_t floor) const
{
    const Common* last = GetLastAuthorityGrade();
    // Floors above the last row's `value2` have no grade, nor has any floor if there are no grade
    // rows.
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
    return OfGrade(grade, StatsOf("authority", "stats", stat));
}

const Common* CommonData::GetAbilityStats(std::string_view stat, int grade) const
{
    return OfGrade(grade, GetAbilityStatus(stat));
}

const Common* CommonData::At(std::string_view key, std::string_view type, int index) const
{
    return FirstOf(FindAll(key, type), [&](const Common& row) { return row.index == index; });
}

const Common& CommonData::Needed(std::string_view key, std::string_view type, std::optional<int> index) const
{
    // The test is whether an index was given, not its value, so index 0 is still looked up.
    if (const Common* row = index ? At(key, type, *index) : Find(key, type))
        return *row;

    LogError("CommonData has no row {}/{}{}", key, type, index ? fmt::format("/{}", *index) : "");
    // Static because a reference to it is returned and must outlive the call.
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

// Both ends are inclusive. If ranges 1 to 10 and 10 to 20 met, floor 10 would get the earlier row.
const Common* CommonData::GradeOf(std::string_view key, int64_t floor) const
{
    return FirstOf(FindAll(key, "grade"),
                   [&](const Common& row) { return row.value1 <= floor && floor <= row.value2; });
}

CommonData::List CommonData::StatsOf(std::string_view key, std::string_view type, std::string_view stat) const
{
    List rows = FindAll(key, type);
    // Removes pointers from this local list only; the table keeps its rows.
    std::erase_if(rows, [&](const Common* row) { return row->condition1 != stat; });
    return rows;
}

} // namespace game::TableData
