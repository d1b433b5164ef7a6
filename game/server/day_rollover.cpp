#include "game/server/day_rollover.h"

#include "game/core/dates.h"
#include "game/core/event_bus.h"
#include "game/data/data_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/server/pending_saves.h"
#include "game/server/record_kinds.h"
#include "game/ui/red_dots.h"

namespace game {
namespace {

using Day = std::optional<std::chrono::local_days>;

/// The server goes on telling the old refresh time until the new day's save has reached it, however long that takes.
struct TurnedDay {
    Day day;
};

Day DayOf(std::string_view time)
{
    const std::optional<DateTime> read = GameUtil::GetDateTimeFormat(time);
    return read ? Day(std::chrono::floor<std::chrono::days>(*read)) : std::nullopt;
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
    saves.SendQuietly({.lists = renewed, .lastRefresh = data.sTime});
}

bool IsNewDay()
{
    const DataManager& data = *DataManager::Instance();
    const Day today = DayOf(data.sTime);
    return today && today != DayOf(data.refreshTime) && today != Service<TurnedDay>().day;
}

void NoteDayTurned()
{
    Service<TurnedDay>().day = DayOf(DataManager::Instance()->sTime);
}

} // namespace game
