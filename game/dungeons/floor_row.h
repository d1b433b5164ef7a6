#pragma once

#include "engine/scene/view.h"
#include "engine/widget/button.h"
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

    void Show(Text name, Marks marks, std::function<void()> onPressed)
    {
        titleTxt->SetText(std::move(name));
        titleTxt.Owner().opacity = marks.isLocked && !marks.isChosen ? 0.5f : 1;
        choiceObj.SetActive(marks.isChosen);
        clearTagObj.SetActive(marks.isCleared);
        lockObj.SetActive(marks.isLocked && !marks.isChosen);
        pressed = std::move(onPressed);
    }

    VIEWS(titleTxt, choiceObj, clearTagObj, lockObj)

private:
    void OnCreated() override
    {
        // A copy is called, as the press fills the row anew.
        Owner().Get<Button>()->onClick.Listen(*this, [this] { std::function<void()>{pressed}(); });
    }

    View<Label> titleTxt;
    View<> choiceObj;
    View<> clearTagObj;
    View<> lockObj;
    std::function<void()> pressed;
};

} // namespace game
