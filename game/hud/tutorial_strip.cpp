/*
 * Leads a newcomer through the tutorial steps one by one and pays for each. The current step isn't
 * stored: `Mission::Current` looks it up afresh in the player's records whenever the strip is
 * redrawn or pressed. A step goes from reached to `isComplete`, which `Show` sets, and then to
 * `isAchieve`, which `Claim` sets and which brings up the next step.
 */
#include "engine/scene/template.h"
#include "engine/widget/button.h"
#include "game/core/audio_manager.h"
#include "game/data/data_manager.h"
#include "game/data/quest_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/flow/mode_spec.h"
#include "game/hud/hud_panel.h"
#include "game/server/pending_saves.h"
#include "game/ui/goods_icons.h"
#include "game/ui/red_dots.h"
#include "game/ui/screen_helpers.h"
#include "game/ui/ui_manager.h"

namespace game {
namespace {

constexpr double PauseAfterClick = 0.5;

/// The newcomer's first step that is not claimed yet.
struct Mission {
    // Refers to the player's own record, so what `Show` and `Claim` write goes straight into his
    // data, even through a const Mission. Don't keep a Mission longer than the list it points
    // into.
    DBData::Tutorial& record;
    const TableData::Tutorial& row;

    static std::optional<Mission> Current()
    {
        // The order of the list decides which step comes first. A step without a row in the table
        // is passed over, so it can't block those after it.
        for (DBData::Tutorial& step : DataManager::Instance()->tutorials)
            if (step.type.empty() && !step.isAchieve)
                if (const auto* row = TableManager::Instance()->tutorialData.Find("", step.code))
                    return Mission{step, *row};
        return std::nullopt;
    }

    // With a goal of 5, a progress of 5 is enough.
    bool IsReached() const { return record.progress >= row.goal; }
    bool IsLast() const { return row.code == CodeOf(TutorialType::TUTORIAL_LAST_NEWBIE_QUEST); }

    void Claim() const
    {
        const GoodsReceipt receipt =
            GameUtil::ReceiveGoodsItems(*DataManager::Instance(), *TableManager::Instance(),
                                        std::array{GameUtil::RewardLine(row.compensation_type, "", row.compensation)});
        // Sets both flags, because the last mission is claimed without passing through `Show`.
        // `isAchieve` is what makes `Current` move on, so a claimed step can't be paid twice.
        record.isComplete = record.isAchieve = true;
        // Before the save goes out, which has to carry it: no second claim will count it.
        if (IsLast())
            QuestManager::AddGuideProgressPoint(GuideType::GUIDE_NEWBIE_TUTORIAL_CLEAR, 1);
        // The claimed step and the money go in one request, so the reward and its mark are sent
        // together.
        PendingSaves::Instance()->Send({.lists = {Upload::Tutorial}, .money = true});
        RedDotNotificationManager::Instance()->Refresh(receipt);
        PlaySound(Sfx::Get);
    }
};

/// Shows the newcomer's current mission, and pays its reward when it is pressed.
class TutorialStrip : public HudPanel {
public:
    VIEWS(completeBtn, title, task, done, rewardImg, rewardCount)

private:
    void OnCreated() override
    {
        Subscribe<bool>(*this, List::Tutorial, [this](bool) { NotifyTutorialView(); });
        completeBtn->OnBusyClick(*this, PauseAfterClick, [this] { GetTutorialRewards(); });
    }

    void Setup(bool) override { NotifyTutorialView(); }

    void NotifyTutorialView()
    {
        const std::optional<Mission> mission = Mission::Current();
        // With no mission left the strip is hidden, as it is in modes whose HUD has no tutorial.
        completeBtn.SetActive(mission && !mission->IsLast() && CurrentHud().tutorial);
        // The last mission is never shown, so it claims itself.
        if (mission && mission->IsLast() && mission->IsReached())
            mission->Claim();
        else if (mission)
            Show(*mission);
        Publish(NotificationType::Check, std::string());
    }

    void Show(const Mission& mission)
    {
        // The exchange returns the old flag, so the save is asked for only the first time a
        // reached step is shown. For an unreached step the flag isn't touched.
        if (mission.IsReached() && !std::exchange(mission.record.isComplete, true))
            PendingSaves::Instance()->SendSoon({.lists = {Upload::Tutorial}});
        done.SetActive(mission.IsReached());
        title->SetText(Tr(mission.row.name, mission.record.progress));
        task->SetText(Tr(mission.row.desc));
        LoadGoodsImg(*rewardImg, mission.row.compensation_type);
        rewardCount->SetText(Raw(std::to_string(mission.row.compensation)));
    }

    void GetTutorialRewards()
    {
        if (GameUtil::IsMenuLock(MenuLock::QUEST_TUTORIAL, true))
            return;
        const std::optional<Mission> mission = Mission::Current();
        if (!mission)
            return UIManager::Instance()->ShowToast(Tr("업무 보상이 불가능한 상태입니다."), Sfx::Error);
        // Tests the stored flag and not the progress, so the step must have been shown as reached
        // before it can be claimed.
        if (!mission->record.isComplete)
            return UIManager::Instance()->ShowToast(Tr("임무 완료 후 보상 수령이 가능합니다."), Sfx::Error);
        mission->Claim();
        // Redraws at once with the next step, or hides the strip if none is left.
        NotifyTutorialView();
    }

    View<Button> completeBtn;
    View<Label> title, task, rewardCount;
    View<Image> rewardImg;
    View<> done;
};

} // namespace

COMPONENT(TutorialStrip);

} // namespace game
