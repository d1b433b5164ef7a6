/*
 * Opens and closes the menu and ties its buttons to what they do. Bind finds a button by name and
 * closes the menu only if the action returns true, so a refusal leaves it open. The menu counts as
 * open while menuEndBtn is active; EndMenu and StepAside both rely on that. SetShown follows the
 * scene's mode or a boss's bars, and StepAside follows the side page.
 */
#include "game/hud/main_menu.h"

#include "engine/widget/button.h"
#include "game/account/links.h"
#include "game/core/audio_manager.h"
#include "game/data/quest_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/flow/mode_spec.h"
#include "game/hud/hud_messages.h"
#include "game/hud/scene_moves.h"
#include "game/hud/side_menu.h"
#include "game/hud/sleep_check.h"
#include "game/hud/ui_control_manager.h"
#include "game/server/synchronous_manager.h"
#include "game/ui/popup_openers.h"
#include "game/ui/screen_helpers.h"
#include "game/ui/stage_gate.h"
#include "game/ui/ui_type.h"

namespace game {
namespace {

using enum UIType;

constexpr double OpenSeconds = 0.4;
constexpr double CloseSeconds = 0.3;
constexpr double SaveCoolDown = 10;
constexpr Vec2 BesideSidePage{-584, -112};
constexpr Vec2 RowBesideBossButton{-244, -104};
constexpr Vec2 RowUnderGoods{-114, -96};

constexpr StageGate CostumeGate{10, "10스테이지 클리어 후 입장이 가능합니다.", Sfx::Error};
constexpr StageGate RouletteGate{19, "20스테이지 이후 사용가능합니다.", Sfx::Error};

// An entry without a lock or gate opens for everyone; with both, both must let the player in.
struct PopupButton {
    std::string_view name;
    UIType popup;
    std::optional<MenuLock> lock;
    std::optional<StageGate> gate;
};

// Has a name of its own because ShowCostume presses it too, without the menu.
constexpr PopupButton CostumeButton{"Costume", PopupCostume, MenuLock::LOCK_COSTUME, CostumeGate};

// The listeners keep references to these entries, so the array must outlive them. Each name must
// also be that of a button below the menu's owner.
constexpr PopupButton PopupButtons[] = {
    {"Store", PopupStore},
    {"Opening", PopupOpening},
    {"Book", PopupBook},
    {"Crafting", PopupCrafting},
    CostumeButton,
    {"Attendance", PopupAttendance2, MenuLock::ATTEND_LOCK},
    {"Roulette", PopupRoulette, MenuLock::LOCK_ROULETTE, RouletteGate},
    {"Dice", PopupDiceGame},
    {"DamageMeter", PopupDamageMeter},
    {"ChatBlock", PopupChatBlock},
};

// What the buttons do. Each gives false if it has turned the player away, who has been told why.

bool Press(const PopupButton& button)
{
    // The lock is asked first, and a closed one skips the gate, so the player gets one refusal and
    // not two.
    if ((button.lock && GameUtil::IsMenuLock(*button.lock, true)) || (button.gate && !button.gate->Admit()))
        return false;
    ShowPopup(button.popup);
    PlaySound(Sfx::Click);
    return true;
}

bool Press(SidePage page)
{
    // Built at each press, because the stage comes from the table and is not a constant like the
    // other gates.
    const StageGate petGate{TableManager::Instance()->commonData.GetPetUnlockStage(),
                            "{0}스테이지 돌파 완료 후 펫 이동이 가능합니다", Sfx::Error};
    return (page != SidePage::Pet || petGate.Admit()) && Hud<SideMenu>().OpenSideView(page);
}

bool ShowDungeons()
{
    // The automatic summons goes off even if ShowContent then turns the player away.
    Publish(HudEvent::AutoBossOff);
    PlaySound(Sfx::Click);
    return ShowContent();
}

} // namespace

void ShowCostume()
{
    Press(CostumeButton);
}

void ShowEvent()
{
    PlaySound(Sfx::Click);
    OpenOfficialCommunity();
    QuestManager::AddTutorialProgressPoint(TutorialType::TUTORIAL_ROULETTE, 1);
}

COMPONENT(MainMenu);

void MainMenu::OnCreated()
{
    menuBtn->onClick.Listen(*this, [this] { OpenMenu(); });
    menuEndBtn->onClick.Listen(*this, [this] { EndMenu(); });
    subMenuBG->onClick.Listen(*this, [this] { EndMenu(); });
    sleepButton->onClick.Listen(*this, PressSleepButton);
    UIManager::Instance()->mainMenu = {menuEndBtn.Owner(), [this](bool) { EndMenu(); }};

    // Every name in SidePage doubles as the name of a button, so a new page needs a button called
    // the same.
    for (const std::string_view name : SplitNames(EnumNames(SidePage{})))
        Bind(name, [page = *FromName<SidePage>(name)] { return Press(page); });
    for (const PopupButton& button : PopupButtons)
        Bind(button.name, [&button] { return Press(button); });
    Bind("Dungeons", ShowDungeons);
    Bind("Town", GoingTown);
    Bind("Event", [] {
        ShowEvent();
        return true;
    });
    Bind("Save", [this] {
        // The save runs on by itself, and the menu closes at once without waiting for its result.
        Start(GameSaved());
        return true;
    });
}

/// The menu stays for a player who is turned away.
void MainMenu::Bind(std::string_view buttonName, std::function<bool()> action)
{
    View<Button> button;
    ViewBinder(Owner()).Bind(buttonName, button);
    button->onClick.Listen(*this, [this, action = std::move(action)] {
        if (action())
            EndMenu();
    });
}

void MainMenu::Setup(bool)
{
    SetShown(CurrentHud().menus);
    sleepButton.SetActive(CurrentHud().sleepButton);
}

void MainMenu::OpenMenu()
{
    menuBtn.SetActive(false);
    menuEndBtn.SetActive(true);
    subMenuBG.SetActive(true);
    subMenu.SetActive(true);
    FadeTo(*subMenu, 1, OpenSeconds);
    PlaySound(Sfx::Click);
}

void MainMenu::EndMenu()
{
    // Many paths end here, some with the menu already closed. Without this check they would show
    // menuBtn again and restart the fade.
    if (!menuEndBtn.Owner().IsActiveSelf())
        return;

    // An open side page keeps the button hidden, as StepAside does.
    menuBtn.SetActive(!Hud<SideMenu>().OpenPage());
    menuEndBtn.SetActive(false);
    subMenuBG.SetActive(false);
    // The menu stays active until it has faded, or the fade would not be seen.
    FadeTo(*subMenu, 0, CloseSeconds, {.onDone = [this] { subMenu.SetActive(false); }});
}

void MainMenu::SetShown(bool isShown)
{
    menus.SetActive(isShown);
    shortcuts.SetActive(isShown);
    // Where the scene has a sleep button the row stays, even while a boss's bars push the rest
    // away.
    buttonRow.SetActive(isShown || CurrentHud().sleepButton);
    if (!isShown)
        EndMenu();
}

void MainMenu::StepAside(bool isAside)
{
    // Both conditions count: coming back from a side page must not show this button while the menu
    // is open.
    menuBtn.SetActive(!isAside && !menuEndBtn.Owner().IsActiveSelf());
    SlideTo(*corner, isAside ? BesideSidePage : Vec2{}, CloseSeconds);
    SlideTo(*buttonRow, isAside ? RowUnderGoods : RowBesideBossButton, CloseSeconds);
}

Routine MainMenu::GameSaved()
{
    // The text is the key under which the pending call is found again, so both uses must share it.
    constexpr auto CoolingDown = "the save button cools down";
    if (IsCallPending(CoolingDown))
        co_return;
    // The call does nothing; that it is pending is the cool-down. It starts before the save, so a
    // failed save counts too: a press 4 seconds later is ignored, one after 11 seconds saves
    // again.
    CallLater(CoolingDown, SaveCoolDown, [] {});

    const BusyIndicator busy(Indicator::WhenLate);
    if (co_await SynchronousManager::Instance()->SynchronizationSave(true))
        UIManager::Instance()->ShowToast(Tr("데이터 저장이 완료됐습니다."));
    else
        UIManager::Instance()->ShowToast(Tr("데이터를 저장하지 못했습니다. 잠시 후 다시 시도합니다."), Sfx::Error);
}

} // namespace game
