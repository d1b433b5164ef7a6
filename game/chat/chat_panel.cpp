/*
 * Swaps the chat button for the chat window and back, and passes what the player does there to the
 * chat manager. The manager holds the lines and the current type; its onChanged leads to Refresh,
 * which brings preview and tabs in line. Opening switches the joystick off and closing gives it
 * back. For the sleep screen, Lift moves both parts to another layer and order.
 */
#include "game/chat/chat_panel.h"

#include "engine/draw/drawable.h"
#include "engine/scene/template.h"
#include "engine/widget/label.h"
#include "game/chat/chat.h"
#include "game/chat/chat_input.h"
#include "game/chat/chat_lines.h"
#include "game/core/audio_manager.h"
#include "game/core/game_manager.h"
#include "game/core/option_keys.h"
#include "game/core/prefs_util.h"
#include "game/flow/mode_spec.h"
#include "game/ui/popup_openers.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_type.h"

namespace game {
namespace {

/// The `ChatType` that the player has chosen in the town.
constexpr std::string_view ChoiceKey = "saved_choice_chat_type";

ChattingControlManager& Chat()
{
    return *ChattingControlManager::Instance();
}

bool IsInTown()
{
    return GameManager::Instance()->IsTownScene();
}

} // namespace

COMPONENT(ChatPanel);

void ChatPanel::BindViews(ViewBinder& binder)
{
    binder.Bind("showChatBtn, preview, window, tabs, localityTab, blockBtn, closeChat, entry", showChatBtn, preview,
                window, tabs, localityTab, blockBtn, closeChat, entry);
}

void ChatPanel::OnCreated()
{
    // Read before Lift can overwrite it, since OffSleepMode goes back to this value.
    designedOrder = showChatBtn.Owner().Get<Canvas>()->order;
    UIManager::Instance()->chatPanel = {*window, [this](bool) { CloseChatPanel(); }};

    showChatBtn->onClick.Listen(*this, [this] { ShowChatPanel(); });
    closeChat->onClick.Listen(*this, [this] {
        PlaySound(Sfx::Click);
        CloseChatPanel();
    });
    blockBtn->onClick.Listen(*this, [] {
        PlaySound(Sfx::Click);
        ShowPopup(UIType::PopupChatBlock);
    });
    tabs->onChanged.Listen(*this, [this](int tab) { ChatSelector(tab); });
    entry->onSend.Listen(*this, [](const std::string& text) { Chat().SendChatText(text); });
    Chat().onChanged.Listen(*this, [this] { Refresh(); });
}

void ChatPanel::Setup(bool)
{
    CloseChatPanel();
    Chat().Connect();
    Refresh();
}

void ChatPanel::ShowChatPanel()
{
    PlaySound(Sfx::Click);
    showChatBtn.SetActive(false);
    UIManager::Instance()->SetActiveJoyStick(false);

    constexpr int Locality = static_cast<int>(ChatType::Locality);
    // Outside the town the World log opens, whatever was saved. In the town it is Locality until
    // another choice is saved.
    const bool wantsLocality = IsInTown() && PrefsUtil::GetInt(ChoiceKey, Locality) == Locality;
    Chat().ChoiceView(wantsLocality ? ChatType::Locality : ChatType::World);
    window.SetActive(true);
    entry->Focus();
    Chat().RefreshMyRank();
}

void ChatPanel::CloseChatPanel()
{
    // Asked before the window is hidden. Setup also closes a panel that isn't open, and then the
    // joystick is left alone.
    if (IsShowChatPanel())
        UIManager::Instance()->SetActiveJoyStick(true);
    window.SetActive(false);
    showChatBtn.SetActive(CurrentHud().chatButton && PrefsUtil::Get(PrefsKey::ChatButton) == 1);
}

void ChatPanel::ChatSelector(int tab)
{
    PlaySound(Sfx::Click);
    // A tab picked elsewhere is not saved, so the town keeps its own choice.
    if (IsInTown())
        PrefsUtil::SetInt(ChoiceKey, tab);
    // The tab's index is taken as a ChatType, so the tabs have to stand in the order of that enum.
    Chat().ChoiceView(static_cast<ChatType>(tab));
    entry->Focus();
}

void ChatPanel::Refresh()
{
    preview->SetText(ChatText(Chat().Preview()));
    localityTab.SetActive(Chat().HasLocality());
    // Nobody is notified, or ChatSelector would play its click and could save this as the player's
    // choice.
    tabs->Select(static_cast<int>(Chat().CurrentChatType()), Notify::Nobody);
}

void ChatPanel::OnSleepMode(int sortingOrder)
{
    Lift("sleep", sortingOrder + 1);
}

void ChatPanel::OffSleepMode()
{
    Lift(Owner().layer, designedOrder);
}

void ChatPanel::Lift(Layer layer, int buttonOrder)
{
    // The window comes one above the button: with the sleep screen at 100, the button gets 101 and
    // the window 102.
    int order = buttonOrder;
    for (Object* part : {&showChatBtn.Owner(), &*window}) {
        part->SetLayerOfSubtree(layer);
        part->Get<Canvas>()->order = order++;
    }
}

} // namespace game
