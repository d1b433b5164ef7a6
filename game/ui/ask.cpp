/*
 * Lets a routine await the message box: the OK button fills an answer that is read once the box is
 * gone.
 */
#include "game/ui/ask.h"

#include "game/ui/server_address.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_type.h"

namespace game {

Task<bool> Ask(SystemMessage message, bool isStack)
{
    const Answer<> ok;
    message.onOk = ok;
    UIManager& ui = *UIManager::Instance();
    ui.ShowMessageBox(std::move(message), isStack);
    // Waits for the box and not for OK, so closing it otherwise ends the wait too, with false.
    co_await Until([&] { return !ui.IsOpenUI(UIType::PopupSystem); });
    co_return ok.IsGiven();
}

Task<> TellAndEnd(Text text, Ending how)
{
    co_await Ask({.text = std::move(text), .endsGame = true});
    World::Current().End(how);
}

Task<> TellOfflineAndQuit()
{
    return TellAndEnd(WithServerAddress(Tr("네트워크 연결 상태가 좋지 않아 게임이 종료됩니다.")), Ending::Quit);
}

} // namespace game
