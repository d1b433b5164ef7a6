/*
 * Counts down the seconds of idleness and opens the sleep screen at the end. The count lives in
 * the shared `SleepState`, so other code can reset or pause it while the routine here only takes
 * it down. Setup and `sleepCheckWanted` start the count, and disposal or a false from that event
 * stops it.
 */
#include "game/hud/sleep_check.h"

#include "engine/scene/template.h"
#include "game/core/audio_manager.h"
#include "game/core/game_manager.h"
#include "game/core/sleep_state.h"
#include "game/flow/mode_spec.h"
#include "game/hud/hud_panel.h"
#include "game/server/synchronous_manager.h"
#include "game/ui/popup_openers.h"
#include "game/ui/ui_type.h"

namespace game {
namespace {

/// Opens the sleep screen when the player has touched nothing for long enough.
class SleepCheck : public HudPanel {
    void OnCreated() override
    {
        SynchronousManager::Instance()->sleepCheckWanted.Listen(
            *this, [this](bool isWanted) { isWanted ? Setup(false) : AllDispose(); });
    }

    void Setup(bool) override
    {
        counting.Stop();
        RestartSleepCountdown();
        // In a mode that doesn't fall asleep, the old count stays stopped and no new one begins.
        if (CurrentHud().fallsAsleep)
            counting.Restart(CountDown());
    }

    void AllDispose() override { counting.Stop(); }

    Routine CountDown()
    {
        SleepState& sleep = Service<SleepState>();
        while (true) {
            // A player who is choosing a dungeon is not idle, and a time below 0 means never.
            const bool isPaused = sleep.sleepMode || sleep.contentPopups > 0;
            // The first step is taken at once: a time of 3 goes to 2, 1 and 0 on passes at 0, 1
            // and 2 seconds, and the screen opens on the third. The count goes down only if both
            // earlier tests hold, so a pause keeps the time left.
            if (!isPaused && sleep.sleepModeTime >= 0 && --sleep.sleepModeTime < 1) {
                // Reset before the popup is checked, so the count starts afresh even when the
                // popup isn't loaded.
                RestartSleepCountdown();
                if (UIManager::Instance()->IsLoaded(UIType::PopupSleepMode))
                    PressSleepButton();
            }
            co_await Seconds(1);
        }
    }

    RoutineGroup counting{this};
};

} // namespace

COMPONENT(SleepCheck);

void PressSleepButton()
{
    if (!GameManager::Instance()->IsBattleScene())
        return UIManager::Instance()->ShowToast(Tr("스테이지에서만 사용 가능합니다."), Sfx::Error);
    ShowSleepMode();
    PlaySound(Sfx::Click);
}

} // namespace game
