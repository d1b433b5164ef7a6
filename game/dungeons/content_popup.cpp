/*
 * Fills the hub's cards and leads from a pressed card into its mode. The table of modes is matched
 * to the cards by position alone, so its order must follow the layout; a card past its end only
 * brings up a toast. Opening sets the locks, while a press asks the mode itself for admission,
 * closes the hub and then shows what comes next. Two flags tell the closing handler why the hub
 * closes.
 */
#include "engine/scene/template.h"
#include "game/core/scene_type.h"
#include "game/core/sleep_state.h"
#include "game/dungeons/dungeon_popups.h"
#include "game/hud/banners.h"
#include "game/raid/lobby_popup.h"
#include "game/raid/raid_rules.h"
#include "game/ui/red_dots.h"
#include "game/ui/stage_gate.h"
#include "game/ui/ui_manager.h"

namespace game {
namespace {

using enum SceneType;

struct HubMode {
    SceneType scene;
    bool mayChangePower = false; ///< So the hub shows the change when it closes.
    bool showsLock = false;      ///< The others tell only whoever presses their card.
};

/// In the order of the layout's cards, which may have more.
constexpr HubMode Modes[] = {
    {.scene = MutationScene, .mayChangePower = true, .showsLock = true},
    {.scene = BuildingScene, .showsLock = true},
    {.scene = SupplyScene, .showsLock = true},
    {.scene = DefenseScene, .showsLock = true},
    {.scene = MimicScene, .showsLock = true},
    {.scene = ForceScene},
    {.scene = InfiniteDefenseScene, .mayChangePower = true},
    {.scene = PrisonScene},
    {.scene = OnlineRaidScene, .mayChangePower = true},
};

/// The hub: a card for each dungeon and for the raid.
class UIPopup_Content : public UIBase {
public:
    VIEWS(card, close)

private:
    struct Card {
        View<Button> face;
        View<> lockView;
        View<Label> lockTxt;
        VIEWS(face, lockView, lockTxt)
    };

    void OnCreated() override
    {
        for (size_t index = 0; index < card.size(); ++index)
            card[index].face->onClick.Listen(*this, [this, index] { ItemClick(index); });
        close->onClick.Listen(*this, [this] { ClosePopup(); });
    }

    void OnActivated() override { ++Service<SleepState>().contentPopups; }
    void OnDeactivated() override { --Service<SleepState>().contentPopups; }

    void Open() override
    {
        RedDotNotificationManager::Instance()->Refresh(RedDotKey::Content);
        for (size_t index = 0; index < card.size(); ++index) {
            // Cards beyond the table stop at the index test, before `Modes` is read. `FindDungeon`
            // can give null, as `ItemClick` allows for, so `showsLock` is only for scenes that
            // have a `DungeonSpec`.
            const bool showsLock = index < std::size(Modes) && Modes[index].showsLock;
            const StageGate gate{showsLock ? FindDungeon(Modes[index].scene)->UnlockStage() : 0};
            card[index].lockView.SetActive(showsLock && !gate.IsOpen());
            card[index].lockTxt->SetText(Tr("스테이지 {0} 이상\n클리어 시 입장 가능", gate.stage));
        }
    }

    // The view is left alone when a mode is about to open, and also when the last card pressed was
    // one that can't change the power, even if it refused entry.
    void Close() override
    {
        if (!isOpeningMode && !contentDefenseView)
            ShowAtkDmgView(false);
    }

    void ItemClick(size_t index)
    {
        contentDefenseView = false;
        if (index >= std::size(Modes))
            return UIManager::Instance()->ShowToast(Tr("준비중입니다."));
        const HubMode mode = Modes[index];
        contentDefenseView = !mode.mayChangePower;
        const DungeonSpec* dungeon = FindDungeon(mode.scene);
        if (dungeon ? !dungeon->Admit() : !AdmitToRaid())
            return;

        // Up only while the hub closes, so that `Close` can tell this from the player leaving. For
        // a mode that may change the power, `contentDefenseView` is false and would not hold the
        // view back.
        isOpeningMode = true;
        ClosePopup();
        isOpeningMode = false;
        dungeon ? ShowDungeon(mode.scene, true) : ShowOnlineRaidFromHub();
    }

    std::vector<Card> card;
    View<Button> close;
    bool contentDefenseView = false; ///< The last card that was pressed has left the combat power alone.
    bool isOpeningMode = false;
};

} // namespace

COMPONENT(UIPopup_Content);

} // namespace game
