#pragma once

#include "engine/widget/label.h"
#include "game/game.h"

namespace game {

/// A row of the list at the side of an entry popup: a floor or a weekday.
class FloorRow : public Component {
public:
    struct Marks {
        bool isChosen = false;
        bool isCleared = false;
        bool isLocked = false;
    };

    void Show(Text name, Marks marks, std::function<void()> onPressed);

    VIEWS(titleTxt, choiceObj, clearTagObj, lockObj)

private:
    void OnCreated() override;

    View<Label> titleTxt;
    View<> choiceObj;
    View<> clearTagObj;
    View<> lockObj;
    std::function<void()> pressed;
};

} // namespace game
