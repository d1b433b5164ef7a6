/*
 * Fills a console with commands that open the game's message boxes, notices, touch blockers and
 * worn-item popups. They all work on the one shared window manager, and the popups also change the
 * shared player records. OnStarted therefore copies the player first, and OnDestroyed closes what
 * is still open and puts the copy back. What swallows touches goes through AddForAWhile, which
 * ends it by the clock, as no press could.
 */
#include "gallery/exhibits/console.h"
#include "game/data/data_manager.h"
#include "game/data/initial_records.h"
#include "game/data/tables/table_manager.h"
#include "game/equipment/equipment_rules.h"
#include "game/ui/loading.h"
#include "game/ui/message_box.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_type.h"

namespace gallery {
namespace {

using game::OwnedList;
using game::PlayerData;
using game::SystemMessageType;
using game::UIType;
using game::GameData::Gear;

/// So long lasts whatever swallows touches.
constexpr double BlockedSeconds = 3;

game::UIManager& Windows()
{
    return *game::UIManager::Instance();
}

PlayerData& Player()
{
    return *game::DataManager::Instance();
}

// Shared by two commands: one shows these three pages alone, the other lays a system popup over
// them.
void ShowPages()
{
    Windows().ShowTooltip(Tr("교관 로봇"),
                          {Tr("도깨비를 한 방에 날린 게 자네인가? 포탈 관리국에 온 걸 환영한다. "
                              "우리 요원은 자는 동안에도 월급이 쌓이지."),
                           Tr("오늘만 최고 요원의 장비와 스킬 여섯 개를 빌려주지. "
                              "이 힘을 잘 기억해 둬라. 언젠가 전부 자네 것이 될 테니."),
                           Tr("입사 시험은 훈련용 로봇 50대! "
                              "왼쪽 스틱으로 움직이고, 오른쪽 버튼으로 공격과 스킬을 써라. 시작!")},
                          0);
}

/// Has a button for each way in which the window manager tells the player something or makes him wait, and for what no
/// screen of the game opens.
class WindowsPage : public Console {
    void OnStarted() override
    {
        Windows().LoadUI(UIType::PopupTooltip, true);
        // Taken before any command can run, because the worn-item popups overwrite the gear lists.
        // Player() is typed as PlayerData, so only that part of the data manager is saved and
        // restored.
        playerBefore = Player();
        AddBoxes();
        AddNotices();
        AddBlockers();
        Add("MainMenuUI", [this] { Open("GalleryMenus"); });
        AddWornPopup("WearPop", "initArmor", &PlayerData::armorList);
        AddWornPopup("SwordPop", "initWeapon", &PlayerData::weaponList);
    }

    void OnDestroyed() override
    {
        // When the whole world goes down, no other page follows for which the windows and the
        // player would have to be put in order.
        if (World::Current().IsTearingDown())
            return;
        Windows().CloseAllStack();
        // These are closed by type in addition to the stack, so that none of them stays over the
        // page that follows.
        for (const UIType type : {UIType::PopupSystem, UIType::PopupToast, UIType::PopupTooltip})
            Windows().CloseUI(type);
        Windows().CloseAlarm();
        Windows().UpdateLoadingBarClose();
        // Comes last, so that no popup is still open on the gear when it changes back.
        Player() = playerBefore;
    }

    void AddBoxes()
    {
        Add("ShowMessageBox", [] { Windows().ShowMessageBox({.text = Tr("System/Sys_NetoworkResponseDelay")}); });
        Add("ShowStringMessageBox", [] {
            Windows().ShowStringMessageBox({.text = Tr("상품을 구매하시겠습니까?"),
                                            .type = SystemMessageType::OKCANCEL,
                                            .onOk = [] { Windows().ShowToast(Tr("네")); },
                                            .onCancel = [] { Windows().ShowToast(Tr("아니오")); }});
        });
        Add("ShowStringInputMessageBox", [] {
            Windows().ShowMessageBox({.text = Tr("쿠폰을 입력해주세요."),
                                      .type = SystemMessageType::OKCANCEL,
                                      .onInput = [](const std::string& typed) { Windows().ShowToast(Raw(typed)); }});
        });
        Add("ShowServerLockMessageBox", [] { Windows().ShowServerLockMessageBox(); });
        // That operation shows nothing at the title, as which the gallery counts.
        Add("ShowNetworkErrorMessageBox", [] { Windows().ShowConnectionLostBox(); });
        Add("ShowQuitGameMessageBox", [] { Windows().ShowQuitGameMessageBox(); });
    }

    void AddNotices()
    {
        Add("ShowToast", [] { Windows().ShowToast(Tr("데이터 저장이 완료됐습니다.")); });
        Add("ShowSystemAlarm", [] { Windows().ShowSystemAlarm(Tr("마을에 보스가 나타납니다!")); });
        Add("ShowTooltip", [] { Windows().ShowTooltip(Tr("교관 로봇"), Tr("겁먹지 마라. 저쪽이 더 겁먹었다.")); });
        Add("ShowTooltip(3)", ShowPages);
        // Both the tooltip and the popup are opened, to show what a single call to
        // CloseStackSystemPopup leaves standing after 3 seconds.
        AddForAWhile(
            "CloseStackSystemPopup",
            [] {
                ShowPages();
                // OpenUI may yield nothing; the tooltip is then shown alone.
                if (auto* box = Windows().OpenUI<game::UIPopup_System>(UIType::PopupSystem, true))
                    box->SetData({.text = Tr("퇴근? 나를 이기고 가게.")});
            },
            [] { Windows().CloseStackSystemPopup(); });
    }

    void AddBlockers()
    {
        AddForAWhile("ShowIndicator", [] { Windows().ShowIndicator(); }, [] { Windows().CloseIndicator(); });
        AddForAWhile(
            "ShowLoading(G)",
            [] {
                Windows().ShowLoading();
                Windows().Owner().Find<game::UICanvasLoadingScreen>()->EditorSimulator();
            },
            [] { Windows().CloseLoading(); });
        Add("ShowSimpleLoadingPanel", [] { game::TellLoadingPanel(game::UI::UpdateLoadingBarWaitTrueUntil); });
        // The page's own buttons are among those disabled, so switching them on again cannot be
        // left to a press. The toast shows that the command has run.
        AddForAWhile(
            "SetEnableAllButton",
            [] {
                Windows().SetEnableAllButton(false);
                Windows().ShowToast(Raw("SetEnableAllButton(false)"));
            },
            [] { Windows().SetEnableAllButton(true); });
        AddForAWhile(
            "SetUICameraActive", [] { Windows().SetUICameraActive(false); }, [] { Windows().SetUICameraActive(true); });
    }

    /// At each press the hero has put on another item, which his figure on the popup doesn't wear yet.
    void AddWornPopup(std::string layout, std::string_view firstItems, OwnedList<Gear> PlayerData::* list)
    {
        // The popup and the counter belong to this command and last from press to press, which is
        // why the lambda is mutable. Each layout has its own pair, and the member pointer tells it
        // which gear list to use.
        Add(layout, [=, this, popup = Ref<game::UIBase>(), next = 0]() mutable {
            OwnedList<Gear>& items = Player().*list;
            // Without a popup, as at the first press, the list is filled with the initial gear and
            // the popup is made. Later presses reuse both.
            if (!popup) {
                items.Load(game::InitGearData(*game::TableManager::Instance(), firstItems));
                popup = Instantiate(layout, &Owner(), false).Get<game::UIBase>();
            }
            // The counter goes up before it is used: with 5 items the presses take 1, 2, 3, 4, 0.
            // The list must not be empty.
            Gear& item = items[++next % items.size()];
            item.use = true;
            game::ToggleWorn(Player(), item.code);
            // Done at each press, also for a popup that exists already, and only after the item
            // has been put on.
            popup->RegisterPopup();
        });
    }

    void AddForAWhile(std::string name, std::function<void()> begin, std::function<void()> end)
    {
        // The functions are copied into the command, so it can be pressed any number of times.
        Add(std::move(name), [=, this] { Start(ForAWhile(begin, end)); });
    }

    /// It ends with the page, if that is closed before.
    static Routine ForAWhile(std::function<void()> begin, std::function<void()> end)
    {
        begin();
        // The guard calls the closing function after the wait and also when the routine is
        // destroyed halfway. Without it, leaving the page within the 3 seconds would leave the
        // buttons or the camera switched off for the next one.
        const ScopeGuard over(end);
        co_await Seconds(BlockedSeconds);
    }

    PlayerData playerBefore;
};

GALLERY_COMPONENT(WindowsPage);

} // namespace
} // namespace gallery
