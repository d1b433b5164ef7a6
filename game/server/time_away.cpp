/*
 * Keeps the unpaid time and the start of an open absence together in one configuration row. A
 * change reads that row, works out new values and writes it back whole, so a field left out of the
 * write is cleared. BeginAbsence opens an absence, and Count closes it and adds its length if it
 * was long enough.
 */
#include "game/server/time_away.h"

#include "engine/base/numbers.h"
#include "game/data/data_manager.h"
#include "game/data/record_kinds.h"
#include "game/server/pending_saves.h"

namespace game {
namespace {

constexpr TimeSpan LeastTimeAway = std::chrono::minutes(5);

constexpr std::string_view RowKey = "time_away";

struct LastReply {
    Ticks at = 0;
};

struct Absences {
    TimeSpan unpaid{0};
    std::optional<DateTime> openSince; ///< Of the one that has not ended yet.
};

Absences Read()
{
    const DBData::ConfigData* row = DataManager::Instance()->configList.Find(RowKey, "");
    if (!row)
        return {};
    return {TimeSpan(std::max(Saturate<int>(row->value1), 0)), GameUtil::GetDateTimeFormat(row->condition1)};
}

void Write(const Absences& absences)
{
    MergeConfigRow(*DataManager::Instance(),
                   {.key = std::string(RowKey),
                    .condition1 = absences.openSince ? GameUtil::DateTimeText(*absences.openSince) : "",
                    .value1 = static_cast<float>(absences.unpaid.count())});
    PendingSaves::Instance()->Add({{Upload::Config}});
}

void Count(std::optional<DateTime> from, std::optional<DateTime> to)
{
    // Four minutes add nothing, while five or more count in full. An open absence that is too
    // short or can't be measured must still be written, as leaving out openSince is what closes
    // it.
    const bool isLongEnough = from && to && *to - *from >= LeastTimeAway;
    if (isLongEnough || IsAbsent())
        Write({Read().unpaid + (isLongEnough ? *to - *from : TimeSpan(0))});
}

} // namespace

TimeSpan UnpaidTimeAway()
{
    return Read().unpaid;
}

void SettleTimeAway()
{
    // The total goes back to zero, while an absence in progress keeps its start.
    if (UnpaidTimeAway() > TimeSpan(0))
        Write({.openSince = Read().openSince});
}

void NoteServerTime()
{
    Service<LastReply>().at = Time().real;
}

std::optional<DateTime> ServerTimeAt(Ticks realTime)
{
    const std::optional<DateTime> told = GameUtil::GetDateTimeFormat(DataManager::Instance()->sTime);
    // With a reply at 12:00:00 and a real time 90 seconds after it, this gives 12:01:30.
    return told ? std::optional(*told + TimeSpan((realTime - Service<LastReply>().at) / TicksPerSecond)) : told;
}

void BeginAbsence()
{
    // An absence that is already open keeps its earlier start.
    if (DataManager::Instance()->configList.IsLoaded() && !IsAbsent())
        Write({UnpaidTimeAway(), ServerTimeAt(Time().real)});
}

bool IsAbsent()
{
    return Read().openSince.has_value();
}

void EndAbsence(Ticks backSince)
{
    Count(Read().openSince, ServerTimeAt(backSince));
}

void CountTimeSinceLastRun()
{
    const std::optional<DateTime> lastSave = GameUtil::GetDateTimeFormat(DataManager::Instance()->lastUpdate);
    Count(IsAbsent() ? Read().openSince : lastSave, ServerTimeAt(Time().real));
}

} // namespace game
