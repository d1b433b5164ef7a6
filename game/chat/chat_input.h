#pragma once

#include "engine/app/event.h"
#include "engine/scene/view.h"
#include "engine/widget/input_field.h"
#include "game/game.h"

namespace game {

/// A field with a button beside it. The button and the Enter key hand over what was typed, and empty the field.
class ChatInputFieldControl : public Component {
public:
    /// Never with an empty text.
    Event<const std::string&> onSend;

    /// What is typed from now on is meant for it.
    void Focus() { field->Focus(); }

    VIEWS(field, send)

private:
    void OnCreated() override;
    void Tick() override;
    void Send();

    View<InputField> field;
    View<Button> send;
};

} // namespace game
