#include "game/chat/chat_input.h"

#include "engine/app/world.h"
#include "engine/scene/template.h"

namespace game {

COMPONENT(ChatInputFieldControl);

void ChatInputFieldControl::OnCreated()
{
    field->onSubmit.Listen(*this, [this](const std::string&) { Send(); });
    send->onClick.Listen(*this, [this] {
        Send();
        Focus();
    });
}

/// Enter also sends what was left in the field, unless it is meant for another one.
void ChatInputFieldControl::Tick()
{
    if (const Input& input = Service<Input>(); !input.typingArea && input.WentDown(Key::Enter))
        Send();
}

void ChatInputFieldControl::Send()
{
    const std::string text = field->Value();
    if (text.empty())
        return;
    field->SetValue("");
    onSend(text);
}

} // namespace game
