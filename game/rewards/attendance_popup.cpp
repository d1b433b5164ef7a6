/*
 * Shows the attendance days as cells grouped in weeks and lets the player claim a day's reward by
 * clicking its cell. A successful claim publishes Receive::Attendance, on which the open popup
 * fills all its cells and gauges again. A cell keeps only its day number and reads the rest afresh
 * from the player's records and the tables.
 */
#include "engine/widget/slider.h"
#include "game/core/amount_text.h"
#include "game/core/audio_manager.h"
#include "game/core/event_bus.h"
#include "game/data/data_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/rewards/board_rules.h"
#include "game/ui/item_card.h"
#include "game/ui/red_dots.h"
#include "game/ui/screen_helpers.h"
#include "game/ui/ui_base.h"

namespace game {
namespace {

/// A day's cell.
class AttendItem : public Component {
public:
    // A day can be claimed when it has a record and a table row, is enabled and has not been
    // received. A received day is marked by its record alone.
    void SetItemData(int shownDay)
    {
        day = shownDay;
        const DBData::Attend* record = DataManager::Instance()->attendList.Find(day);
        const TableData::AttendanceInfo* row = TableManager::Instance()->attendanceInfoData.GetAttendance(day);
        dayTxt->SetText(Tr("{0}일차", day));
        reward.SetActive(record && row);
        enabledPanel.SetActive(record && row && record->isEnabled && !record->isReceive);
        rewardPanel.SetActive(record && record->isReceive);
        if (row)
            reward->Show(row->goods_type, row->goods_code, Raw("x" + GameUtil::GetSeparatedDigits(row->goods_count)));
    }

    VIEWS(dayTxt, reward, enabledPanel, rewardPanel)

private:
    void OnCreated() override
    {
        Owner().GetOrAdd<Button>().onClick.Listen(*this, [this] { OnClicked(); });
    }

    void OnClicked() const
    {
        // The claim is judged by the server's time, not by the device's clock.
        const auto claim = [this](PlayerData& player, const Tables& tables) {
            return ClaimAttendance(player, tables, day, DataManager::Instance()->sTime);
        };
        // The lock is tested first, so a locked menu never gets as far as settling. If either test
        // fails there is no sound and no refresh.
        if (GameUtil::IsMenuLock(MenuLock::ATTEND_LOCK, true) || !Settle(claim, "출석 보상이 완료되었습니다."))
            return;
        PlaySound(Sfx::Get);
        Publish(Receive::Attendance);
    }

    View<Label> dayTxt;
    View<RewardSlot> reward;
    View<> enabledPanel, rewardPanel;
    int day = 0;
};

class UIPopup_Attendance : public UIPop {
public:
    void Open() override
    {
        NoteSeen();
        Refresh();
    }

    /// Midnight may have opened another day before the player's eyes.
    void Close() override { NoteSeen(); }

    VIEWS(week, close)

private:
    // A week has a fixed number of cells, while the number of weeks is left to the vector.
    struct Week {
        std::array<View<AttendItem>, DaysOfAWeek> day;
        View<Gauge> gauge;
        VIEWS(day, gauge)
    };

    void OnCreated() override
    {
        SubscribeWhileShown(*this, Receive::Attendance, [this] { Refresh(); });
        close->onClick.Listen(*this, [this] { ClosePopup(); });
    }

    static void NoteSeen() { RedDotNotificationManager::Instance()->OffNotification(RedDotKey::Attendance); }

    void Refresh() override
    {
        // Both counters run on across the weeks and are raised before use, so weeks and days count
        // from 1. With seven cells a week, the second week starts at day 8.
        for (int number = 0, day = 0; const Week& each : week) {
            each.gauge->SetValue(AttendedDays(*DataManager::Instance(), ++number) / DaysOfAWeek);
            for (const View<AttendItem>& cell : each.day)
                cell->SetItemData(++day);
        }
    }

    std::vector<Week> week;
    View<Button> close;
};

} // namespace

COMPONENT(AttendItem);
COMPONENT(UIPopup_Attendance);

} // namespace game
