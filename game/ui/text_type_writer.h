#pragma once

#include "engine/widget/label.h"
#include "game/game.h"

namespace game {

/// Types a line on the label of its object, a character at a time.
class UITextTypeWriter : public Component {
public:
    void Play(Text text);
    /// To the end of the line, at once.
    void Skip();

    double nextTime = 0.05; ///< After each character.
    FIELDS(nextTime)

    Text story;        ///< The whole line; at first, what the layout has written on the label.
    bool isEnd = true; ///< It is shown whole.
    Event<> onEnd;

private:
    void OnCreated() override;
    Routine PlayText(std::string line);

    View<Label> txt;
    RoutineGroup typing{this, Step::Frame, EndsOn::Deactivation};
};

} // namespace game
