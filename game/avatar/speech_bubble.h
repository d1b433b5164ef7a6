#pragma once

#include "engine/scene/view.h"
#include "engine/widget/label.h"
#include "game/game.h"

namespace game {

/// In up to nine lines of thirteen characters; what is longer ends in "...". Its own line breaks count as spaces.
std::string BubbleLines(std::string_view text);

/// Over an avatar's head: what its member has last said.
class SpeechBubble : public Component {
public:
    /// A further line takes the place of this one, and starts the time anew.
    void Show(std::string_view text);

    VIEWS(speechBubbleText)

private:
    Routine ShowForAWhile();

    View<Label> speechBubbleText;
    RoutineGroup showing{this};
};

} // namespace game
