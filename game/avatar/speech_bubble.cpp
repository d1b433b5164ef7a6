/*
 * Cuts what a member says into short lines and shows them for a while.
 */
#include "game/avatar/speech_bubble.h"

#include "engine/app/utf8.h"
#include "engine/scene/template.h"

namespace game {
namespace {

constexpr size_t LineLength = 13;
constexpr int MostLines = 9;
constexpr std::string_view Ellipsis = "...";
constexpr double ShownSeconds = 10;

} // namespace

COMPONENT(SpeechBubble);

std::string BubbleLines(std::string_view text)
{
    std::string said = utf8::Repair(text);
    // The byte is taken as unsigned, since as a negative signed value each byte of a non-ASCII
    // character would become a space.
    std::ranges::replace_if(said, [](unsigned char byte) { return byte < ' '; }, ' ');
    std::string_view rest = said;
    std::string lines;
    for (int number = 1; !rest.empty(); ++number) {
        const std::string_view line = utf8::Cut16(rest, LineLength);
        if (number > 1)
            lines += '\n';
        // 117 plain letters fill nine lines exactly and stay whole; with 118 the ninth line keeps
        // ten and ends in the dots.
        if (number == MostLines && line != rest)
            return lines.append(utf8::Cut16(rest, LineLength - Ellipsis.size())).append(Ellipsis);
        lines += line;
        rest.remove_prefix(line.size());
    }
    return lines;
}

void SpeechBubble::Show(std::string_view text)
{
    speechBubbleText->SetText(Raw(BubbleLines(text)));
    // Restarting drops the earlier wait, which would otherwise hide the new text too soon.
    showing.Restart(ShowForAWhile());
}

Routine SpeechBubble::ShowForAWhile()
{
    speechBubbleText.SetActive(true);
    co_await Seconds(ShownSeconds);
    speechBubbleText.SetActive(false);
}

} // namespace game
