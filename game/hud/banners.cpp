/*
 * Shows two passing banners, one for the stage reached and one for a change in combat power. The
 * free functions drop an announcement while the UI is still loading and otherwise pass it to the
 * Banners component. Each banner has its own routine group, so restarting one leaves the other
 * alone, and both run through ShowForAWhile.
 */
#include "game/hud/banners.h"

#include "engine/scene/template.h"
#include "engine/widget/clips.h"
#include "engine/widget/label.h"
#include "game/core/amount_text.h"
#include "game/core/game_manager.h"
#include "game/data/data_manager.h"
#include "game/hud/side_menu.h"
#include "game/hud/ui_control_manager.h"

namespace game {
namespace {

constexpr double ShownSeconds = 4;
// A fixed wait, not the clip's own end: an end clip longer than this is cut off by the hiding.
constexpr double LeavingSeconds = 0.5;
constexpr double LeastChange = 1;
constexpr double LeastChangeWithoutDecimal = 100;
constexpr Color RiseColor{0x25, 0xff, 0x00};
constexpr Color FallColor{0xff, 0x24, 0x00};

Routine ShowForAWhile(View<Clips> banner)
{
    banner.SetActive(true);
    // Hides the banner also when the routine is stopped midway, as LateTick does. The view may be
    // gone by then, hence the check.
    const ScopeGuard hide([banner] {
        if (banner)
            banner.SetActive(false);
    });
    co_await banner->Play("start").Finished();
    co_await Seconds(ShownSeconds);
    banner->Play("end");
    co_await Seconds(LeavingSeconds);
}

class Banners : public HudPanel {
public:
    void AnnounceStage(Text nowStage, double delay) { stageShow.Restart(ShowStage(std::move(nowStage), delay)); }
    void AnnouncePower(bool minus) { powerShow.Restart(ShowPower(minus)); }

    VIEWS(upStageView, stagePanelText, upStatView, allText, newText)

private:
    void AllDispose() override { stageShow.Stop(); }

    /// Beside a side page, the shortcuts stand where the stage's banner does.
    void LateTick() override
    {
        if (upStageView->IsActive() && Hud<SideMenu>().OpenPage())
            stageShow.Stop();
    }

    Routine ShowStage(Text nowStage, double delay)
    {
        co_await Seconds(delay);
        // Set only after the delay, just before the banner appears.
        stagePanelText->SetText(std::move(nowStage));
        co_await ShowForAWhile(upStageView);
    }

    Routine ShowPower(bool minus)
    {
        DataManager& player = *DataManager::Instance();
        const double before = player.powerDmg;
        const Answer<> refreshed;
        player.attr.Refresh({}, [refreshed] { refreshed(); });
        // Pauses until the refresh calls back, so that PowerDmg is not read from old attributes.
        co_await refreshed;

        // What has been told once is not told again when the next screen closes.
        player.powerDmg = player.attr.PowerDmg();
        const double change = player.powerDmg - before;
        // Without an earlier figure there is nothing to compare. A drop from 500 to 480 is told
        // only with minus set; otherwise -20 falls below the least change.
        if (before <= 0 || (minus ? std::abs(change) : change) < LeastChange)
            co_return;
        allText->SetText(Tr("전투력 {0}", GameUtil::GetCommaFormat(player.powerDmg)));
        newText->SetText(PowerChangeText(change));
        co_await ShowForAWhile(upStatView);
    }

    View<Clips> upStageView, upStatView;
    View<Label> stagePanelText, allText, newText;
    RoutineGroup stageShow{this}, powerShow{this};
};

} // namespace

COMPONENT(Banners);

void ShowStageView(Text nowStage, double delay)
{
    if (GameManager::Instance()->isUILoadComplete)
        Hud<Banners>().AnnounceStage(std::move(nowStage), delay);
}

void ShowAtkDmgView(bool minus)
{
    // A call dropped here leaves powerDmg as it was, so the comparison is still open for a later
    // call.
    if (GameManager::Instance()->isUILoadComplete)
        Hud<Banners>().AnnouncePower(minus);
}

Text PowerChangeText(double change)
{
    const double size = std::abs(change);
    // Small changes keep one decimal: 12.34 becomes 12.3. The sign is left out, as arrow and
    // colour tell the direction.
    const std::string amount = size < LeastChangeWithoutDecimal ? fmt::format("{}", std::round(size * 10) / 10)
                                                                : GameUtil::GetCommaFormat(size);
    return change > 0 ? Colored(Raw("▲" + amount), RiseColor) : Colored(Raw("▼" + amount), FallColor);
}

} // namespace game
