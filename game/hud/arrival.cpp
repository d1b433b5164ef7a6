/*
 * Collects the greeting popups that features register and shows those that are due. OnArrival
 * objects fill a map keyed by step; the EventPopup event, carrying the time away, makes Arrival
 * walk that map in enum order. Each popup must finish before the next is considered, and
 * isDoneShowingPopup is raised along the way.
 */
#include "game/hud/arrival.h"

#include "engine/scene/template.h"
#include "game/core/dates.h"
#include "game/core/game_manager.h"
#include "game/core/plain_text.h"
#include "game/core/prefs_util.h"
#include "game/data/data_manager.h"
#include "game/hud/hud_panel.h"
#include "game/ui/red_dots.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_type.h"

namespace game {
namespace {

std::map<ArrivalStep, ArrivalPopup>& Popups()
{
    // Built on first use, so OnArrival constants in other source files can register in whatever
    // order they are initialised, and it outlives them for their destructors.
    static std::map<ArrivalStep, ArrivalPopup> joined;
    return joined;
}

bool IsNoticeBoardDue()
{
    const DataManager& data = *DataManager::Instance();
    const auto now = GameUtil::GetDateTimeFormat(data.sTime);
    const auto skipped = GameUtil::GetDateTimeFormat(PlainSettings().Get<std::string>(NoticeSkipDateKey).value_or(""));
    // A day is 24 hours: put off at 10:00, the board is due again at 10:00 the next day. If either
    // time is missing, only noticeView decides.
    return GameUtil::IsTrue(data.noticeView) && (!now || !skipped || *now - *skipped >= std::chrono::days(1));
}

bool IsDue(ArrivalStep step, TimeSpan timeAway)
{
    // A new step needs its own case, as nothing is returned after the switch.
    switch (step) {
    case ArrivalStep::NoticeBoard: return IsNoticeBoardDue();
    case ArrivalStep::OfflineReward: return timeAway > TimeSpan(0);
    case ArrivalStep::RaidReward: return true;
    }
}

bool IsAGreetingOpen()
{
    return std::ranges::any_of(
        std::array{UIType::PopupEvent, UIType::PopupOfflineReward, UIType::PopupOnlineRaid_Clear},
        [](UIType popup) { return UIManager::Instance()->IsOpenUI(popup); });
}

Routine Run(ArrivalPopup popup, TimeSpan timeAway)
{
    co_await popup(timeAway);
}

class Arrival : public HudPanel {
    void OnCreated() override
    {
        Subscribe<TimeSpan>(*this, UI::EventPopup, [this](TimeSpan timeAway) {
            RedDotNotificationManager::Instance()->StartRedDotSetting();
            GameManager::Instance()->isInitUserData = true;
            Start(ShowPopups(timeAway));
        });
    }

    Routine ShowPopups(TimeSpan timeAway)
    {
        bool& isDone = GameManager::Instance()->isDoneShowingPopup;
        for (const auto [step, popup] : Popups()) {
            if (!popup || !IsDue(step, timeAway))
                continue;
            // Each is a routine of its own, so that one that fails takes none of the others with it.
            const RoutineHandle showing = Start(Run(popup, timeAway));
            // Waits for a window or for the routine's end, since a popup may finish without
            // showing anything.
            co_await Until([showing] { return !showing.IsRunning() || IsAGreetingOpen(); });
            // Still running here means a window is open; otherwise the flag is left to the next
            // step.
            isDone = isDone || showing.IsRunning();
            co_await showing.Finished();
        }
        isDone = true;
    }
};

} // namespace

COMPONENT(Arrival);

OnArrival::OnArrival(ArrivalStep step, ArrivalPopup popup) : step(step), replaced(std::exchange(Popups()[step], popup))
{}

OnArrival::~OnArrival()
{
    // Restores the step's earlier popup, or null, which ShowPopups skips. Two objects for one step
    // must therefore go in reverse order of creation.
    Popups()[step] = replaced;
}

} // namespace game
