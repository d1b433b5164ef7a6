/*
 * Puts windows, messages and waiting screens before the player, and decides what the back key
 * closes. A call that shows a message opens its window through WindowStack and fills it only if it
 * gets one back. OnCreated has to run first: it sets the parent for new windows, binds the views
 * that the loading, indicator and joystick methods use, and subscribes to the events that open and
 * close the loading panel. Whatever must wait goes through CallLater, and so runs after the
 * calling method has returned.
 */
#include "game/ui/ui_manager.h"

#include "engine/draw/screen.h"
#include "engine/widget/joystick.h"
#include "game/core/asset_manager.h"
#include "game/core/audio_manager.h"
#include "game/core/event_bus.h"
#include "game/core/game_manager.h"
#include "game/data/data_manager.h"
#include "game/data/quest_manager.h"
#include "game/ui/loading.h"
#include "game/ui/message_box.h"
#include "game/ui/server_address.h"
#include "game/ui/toast.h"
#include "game/ui/tooltip.h"
#include "game/ui/ui_type.h"

namespace game {
namespace {

constexpr double QuitDelay = 2;
constexpr double RaidPanelSeconds = 3;
constexpr float TrackedGaugeRate = 1;
// At a rate of 1 the gauge is full after about 1 second, but the panel waits until 1.7, and
// TrackedPanelCloseDelay adds 1 more: about 2.7 seconds in all.
constexpr double TrackedPanelLeastSeconds = 1.7;
constexpr double TrackedPanelCloseDelay = 1;

} // namespace

void UIManager::OnCreated()
{
    // LoadUI makes each window under this root, so it must be set before the first one is loaded.
    windowsRoot = Owner();
    ViewBinder(Instantiate("WindowManager", &Owner()))
        .Bind("joyStick, indicator, canvasLoadingScreen, loadingPanel", joyStick, indicator, canvasLoadingScreen,
              loadingPanel);

    Subscribe(*this, QuestMilestone::TutorialFinished, [this] { ShowToast(Tr("모든 튜토리얼을 완료하였습니다.")); });
    // The two events that open the panel count only with a value of 0; the closing event counts
    // with any value.
    Subscribe<EventBus<UI, float>>(*this, [this](const EventBus<UI, float>& message) {
        if (message.event == UI::UpdateLoadingBarClose)
            UpdateLoadingBarClose();
        else if (message.event == UI::UpdateLoadingBarBasic && message.value == 0)
            ShowingLoadingPanel(true);
        else if (message.event == UI::UpdateLoadingBarWaitTrueUntil && message.value == 0)
            loadingTracking.Restart(LoadingPanelTrackingWaitTrueUntil());
    });
}

void UIManager::CommonEscapeEvent()
{
    if (IsOpenUI(UIType::PopupSleepMode))
        return;
    // The chain stops at the first thing that was open, so one key press closes one thing. The
    // order is the priority: popups, main menu, side menu, chat.
    if (BackOutOfPopup() || mainMenu.CloseIfOpen() || sideMenu.CloseIfOpen() || chatPanel.CloseIfOpen())
        return;
    // The tooltip closes itself on this key.
    if (!IsOpenUI(UIType::PopupTooltip))
        ShowExitQuestion();
}

bool UIManager::BackOutOfPopup()
{
    // The box is asked before the stack, because it may be open without being stacked, and then
    // CloseStackUI would close a popup beneath it.
    if (BackOutOfBox())
        return true;
    if (StackUICount() == 0)
        return false;
    CloseStackUI();
    return true;
}

bool UIManager::BackOutOfBox()
{
    if (!IsOpenUI(UIType::PopupSystem))
        return false;
    FindComponent<UIPopup_System>(UIType::PopupSystem)->BackOut();
    return true;
}

void UIManager::ShowExitQuestion()
{
    // Being stacked, the question goes away with the scene. A second back key finds it open and
    // reaches BackOutOfBox instead of asking again.
    ShowStringMessageBox({.text = Tr("게임을 종료하시겠습니까?"),
                          .type = SystemMessageType::OKCANCEL,
                          .onOk = [this] { SynchronousQuitGame(); },
                          .okText = Tr("확인"),
                          .cancelText = Tr("취소")},
                         0, true);
}

void UIManager::ShowQuitGameMessageBox()
{
    ShowMessageBox({Tr("System/Sys_QuitGame"), SystemMessageType::OKCANCEL, [this] { QuitGameMessageBox(); }});
}

void UIManager::QuitGameMessageBox()
{
    CallLater("Quit", QuitDelay, [this] { QuitGame(); });
}

// ShowPopup can add a window to the stack but does not take it off, so a stacked box is closed
// first when the new message must not be stacked. Otherwise the old entry would remain and the
// next change of scene would close the notice.
void UIManager::ShowMessageBox(SystemMessage message, bool isStack)
{
    // A message that has to outlast the scene doesn't take over the place of one that goes with it.
    if (!isStack && IsStacked(UIType::PopupSystem))
        CloseUI(UIType::PopupSystem);
    // Not sorted among the popups: its own order keeps it over loading screen and busy indicator, as the way out.
    if (auto* box = OpenPopup<UIPopup_System>(UIType::PopupSystem, {.isStack = isStack}))
        box->SetData(std::move(message));
}

void UIManager::ShowStringMessageBox(SystemMessage message, double delayOpen, bool isStack)
{
    // The lambda owns the message, since the caller's is gone by the time it runs.
    CallLater("open the box", delayOpen,
              [this, message = std::move(message), isStack] { ShowMessageBox(message, isStack); });
}

void UIManager::ShowNetworkErrorMessageBox()
{
    if (!GameManager::Instance()->IsTitleScene())
        ShowConnectionLostBox();
}

void UIManager::ShowConnectionLostBox()
{
    // The side menu is told to close at once, and the main canvas goes too, so that the box is
    // left with neither of them around it. It is not stacked, so a change of scene doesn't take it
    // away.
    sideMenu.CloseIfOpen(true);
    CloseUI(UIType::CanvasMainUI);
    ShowStringMessageBox({.text = WithServerAddress(Tr("인터넷 연결 상태가 좋지 않습니다.")),
                          .onOk = [this] { MoveIntro(); },
                          .endsGame = true});
}

void UIManager::ShowServerLockMessageBox()
{
    // Without a lock from the server, an empty one stands in: its empty text selects the built-in
    // message, and its empty link leaves a single button.
    const DBData::Rock lock = DataManager::Instance()->rock.value_or(DBData::Rock{});
    SystemMessage message{
        .text = lock.msg.empty() ? Tr("시스템 점검으로 해당 기능을 사용할 수 없습니다. \r\n불편을 드려 죄송합니다.")
                                 : Raw(lock.msg),
        .okText = Tr("닫기")};
    if (!lock.link.empty()) {
        message.type = SystemMessageType::OKCANCEL;
        message.onOk = [link = lock.link] { World::Current().platform.openWebPage(link); };
        // The exchange moves the close label from the OK button to the cancel button and gives OK
        // the notice label. OK then opens the link, and cancel merely closes.
        message.cancelText = std::exchange(message.okText, Tr("공지보기"));
    }
    ShowStringMessageBox(std::move(message));
}

void UIManager::ShowToast(Text message, double customDuration)
{
    if (auto* layer = OpenPopup<UIPopup_Toast>(UIType::PopupToast, {}))
        layer->ShowToast(std::move(message), customDuration);
}

void UIManager::ShowToast(Text message, std::string_view sfx)
{
    if (!sfx.empty())
        PlaySound(sfx);
    ShowToast(std::move(message));
}

void UIManager::ShowDelayToast(Text message, double delay)
{
    // Even a delay of 0 waits for the length of FrameTicks, so the toast comes after whatever the
    // caller still does in this frame.
    CallLater("toast", ToSeconds(FrameTicks) + delay, [this, message = std::move(message)] { ShowToast(message); });
}

void UIManager::ShowTooltip(Text title, Text message, Vec2 windowSize, bool isScroll)
{
    // It is not stacked, so the back key reaches it through its own Tick. The single page leaves
    // it without arrows.
    if (auto* tooltip = OpenPopup<UIPopup_Tooltip>(UIType::PopupTooltip, {})) {
        tooltip->SetData(std::move(title), {std::move(message)}, 0, windowSize, isScroll);
        PlaySound(Sfx::Click);
    }
}

void UIManager::ShowTooltip(Text title, std::vector<Text> messageArr, int messageIndex, Vec2 windowSize, bool isScroll)
{
    // Sorted, it would stay in a popup's band, and the next help text would open behind its popup.
    if (auto* tooltip = OpenPopup<UIPopup_Tooltip>(UIType::PopupTooltip, {.isStack = true}))
        tooltip->SetData(std::move(title), std::move(messageArr), messageIndex, windowSize, isScroll);
}

void UIManager::ShowSystemAlarm(Text alarm)
{
    if (areAlarmsMuted)
        return;
    // The banner is loaded on first use and marked to stay, so DeleteUnusedUI spares it while it
    // is hidden. Later calls find it loaded and do nothing.
    LoadUI(UIType::PopupSystemAlarm, true);
    if (auto* banner = OpenUI<UIPopup_SystemAlarm>(UIType::PopupSystemAlarm))
        banner->SetData(std::move(alarm));
}

void UIManager::CloseAlarm()
{
    CloseUI(UIType::PopupSystemAlarm);
}

void UIManager::MuteAlarms(bool areMuted)
{
    areAlarmsMuted = areMuted;
    if (areMuted)
        CloseAlarm();
}

void UIManager::ShowLoading()
{
    // Only the view is hidden; indicatorCount keeps its value, so the CloseIndicator calls still
    // due stay in balance.
    indicator.SetActive(false);
    canvasLoadingScreen->Open();
}

void UIManager::CloseLoading()
{
    canvasLoadingScreen->Close();
}

bool UIManager::IsLoadingScreen() const
{
    return canvasLoadingScreen->IsActive();
}

void UIManager::ShowingLoadingPanel(bool isShowing, bool isRaid)
{
    // LoadingProgress can't lower the gauge, so each showing has to start from a reset one.
    loadingPanel->Reset();
    loadingPanel.SetActive(isShowing);
    // Not only the move between scenes covers what is left: the panel can come a second before it.
    if (isShowing)
        canvasLoadingScreen->Open();
    if (isRaid)
        CallLater("close the raid's panel", RaidPanelSeconds, [this] { UpdateLoadingBarClose(); });
}

void UIManager::LoadingProgress(float progress)
{
    loadingPanel->RaiseTo(progress);
}

Routine UIManager::LoadingPanelTrackingWaitTrueUntil()
{
    ShowingLoadingPanel(true);
    // Both conditions must be met: if another caller fills the gauge early, the least time still
    // runs out first.
    for (float seconds = 0; loadingPanel->Progress() < 1 || seconds < TrackedPanelLeastSeconds;) {
        seconds += PhysicsStep;
        LoadingProgress(seconds * TrackedGaugeRate);
        co_await NextPhysicsStep();
    }
    CloseLoadingPanel(TrackedPanelCloseDelay);
}

void UIManager::CloseLoadingPanel(double delay)
{
    // This goes out as an event, which the subscription in OnCreated answers with
    // UpdateLoadingBarClose.
    CallLater("close the panel", delay, [] { TellLoadingPanel(UI::UpdateLoadingBarClose); });
}

void UIManager::UpdateLoadingBarClose()
{
    LogInfo("UpdateLoadingBarClose!");
    // A tracking left running would later send a close of its own, which could shut a panel opened
    // in the meantime.
    loadingTracking.Stop();
    ShowingLoadingPanel(false);
    CloseLoading();
}

void UIManager::ShowIndicator()
{
    ++indicatorCount;
    indicator.SetActive(true);
}

void UIManager::CloseIndicator()
{
    // Listeners are told on each call, before the count drops, even if the indicator stays up for
    // somebody else.
    onCloseIndicator();
    // Two shows and one close leave 1, so it stays. The floor of 0 keeps a surplus close from
    // cancelling the next show.
    indicatorCount = std::max(indicatorCount - 1, 0);
    if (indicatorCount == 0)
        indicator.SetActive(false);
}

void UIManager::SetUICameraActive(bool isActive)
{
    // A mask without a value draws all layers, while an empty list draws none. The windows
    // themselves stay active, so IsOpenUI still reports them as open.
    Service<Screen>().layers = isActive ? LayerMask() : std::vector<Layer>();
}

bool UIManager::IsUICameraActive() const
{
    const LayerMask& layers = Service<Screen>().layers;
    return !layers || !layers->empty();
}

void UIManager::SetActiveSnapControl(bool isActive)
{
    if (Joystick* stick = joyStick->Find<Joystick>())
        stick->snapToTouch = isActive;
}

void UIManager::SetEnableAllButton(bool isEnable)
{
    LoadUI(UIType::CanvasDisableClick, true);
    // Nothing is counted here: one call with true lifts the blocker, however often it was put up.
    isEnable ? CloseUI(UIType::CanvasDisableClick) : Show(UIType::CanvasDisableClick);
}

// The loading screen always refuses the key. With the blocker up, the answer is no until the
// indicator shows, then yes.
bool UIManager::IsEnableEscape() const
{
    // Once the busy indicator is up, whoever is tired of waiting may quit.
    return !IsLoadingScreen() && (IsActiveIndicator() || !IsOpenUI(UIType::CanvasDisableClick));
}

void UIManager::SimpleReleaseMemory()
{
    // Windows go first, because the assets they use are not unused until then.
    DeleteUnusedUI();
    Service<Assets>().ReleaseUnused();
}

void UIManager::ReleaseMemory()
{
    AssetManager::Instance()->DeleteAllObject();
    SimpleReleaseMemory();
}

} // namespace game
