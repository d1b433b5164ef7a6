/*
 * Shows the buttons that belong to the spot of the town where the player stands. Contact events
 * carry a trigger's tag to StandOn, which stores it in `spot`, and ShowButtons then derives the
 * visibility of every button from that one field. The tables at the top turn a tag into what the
 * enter button opens or how many draws a machine sells. The boss's spot is drawn anew each frame,
 * since its text follows the state of TownBattleManager. Whenever something is shown, the fight's
 * controls are covered.
 */
#include "engine/scene/template.h"
#include "game/avatar/network_player.h"
#include "game/battle/fight_controls.h"
#include "game/core/audio_manager.h"
#include "game/core/constants.h"
#include "game/data/data_manager.h"
#include "game/dungeons/dungeon_popups.h"
#include "game/hud/main_menu.h"
#include "game/hud/scene_moves.h"
#include "game/hud/side_menu.h"
#include "game/hud/ui_control_manager.h"
#include "game/town/town_battle_manager.h"
#include "game/town/town_elements.h"
#include "game/town/vending_panel.h"
#include "game/ui/popup_openers.h"
#include "game/ui/refusal.h"
#include "game/ui/screen_helpers.h"
#include "game/ui/ui_type.h"

namespace game {
namespace {

// The spots go by the tags of their triggers on the map.
constexpr std::string_view StageSpot = "townstage";
constexpr std::string_view BossSpot = "townboss";

// The tag of a machine's trigger leads to the number of draws one press buys there: at "slot2" the
// panel is told 10.
const std::map<std::string_view, int> DrawsOfMachine = {{"slot1", 1}, {"slot2", 10}, {"slot3", 50}};

void ShowStore()
{
    ShowPopup(UIType::PopupStore);
    PlaySound(Sfx::Click);
}

// Admit is asked first, so a refused dungeon neither opens its popup nor clicks.
void ShowEntryOf(SceneType dungeon)
{
    if (!DungeonOf(dungeon).Admit())
        return;
    ShowDungeon(dungeon, false);
    PlaySound(Sfx::Click);
}

void TellOfBuildingWork()
{
    if (!GameUtil::IsMenuLock(MenuLock::DAMAGEMETER, true))
        TellRefusal("업데이트 예정입니다.");
}

// Tags whose spots show the enter button, with what its press does. The stage is raised to at
// least 1, so an account at stage 0 still enters stage 1.
const std::map<std::string_view, void (*)()> Entrances = {
    {StageSpot, [] { EnterQuickStage(std::max<int64_t>(DataManager::Instance()->account.stage, 1)); }},
    {"townstore", ShowStore},
    {"towncostume", ShowCostume},
    {"towncafe", ShowEvent},
    {"townbuilding", [] { ShowEntryOf(SceneType::BuildingScene); }},
    {"townsupply", [] { ShowEntryOf(SceneType::SupplyScene); }},
    {"towndefense", [] { ShowEntryOf(SceneType::DefenseScene); }},
    {"townmutation", [] { ShowEntryOf(SceneType::MutationScene); }},
    {"townDamageMeter", TellOfBuildingWork},
};

/// What the summoning button says under its name; none while there is nothing to summon or to wait for.
std::optional<Text> SummonsState()
{
    const TownBattleManager* event = TownBattleManager::Instance();
    if (!event || event->Boss())
        return std::nullopt;
    // Before a summoning the text counts the players present against the most, as in "인원 2/4" for
    // two of four.
    if (event->GameState() == MultiGameState::None)
        return Tr("인원 {0}/{1}", NetworkPlayer::All().size(), event->BossSummonPlayerMaxCount());
    // A fight in any state but the finished one has no text, which hides the button.
    if (event->GameState() != MultiGameState::GameFinish)
        return std::nullopt;
    // Whole seconds, rounded down and never negative: 125.9 gives "02:05".
    const int seconds = static_cast<int>(std::max(event->RestSecondsLeft(), 0.f));
    return Raw(fmt::format("{:02}:{:02}", seconds / 60, seconds % 60));
}

void GetLoadTownBossSummon()
{
    if (TownBattleManager* event = TownBattleManager::Instance())
        event->BossSummon();
}

/// While the player stands on one of the town's spots, its buttons take the place of the fight's.
class TownPanels : public HudPanel {
public:
    void AllDispose() override { StandOn(""); }

    VIEWS(cover, enterGroup, enterBtn, stageEnterBtn, slotGroup, townBossBtn, townBossState)

private:
    void OnCreated() override
    {
        Subscribe<std::string>(*this, AvatarContact::Entered, [this](const std::string& tag) {
            // The boss is fought across the edge of its spot, so walking over that edge must not end a held attack.
            if (tag != BossSpot)
                Hud<FightControls>().LetGo();
            // Tags of other triggers are ignored, so touching one leaves the present spot and its
            // buttons as they are.
            if (Entrances.contains(tag) || DrawsOfMachine.contains(tag) || tag == BossSpot)
                StandOn(tag);
        });
        Subscribe<std::string>(*this, AvatarContact::Left, [this](const std::string& tag) {
            // Where two spots overlap, the second may be entered before the first is left. The
            // late farewell of the first then must not clear the second's buttons.
            if (tag == spot)
                StandOn("");
        });

        // The spot is looked up at the press, not when listening begins, so one listener serves
        // all entrances.
        enterBtn->onClick.Listen(*this, [this] {
            if (Entrances.contains(spot))
                Entrances.at(spot)();
        });
        stageEnterBtn->onClick.Listen(*this, [] { Hud<SideMenu>().OpenSideView(SidePage::Stage); });
        townBossBtn->onClick.Listen(*this, GetLoadTownBossSummon);
    }

    void LateTick() override
    {
        // Only the boss's button changes while the player stands still, with the player count, the
        // state and the countdown.
        if (spot == BossSpot)
            ShowButtons();
    }

    void StandOn(std::string_view tag)
    {
        spot = tag;
        ShowButtons();
    }

    void ShowButtons()
    {
        const bool isEntrance = Entrances.contains(spot);
        enterGroup.SetActive(isEntrance);
        stageEnterBtn.SetActive(spot == StageSpot);

        const bool isMachine = DrawsOfMachine.contains(spot);
        slotGroup.SetActive(isMachine);
        if (isMachine)
            slotGroup->SetDraws(DrawsOfMachine.at(spot));

        const std::optional<Text> summons = spot == BossSpot ? SummonsState() : std::nullopt;
        townBossBtn.SetActive(summons.has_value());
        if (summons)
            townBossState->SetText(*summons);

        // Acts on a change only, so the calls from LateTick do not cover the controls again in
        // each frame.
        if (const bool covers = isEntrance || isMachine || summons; covers != cover->IsActiveSelf()) {
            cover.SetActive(covers);
            Hud<FightControls>().SetCovered(covers);
        }
    }

    View<> cover; ///< Takes the presses that would reach the fight's hidden buttons.
    View<> enterGroup;
    View<Button> enterBtn;
    View<Button> stageEnterBtn;
    View<VendingPanel> slotGroup;
    View<Button> townBossBtn;
    View<Label> townBossState;

    std::string spot; ///< Empty while he stands on none.
};

} // namespace

COMPONENT(TownPanels);

} // namespace game
