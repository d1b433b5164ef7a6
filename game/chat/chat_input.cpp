#include "game/chat/chat_input.h"

#include "engine/app/world.h"
#include "engine/scene/template.h"
#include "game/core/sleep_state.h"

namespace game {

COMPONENT(ChatInputFieldControl);

void ChatInputFieldControl::OnCreated()
{
    field->onSubmit.Listen(*this, [this](const std::string&) { Send(); });
    field->onChanged.Listen(*this, [](const std::string&) { RestartSleepCountdown(); });
    send->onClick.Listen(*this, [this] { Send(); });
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
