/*
 * Turns the pages of a screen that covers loading, and fills the gauge and tip of a loading panel.
 * One running counter picks both the page and the line said on it.
 */
#include "game/ui/loading.h"

#include "engine/app/character_key.h"
#include "engine/draw/pictures.h"
#include "engine/scene/template.h"
#include "game/core/rand_util.h"
#include "game/data/tables/table_manager.h"

namespace game {

COMPONENT(UICanvasLoadingScreen);
COMPONENT(LoadingPanel);

void UICanvasLoadingScreen::Open()
{
    if (!IsActive())
        Next();
    SetActive(true);
}

void UICanvasLoadingScreen::Next()
{
    if (loadingData.empty())
        return;
    const auto& [picture, lines] = loadingData[next % loadingData.size()];
    const size_t round = next++ / loadingData.size();
    screenImage->SetSprite(picture);
    speech.SetActive(!lines.empty());
    if (lines.empty())
        return;
    const Speech& said = lines[round % lines.size()];
    speaker->SetText(said.nameLocalize);
    line->SetText(said.contextLocalize);
}

void UICanvasLoadingScreen::EditorSimulator()
{
    Start(TurnPagesByKey(), Step::Frame, EndsOn::Deactivation);
}

Routine UICanvasLoadingScreen::TurnPagesByKey()
{
    // Waits a frame after each look at the key; without that the loop would never give control
    // back.
    for (;; co_await NextFrame())
        if (Service<Input>().WentDown(CharacterKey('g')))
            Next();
}

void UICanvasLoadingScreen::Close()
{
    SetActive(false);
    // The fight that it has covered needs the room of these large pictures.
    for (const LoadingData& page : loadingData)
        Service<Pictures>().Forget(page.screenImage.atlas);
}

void LoadingPanel::Reset()
{
    // The panel may be reset before the tables exist, and then its tip is empty.
    const TableManager* tables = TableManager::Existing();
    gauge->SetValue(0);
    tip->SetText(tables ? Tr(tables->commonData.GetRandomLoadingTip(RandUtil::Shared())) : Text());
}

void TellLoadingPanel(UI message)
{
    Publish(message, 0.0f);
}

} // namespace game
