/*
 * Switches between the tabs of the growth page and turns the player back from one whose stage is
 * not yet reached. A tab's index links its toggle, its entry in TabGates and its page, so the
 * three must keep the same order.
 */
#include "engine/draw/screen.h"
#include "engine/scene/template.h"
#include "engine/widget/toggle.h"
#include "game/core/audio_manager.h"
#include "game/data/quest_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/ui/stage_gate.h"
#include "game/ui/ui_base.h"

namespace game {
namespace {

using TableData::CommonData;

struct TabGate {
    int (CommonData::*unlockStage)() const = nullptr;
    std::string_view refusal = "";
};

// The first entry has no getter, so Admits lets that tab through.
constexpr TabGate TabGates[] = {
    {},
    {&CommonData::GetJobUnlockStage, "{0}스테이지 돌파 완료 후 직급이 활성화됩니다."},
    {&CommonData::GetConnectUnlockStage, "{0}스테이지 돌파 완료 후 커넥터가 활성화됩니다."},
    {&CommonData::GetAbilityUnlockStage, "{0}스테이지 돌파 완료 후 코어가 활성화됩니다."},
    {&CommonData::GetPrisonUnlockStage, "무한의 감옥 해금 후 활성화됩니다."},
};
constexpr int TitleTab = 4;

bool Admits(const TabGate& gate)
{
    const CommonData& common = TableManager::Instance()->commonData;
    return !gate.unlockStage || StageGate{(common.*gate.unlockStage)(), gate.refusal, Sfx::Error}.Admit();
}

/// The side page "stats": five tabs, four of which open with a stage.
class UIElement_Conect : public UIBase {
public:
    /// A finger that holds a button in a list may stray this far before the list scrolls instead.
    float dragThresholdCM = 0.5f;
    FIELDS(dragThresholdCM)
    VIEWS(tabs, page)

private:
    void OnCreated() override
    {
        // Converted from centimetres, so the finger's way is the same on different screens. The
        // threshold belongs to a shared service and not to this page.
        Service<Pointers>().dragThreshold = dragThresholdCM * Service<Screen>().UnitsPerCentimetre();
        tabs->onChanged.Listen(*this, [this](int tab) { TapButton(tab); });
    }

    void TapButton(int tab)
    {
        PlaySound(Sfx::Click);
        // The toggle has already moved, so it is set back to the old tab. Notifying nobody keeps
        // that from calling TapButton again.
        if (!Admits(TabGates[tab]))
            return tabs->Select(tapNumber, Notify::Nobody);

        if (tab == TitleTab)
            QuestManager::AddGuideProgressPoint(GuideType::GUIDE_AUTHORITY, 1);
        // Hides the old page and records the new one in a single step. Hiding before showing
        // leaves the page visible when both are the same.
        page[std::exchange(tapNumber, tab)].SetActive(false);
        page[tab].SetActive(true);
    }

    View<ToggleGroup> tabs;
    std::array<View<>, std::size(TabGates)> page;
    int tapNumber = 0;
};

} // namespace

COMPONENT(UIElement_Conect);

} // namespace game
