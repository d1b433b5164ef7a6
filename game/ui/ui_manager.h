#pragma once

#include "game/core/singletons.h"
#include "game/ui/messages.h"
#include "game/ui/window_stack.h"

namespace game {

class LoadingPanel;
class UICanvasLoadingScreen;

/// The window manager: every window opens through it, and it tells the player things and makes them wait.
class UIManager : public Singletons<UIManager>, public WindowStack {
public:
    /// The back key of the town and the stage: the top popup, a menu, the chat panel, or else the game.
    void CommonEscapeEvent();
    /// The back key's first task: closes the message box, or else the top popup.
    bool BackOutOfPopup();
    /// The message box alone. Also true if it stays, because its answer ends the game.
    bool BackOutOfBox();

    // Message boxes. There is one box: each message takes the place of the one before, callbacks and all. A change of
    // scene closes it if it is stacked, as a question about that scene should be, and a notice should not.
    void ShowMessageBox(SystemMessage message, bool isStack = false);
    /// In the next frame at the earliest.
    void ShowStringMessageBox(SystemMessage message, double delayOpen = 0, bool isStack = false);
    /// Its OK saves and quits.
    void ShowExitQuestion();
    /// Its OK quits without saving.
    void ShowQuitGameMessageBox();
    /// Its OK restarts the game.
    void ShowConnectionLostBox();
    /// The same, but not at the title, which reports its own failures.
    void ShowNetworkErrorMessageBox();
    /// Says that a feature is shut for maintenance, in the server's words if it sent any.
    void ShowServerLockMessageBox();

    /// A duration of 0 is the toast's own.
    void ShowToast(Text message, double customDuration = 0);
    void ShowToast(Text message, std::string_view sfx);
    void ShowDelayToast(Text message, double delay);
    void ShowTooltip(Text title, Text message, Vec2 windowSize = {}, bool isScroll = false);
    /// With arrows to turn its pages. The back key closes it before anything that lies below.
    void ShowTooltip(Text title, std::vector<Text> messageArr, int messageIndex, Vec2 windowSize = {},
                     bool isScroll = false);
    /// A banner, for a second.
    void ShowSystemAlarm(Text alarm);
    void CloseAlarm();
    /// Takes the banner away and drops new ones, for as long as a scene loads.
    void MuteAlarms(bool areMuted);

    // The loading screen covers a move between scenes, and closes with the loading panel.
    void ShowLoading();
    void CloseLoading();
    bool IsLoadingScreen() const;

    /// The panel with a gauge and a tip. A raid's closes by itself.
    void ShowingLoadingPanel(bool isShowing, bool isRaid = false);
    /// Only ever raises the gauge.
    void LoadingProgress(float progress);
    void UpdateLoadingBarClose();
    void CloseLoadingPanel(double delay);

    /// The busy indicator stays until it has been closed as often as shown.
    void ShowIndicator();
    void CloseIndicator();
    bool IsActiveIndicator() const { return indicator->IsActiveSelf(); }
    Event<> onCloseIndicator;

    /// Hides every window at once, also those that open meanwhile, and shows them again. Hidden, they take no touch.
    void SetUICameraActive(bool isActive);
    bool IsUICameraActive() const;
    void SetActiveJoyStick(bool isActive) { joyStick.SetActive(isActive); }
    void SetActiveSnapControl(bool isActive);
    /// Off, a blocker swallows every touch, and until the busy indicator is up also the back key. Only a message box
    /// stays within reach.
    void SetEnableAllButton(bool isEnable);
    /// Whether the scene gets the back key.
    bool IsEnableEscape() const;

    /// For the end of a play scene.
    void SimpleReleaseMemory();
    /// For the end of the title: also forgets the listed assets.
    void ReleaseMemory();

    /// Saves first, as the window's close button does.
    void SynchronousQuitGame() { World::Current().RequestClose(); }
    /// After a moment, without saving.
    void QuitGameMessageBox();
    void QuitGame() { World::Current().End(Ending::Quit); }
    /// Starts the game afresh; nothing in memory survives, so the player's progress is saved first.
    void MoveIntro() { onMoveIntro(); }
    /// Replaced by whoever does that saving.
    std::function<void()> onMoveIntro = [] { World::Current().End(Ending::Restart); };

private:
    void OnCreated() override;
    Routine LoadingPanelTrackingWaitTrueUntil();

    View<> joyStick;
    View<> indicator;
    View<UICanvasLoadingScreen> canvasLoadingScreen;
    View<LoadingPanel> loadingPanel;
    int indicatorCount = 0;
    bool areAlarmsMuted = false;
    RoutineGroup loadingTracking{this, Step::Physics};
};

} // namespace game
