#pragma once

#include "game/hud/hud_panel.h"

namespace engine {
class Button;
class Canvas;
class Label;
class ToggleGroup;
} // namespace engine

namespace game {

class ChatInputFieldControl;

/// The chat on the HUD: a button with the latest line, and the panel that it opens. The first play scene connects it.
class ChatPanel : public HudPanel {
public:
    void Setup(bool isRetry) override;

    bool IsShowChatPanel() const { return window->IsActiveSelf(); }
    /// The button takes its place, if the player's option and the scene allow one.
    void CloseChatPanel();

    /// Lifts button and panel over the sleep screen, which has this sorting order.
    void OnSleepMode(int sortingOrder);
    void OffSleepMode();

    void BindViews(ViewBinder& binder) override;

private:
    void OnCreated() override;
    void ShowChatPanel();
    void ChatSelector(int tab);
    void Refresh();
    void Lift(Layer layer, int buttonOrder);

    View<Button> showChatBtn;
    View<Label> preview;
    View<> window;
    View<ToggleGroup> tabs;
    View<> localityTab;
    View<Button> blockBtn;
    View<Button> closeChat;
    View<ChatInputFieldControl> entry;
    int designedOrder = 0; ///< Of the button.
};

} // namespace game
