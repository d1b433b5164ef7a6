/*
 * Fills the message box, closes it, and then calls back whoever asked. `SetData` moves the message
 * into `shown`, and an answer moves it out again before the callbacks run. Each frame the box also
 * asks whether its message has become moot.
 */
#include "game/ui/message_box.h"

#include "engine/scene/template.h"
#include "game/core/audio_manager.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_type.h"

namespace game {
namespace {

Text LabelOr(const Text& given, const Text& usual)
{
    return given.ToString().empty() ? usual : given;
}

} // namespace

COMPONENT(UIPopup_System);

void UIPopup_System::OnCreated()
{
    // Kept before any message shrinks the letters, so that each new one starts from the full size.
    usualSize = message->style.size;
    ok->onClick.Listen(*this, [this] { ButtonOK(); });
    cancel->onClick.Listen(*this, [this] { ButtonCancel(); });
    input->onSubmit.Listen(*this, [this](const std::string&) { ButtonOK(); });
}

void UIPopup_System::SetData(SystemMessage next)
{
    shown = std::move(next);
    title->SetText(shown.title.value_or(Tr("알림")));
    message->SetText(shown.text);
    input->SetValue("");
    input.SetActive(shown.onInput != nullptr);
    ShrinkBeforeScrolling();
    if (shown.onInput)
        input->Focus();

    // The text and the input field are already renewed here; labels, `needsRest` and the cancel
    // button stay.
    if (shown.type == SystemMessageType::NONE)
        return;
    const bool asks = shown.type == SystemMessageType::OKCANCEL;
    ok->needsRest = asks; // Many a question is about a price.
    ok->SetText(LabelOr(shown.okText, asks ? Tr("네") : Tr("확인")));
    cancel->SetText(LabelOr(shown.cancelText, Tr("아니오")));
    cancel.SetActive(asks);
}

void UIPopup_System::ShrinkBeforeScrolling()
{
    float& size = message->style.size;
    size = usualSize;
    scroll->ScrollTo({});
    // From 30 with a least size of 24 it tries 29, 28 and so on, until the text fits or 24 is
    // reached and it scrolls. Without a least size it never shrinks.
    while (scroll->MostOffset().y > 0 && size > message->leastSize.value_or(usualSize)) {
        --size;
        scroll->ScrollTo({});
    }
}

bool UIPopup_System::IsMoot() const
{
    return shown.isMoot && shown.isMoot();
}

void UIPopup_System::Tick()
{
    if (IsMoot())
        UIManager::Instance()->CloseUI(UIType::PopupSystem);
}

void UIPopup_System::ButtonOK()
{
    // Read first, as `onOk` may show another message, and `SetData` empties the field.
    const std::string typed = input->Value();
    const SystemMessage answered = CloseUI();
    if (answered.onOk)
        answered.onOk();
    if (answered.onInput)
        answered.onInput(typed);
}

void UIPopup_System::ButtonCancel()
{
    if (const SystemMessage answered = CloseUI(); answered.onCancel)
        answered.onCancel();
}

void UIPopup_System::BackOut()
{
    if (!shown.endsGame)
        CloseUI();
}

SystemMessage UIPopup_System::CloseUI()
{
    // Moved out before closing, as deactivation clears `shown`. A moot message is answered with an
    // empty one, so no callback runs.
    SystemMessage answered = IsMoot() ? SystemMessage() : std::move(shown);
    UIManager::Instance()->CloseUI(UIType::PopupSystem);
    PlaySound(Sfx::Click);
    return answered;
}

void UIPopup_System::OnDeactivated()
{
    UIPop::OnDeactivated();
    shown = {};
}

} // namespace game
