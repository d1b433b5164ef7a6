/*
 * Play restarts a routine that shows ever longer beginnings of the line; Skip ends it, whether
 * called from outside or by the routine itself.
 */
#include "game/ui/text_type_writer.h"

#include "engine/app/utf8.h"

namespace game {

COMPONENT(UITextTypeWriter);

void UITextTypeWriter::OnCreated()
{
    txt = &Owner().GetOrAdd<Label>();
    story = txt->GetText();
}

void UITextTypeWriter::Play(Text text)
{
    story = std::move(text);
    isEnd = false;
    typing.Restart(PlayText(story.ToString()));
}

Routine UITextTypeWriter::PlayText(std::string line)
{
    for (size_t typed = 0; typed < line.size(); co_await Seconds(nextTime)) {
        // Moves `typed` past a whole character, so no multi-byte one is cut.
        utf8::Next(line, typed);
        txt->SetText(Raw(line.substr(0, typed)));
    }
    Skip();
}

void UITextTypeWriter::Skip()
{
    typing.Stop();
    txt->SetText(story);
    isEnd = true;
    onEnd();
}

} // namespace game
