#include "game/account/terms_popup.h"

#include "engine/scene/template.h"
#include "engine/widget/scroll_view.h"
#include "engine/widget/toggle.h"
#include "game/account/legal_texts.h"
#include "game/ui/confirm_popup.h"
#include "game/ui/popup_openers.h"
#include "game/ui/ui_type.h"

namespace game {
namespace {

/// One of the two texts, with its check box.
struct Document {
    void Reset(bool needsAgreement)
    {
        scroll->ScrollTo({});
        agree->SetOn(false);
        agree.SetActive(needsAgreement);
    }

    View<ScrollView> scroll;
    std::vector<View<Label>> page;
    View<Toggle> agree;
    VIEWS(scroll, page, agree)
};

class UIPopup_Terms : public ConfirmPopup {
public:
    void SetData(bool isCancel, Callback callback) override
    {
        ConfirmPopup::SetData(isCancel, std::move(callback));
        isCancelCheck = isCancel;
        service.Reset(!isCancel);
        privacy.Reset(!isCancel);
        // Setting so much text takes a moment, which only those who open it should pay.
        for (size_t i = 0; i < service.page.size(); ++i)
            service.page[i]->SetText(TermsString(i));
        privacy.page.at(0)->SetText(PrivacyString());
    }

    VIEWS(BaseViews<ConfirmPopup>(this), service, privacy)

private:
    void OnCreated() override
    {
        ConfirmPopup::OnCreated();
        confirm->onClick.Listen(*this, [this] { OnConfirm(); });
    }

    void OnConfirm()
    {
        if (isCancelCheck || (service.agree->IsOn() && privacy.agree->IsOn()))
            CloseConfirmed();
        else
            UIManager::Instance()->ShowMessageBox({Tr("약관에 동의해주세요.")});
    }

    Document service;
    Document privacy;
    bool isCancelCheck = false;
};

} // namespace

COMPONENT(UIPopup_Terms);

void ShowTerms(bool isCancel, std::function<void(bool)> callback)
{
    ShowPopup<UIPopup_Terms>(UIType::PopupTerms, isCancel, std::move(callback));
}

} // namespace game
