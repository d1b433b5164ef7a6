#pragma once

#include "engine/widget/button.h"
#include "engine/widget/input_field.h"
#include "engine/widget/scroll_view.h"
#include "game/ui/messages.h"
#include "game/ui/ui_base.h"

namespace game {

/// The one message box: a text, one or two buttons, and perhaps a line to type into.
class UIPopup_System : public UIPop {
public:
    void SetData(SystemMessage message);
    void ButtonOK();
    void ButtonCancel();
    /// For the back key: closes it without an answer, if it may.
    void BackOut();

    VIEWS(title, scroll, message, input, ok, cancel)

private:
    void OnCreated() override;
    void Tick() override;
    void OnDeactivated() override;
    bool IsMoot() const;
    void ShrinkBeforeScrolling();
    /// Comes before the callbacks, so that a message which one of them shows stays open.
    SystemMessage CloseUI();

    View<Label> title;
    View<ScrollView> scroll;
    View<Label> message;
    View<InputField> input;
    View<Button> ok;
    View<Button> cancel;
    SystemMessage shown;
    float usualSize = 0; ///< Of the message's letters.
};

} // namespace game
