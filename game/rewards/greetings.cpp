// The board with the server's notices, which greets a player who has signed in, and the board of attendance.

#include "engine/net/http.h"
#include "engine/widget/list_view.h"
#include "engine/widget/toggle.h"
#include "game/account/links.h"
#include "game/core/amount_text.h"
#include "game/core/audio_manager.h"
#include "game/core/prefs_util.h"
#include "game/data/data_manager.h"
#include "game/data/quest_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/hud/arrival.h"
#include "game/rewards/board_rules.h"
#include "game/server/network_manager.h"
#include "game/ui/item_card.h"
#include "game/ui/popup_openers.h"
#include "game/ui/red_dots.h"
#include "game/ui/screen_helpers.h"
#include "game/ui/ui_type.h"

namespace game {
namespace {

/// A notice's banner. Its title stands in until the picture has come.
class EventItem : public Component {
public:
    void SetItemData(const DBData::Event& notice)
    {
        link = notice.link;
        titleTxt->SetText(Raw(notice.title));
        // Restarting ends the load of the former notice, whose picture could otherwise land on a
        // row that now shows another.
        download.Restart(LoadImage(notice.image));
    }

    VIEWS(productImage, titleTxt)

private:
    void OnCreated() override
    {
        Owner().GetOrAdd<Button>().onClick.Listen(*this, [this] {
            PlaySound(Sfx::Click);
            if (!link.empty())
                World::Current().platform.openWebPage(link);
        });
    }

    // The address is taken by value, since the routine goes on after the caller's notice may be
    // gone.
    Routine LoadImage(std::string address)
    {
        // The old picture goes first, so a blank address or a failed fetch leaves the title
        // standing.
        Show(nullptr);
        if (address.empty())
            co_return;
        if (const HttpReply reply = co_await Fetch({.address = address}); reply.IsOk())
            Show(DecodeSprite(reply.body));
    }

    void Show(SpritePtr banner)
    {
        // The banner is tested before it is moved away; the other way round, the test would no
        // longer see the picture.
        titleTxt.SetActive(!banner);
        productImage->SetSprite(std::move(banner));
    }

    View<Image> productImage;
    View<Label> titleTxt;
    std::string link;
    RoutineGroup download{this};
};

class UIPopup_Event : public UIPop {
public:
    void SetData(std::vector<DBData::Event> all)
    {
        // The callback keeps its own copy of the notices, so rows can still be filled after
        // SetData has returned.
        notices->Show<EventItem>(all.size(), [all](EventItem& row, int index) { row.SetItemData(all[index]); });
        // Nobody is notified, for the handler would play a click that the player never made. What
        // it would have stored is done by the next line.
        checkbox->SetOn(false, Notify::Nobody);
        PutOff(false);
        QuestManager::AddTutorialProgressPoint(TutorialType::TUTORIAL_ROULETTE, 1);
    }

    /// The banners are large, and the board is not shown again in this run.
    void Close() override
    {
        // A blank notice makes the row drop its picture and its link, and stops a download that is
        // still running.
        for (EventItem* row : Owner().FindAll<EventItem>())
            row->SetItemData({});
    }

    VIEWS(notices, checkbox, community, close)

private:
    void OnCreated() override
    {
        checkbox->onChanged.Listen(*this, [](bool isOn) {
            PutOff(isOn);
            PlaySound(Sfx::Click);
        });
        community->onClick.Listen(*this, OpenOfficialCommunity);
        close->onClick.Listen(*this, [this] { ClosePopup(); });
    }

    // Ticking the box stores the server's present time, and clearing it overwrites that with an
    // empty text.
    static void PutOff(bool forADay)
    {
        PlainSettings().Set(NoticeSkipDateKey, forADay ? DataManager::Instance()->sTime : std::string());
    }

    View<ListView> notices;
    View<Toggle> checkbox;
    View<Button> community, close;
};

/// A day's cell.
class AttendItem : public Component {
public:
    void SetItemData(int shownDay)
    {
        // Kept for the click, which claims the day that the cell shows at that moment.
        day = shownDay;
        const DBData::Attend* record = DataManager::Instance()->attendList.Find(day);
        const TableData::AttendanceInfo* row = TableManager::Instance()->attendanceInfoData.GetAttendance(day);
        dayTxt->SetText(Tr("{0}일차", day));
        reward.SetActive(record && row);
        // An open day that is still unclaimed shows enabledPanel and a claimed one rewardPanel.
        // The two can't show together, since they need opposite values of isReceive; a day that
        // isn't open yet shows just its reward.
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
        // Capturing this is fine because Settle runs the rule before it returns and doesn't keep
        // it.
        const auto claim = [this](PlayerData& player, const Tables& tables) {
            return ClaimAttendance(player, tables, day, DataManager::Instance()->sTime);
        };
        // The lock is asked first, so a locked menu ends the click before anything is claimed.
        if (GameUtil::IsMenuLock(MenuLock::ATTEND_LOCK, true) || !Settle(claim, "출석 보상이 완료되었습니다."))
            return;
        PlaySound(Sfx::Get);
        // The cell doesn't redraw itself: the popup listens for this and refreshes its cells and
        // gauges together.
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
    struct Week {
        std::array<View<AttendItem>, DaysOfAWeek> day;
        View<Gauge> gauge;
        VIEWS(day, gauge)
    };

    void OnCreated() override
    {
        Subscribe(*this, Receive::Attendance, [this] {
            // A hidden popup can skip this, as Open refreshes it anyway.
            if (Owner().IsActive())
                Refresh();
        });
        close->onClick.Listen(*this, [this] { ClosePopup(); });
    }

    static void NoteSeen() { RedDotNotificationManager::Instance()->OffNotification(RedDotKey::Attendance); }

    void Refresh() override
    {
        // The day runs on across the weeks, so the second week gets days 8 to 14, and the order of
        // the week views decides which days they show. The gauge takes a share of the week: 2.5
        // days fill 2.5 / 7 of it.
        for (int number = 0, day = 0; const Week& each : week) {
            each.gauge->SetValue(AttendedDays(*DataManager::Instance(), ++number) / DaysOfAWeek);
            for (const View<AttendItem>& cell : each.day)
                cell->SetItemData(++day);
        }
    }

    std::vector<Week> week;
    View<Button> close;
};

// Without a reply the popup isn't opened, so the wait below ends at once. Otherwise the task lasts
// until the player has closed the board, and whoever awaits it goes on only then.
Task<> ShowNotices(TimeSpan)
{
    if (const Reply<DBData::EventData> notices = co_await NetworkManager::API().LoadEvent())
        ShowPopup<UIPopup_Event>(UIType::PopupEvent, notices->data);
    co_await Until([] { return !UIManager::Instance()->IsOpenUI(UIType::PopupEvent); });
}

// Nothing calls ShowNotices by name; constructing this object ties it to its arrival step.
const OnArrival joined(ArrivalStep::NoticeBoard, ShowNotices);

} // namespace

COMPONENT(EventItem);
COMPONENT(UIPopup_Event);
COMPONENT(AttendItem);
COMPONENT(UIPopup_Attendance);

} // namespace game
