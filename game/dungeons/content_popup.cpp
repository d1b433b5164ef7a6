#include "engine/scene/template.h"
#include "game/core/audio_manager.h"
#include "game/core/sleep_state.h"
#include "game/data/data_manager.h"
#include "game/dungeons/dungeon_popups.h"
#include "game/hud/banners.h"
#include "game/ui/popup_openers.h"
#include "game/ui/red_dots.h"
#include "game/ui/stage_gate.h"

namespace game {
namespace {

using enum SceneType;

constexpr StageGate RaidGate{160, "160스테이지 돌파 완료 후 연합레이드가 활성화됩니다.", Sfx::Error};

struct HubMode {
    SceneType scene;
    bool showsLock = false;      ///< Else only a press tells of its gate.
    bool mayChangePower = false; ///< So the hub shows the change when it closes.
};

/// In the order of the layout's cards.
constexpr HubMode Modes[] = {
    {.scene = MutationScene, .showsLock = true, .mayChangePower = true},
    {.scene = BuildingScene, .showsLock = true},
    {.scene = SupplyScene, .showsLock = true},
    {.scene = DefenseScene, .showsLock = true},
    {.scene = MimicScene, .showsLock = true},
    {.scene = ForceScene},
    {.scene = InfiniteDefenseScene, .mayChangePower = true},
    {.scene = PrisonScene},
    {.scene = OnlineRaidScene, .mayChangePower = true},
};

bool AdmitToRaid()
{
    const DataManager& player = *DataManager::Instance();
    if (player.IsMenuLock(MenuLock::DUNGEON9)) {
        UIManager::Instance()->ShowToast(Tr("점검을 위해서 연합레이드 입장이 제한됩니다."));
        return false;
    }
    if (player.raidLock == "Y")
        return TurnAway("23시50분부터 0시10분까지 연합레이드 입장이 불가합니다.");
    return RaidGate.Admit();
}

/// The hub: a card for each dungeon and for the raid.
class UIPopup_Content : public UIBase {
public:
    VIEWS(card)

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
            card[index].face->onClick.Listen(*this, [this, index] { ItemClick(Modes[index]); });
    }

    void OnActivated() override { ++Service<SleepState>().contentPopups; }
    void OnDeactivated() override { --Service<SleepState>().contentPopups; }

    void Open() override
    {
        RedDotNotificationManager::Instance()->Refresh(RedDotKey::Content);
        for (size_t index = 0; index < card.size(); ++index) {
            const HubMode& mode = Modes[index];
            const bool isLocked = mode.showsLock && !DungeonOf(mode.scene).IsOpen();
            card[index].lockView.SetActive(isLocked);
            if (isLocked)
                card[index].lockTxt->SetText(
                    Tr("스테이지 {0} 이상\n클리어 시 입장 가능", DungeonOf(mode.scene).UnlockStage()));
        }
    }

    void Close() override
    {
        if (!isOpeningMode && !contentDefenseView)
            ShowAtkDmgView(false);
    }

    void ItemClick(HubMode mode)
    {
        contentDefenseView = !mode.mayChangePower;
        const DungeonSpec* dungeon = FindDungeon(mode.scene);
        if (dungeon ? !dungeon->Admit() : !AdmitToRaid())
            return;

        isOpeningMode = true;
        ClosePopup();
        isOpeningMode = false;
        dungeon ? ShowDungeon(mode.scene, true) : ShowPopup(UIType::PopupOnlineRaid);
    }

    std::array<Card, std::size(Modes)> card;
    bool contentDefenseView = false; ///< The last card that was pressed has left the combat power alone.
    bool isOpeningMode = false;
};

} // namespace

COMPONENT(UIPopup_Content);

} // namespace game
