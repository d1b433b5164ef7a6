#include "game/server/day_rollover.h"

#include "game/core/dates.h"
#include "game/core/event_bus.h"
#include "game/data/data_manager.h"
#include "game/data/record_kinds.h"
#include "game/data/tables/table_manager.h"
#include "game/server/network_manager.h"
#include "game/server/pending_saves.h"
#include "game/server/time_away.h"
#include "game/ui/red_dots.h"

namespace game {
namespace {

/// The server goes on telling the old refresh time until the new day's save has reached it, however long that takes.
struct TurnedDay {
    std::optional<DateTime> at;
};

struct LoadedRanks {
    std::optional<DateTime> at;
};

std::optional<DateTime> ServerTime()
{
    return GameUtil::GetDateTimeFormat(DataManager::Instance()->sTime);
}

/// Whether the daily records are of a day before that of `now`.
bool IsNewDayAt(std::optional<DateTime> now)
{
    const std::optional<DateTime> turned = Service<TurnedDay>().at;
    const auto last = turned ? turned : GameUtil::GetDateTimeFormat(DataManager::Instance()->refreshTime);
    return now && (!last || GameUtil::HasDayTurned(*last, *now));
}

void ShowNewDay(const std::set<Upload>& renewed)
{
    RedDotNotificationManager& dots = *RedDotNotificationManager::Instance();
    Publish(UI::AdsGachaViewRefresh);
    if (renewed.contains(Upload::Attend)) {
        Publish(Receive::Attendance);
        dots.OnNotification(RedDotKey::Attendance);
    }
    if (renewed.contains(Upload::QuestToday))
        Publish(List::Quest, false);
    if (renewed.contains(Upload::EventQuest))
        Publish(List::EventQuest, false);
    if (renewed.contains(Upload::DayPass)) {
        Publish(List::PassInDay);
        Publish(List::Quest, true);
    }
    if (renewed.contains(Upload::DailyDungeon))
        Publish(ResetDungeon::PlayCountRefresh);
    dots.DayResetRedDotSetting();
}

} // namespace

void CheckNextDayInitData()
{
    DataManager& data = *DataManager::Instance();
    PendingSaves& saves = *PendingSaves::Instance();
    if (data.refreshTime.empty() || !saves.savedGoods || !IsNewDay())
        return;

    NoteDayTurned();
    data.adrand = {};
    const std::set<Upload> renewed = TurnDay(data, *TableManager::Instance());
    ShowNewDay(renewed);
    saves.SendQuietly({.lists = renewed, .lastRefresh = data.sTime, .tag = "init_today_refresh"});
}

bool IsNewDay()
{
    return IsNewDayAt(ServerTime());
}

void NoteDayTurned()
{
    Service<TurnedDay>().at = ServerTime();
}

void NoteRanksLoaded()
{
    Service<LoadedRanks>().at = ServerTime();
}

bool AreRanksOutdated()
{
    const std::optional<DateTime> now = ServerTime(), loaded = Service<LoadedRanks>().at;
    return now && loaded && GameUtil::StartOfWeek(*now) != GameUtil::StartOfWeek(*loaded);
}

Routine FollowTheDay()
{
    while (true) {
        co_await RealSeconds(1);
        if (IsNewDayAt(ServerTimeAt(Time().real)))
            co_await NetworkManager::API().LoadMyRank(); // Its reply turns the day, and brings the day's ranks.
    }
}

} // namespace game
