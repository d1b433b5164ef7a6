/*
 * Asks the player for a nickname and has the server save it. The button and the field's submit
 * both lead to OnConfirm, which turns away what can be judged on the spot and starts Save with the
 * rest. Save closes the popup as confirmed only when the server agrees; after an error it leaves
 * it open for another try.
 */
#include "game/chat/nickname_popup.h"

#include "engine/scene/template.h"
#include "engine/widget/input_field.h"
#include "game/core/constants.h"
#include "game/data/data_manager.h"
#include "game/data/nickname.h"
#include "game/server/network_manager.h"
#include "game/server/server_errors.h"
#include "game/ui/confirm_popup.h"
#include "game/ui/popup_openers.h"
#include "game/ui/refusal.h"
#include "game/ui/ui_type.h"

namespace game {
namespace {

class UIPopup_NickName : public ConfirmPopup {
public:
    void SetData(bool isCancel, Callback callback) override
    {
        ConfirmPopup::SetData(isCancel, std::move(callback));
        nickName->SetValue("");
        nickName->Focus();
    }

    VIEWS(BaseViews<ConfirmPopup>(this), nickName)

private:
    void OnCreated() override
    {
        ConfirmPopup::OnCreated();
        confirm->onClick.Listen(*this, [this] { OnConfirm(); });
        nickName->onSubmit.Listen(*this, [this](const std::string&) { OnConfirm(); });
    }

    void OnConfirm()
    {
        const std::string& nick = nickName->Value();
        if (nick.empty())
            return;
        if (nick == DataManager::Instance()->account.nick)
            return TellRefusal("이전 닉네임과 동일한 닉네임입니다.");
        if (const auto fault = NicknameFault(nick))
            return TellRefusal(*fault);
        // While one save is running, another press starts nothing. Save takes the name by value,
        // since the field can be edited while the server is being asked.
        saving.StartUnlessRunning(Save(nick));
    }

    Routine Save(std::string nick)
    {
        // An error that calls for no reaction is reported as a name that is taken or not allowed;
        // other errors go to TellIfOffline.
        const Reply<> saved = co_await NetworkManager::API().SavedNickName(nick);
        if (saved)
            CloseConfirmed();
        else if (saved.Error().reaction == Reaction::None)
            TellRefusal("중복 또는 사용할 수 없는 닉네임입니다.");
        else
            TellIfOffline(saved.Error());
    }

    View<InputField> nickName;
    RoutineGroup saving{this};
};

} // namespace

COMPONENT(UIPopup_NickName);

void ShowNickName(bool isCancel, std::function<void(bool)> callback)
{
    ShowPopup<UIPopup_NickName>(UIType::PopupNickName, isCancel, std::move(callback));
}

} // namespace game
