/*
 * Fills a list row with its name and marks, and passes a press of its button to the callback from
 * the latest Show().
 */
#include "game/dungeons/floor_row.h"

#include "engine/scene/template.h"
#include "engine/widget/button.h"

namespace game {

COMPONENT(FloorRow);

void FloorRow::OnCreated()
{
    // A copy is called, as the press fills the row anew.
    Owner().Get<Button>()->onClick.Listen(*this, [this] { std::function<void()>{pressed}(); });
}

void FloorRow::Show(Text name, Marks marks, std::function<void()> onPressed)
{
    titleTxt->SetText(std::move(name));
    titleTxt.Owner().opacity = choiceObj.Owner().opacity = marks.isLocked ? 0.5f : 1;
    choiceObj.SetActive(marks.isChosen);
    clearTagObj.SetActive(marks.isCleared);
    // A row that is both chosen and locked shows no lock, but stays at half opacity.
    lockObj.SetActive(marks.isLocked && !marks.isChosen);
    pressed = std::move(onPressed);
}

} // namespace game
