#include "game/ui/loading.h"

#include "engine/draw/pictures.h"
#include "engine/scene/template.h"
#include "game/core/rand_util.h"
#include "game/data/tables/table_manager.h"

namespace game {

COMPONENT(UICanvasLoadingScreen);
COMPONENT(LoadingPanel);

void UICanvasLoadingScreen::Open()
{
    if (!pictures.empty() && !IsActive())
        screenImage->SetSprite(pictures[next++ % pictures.size()]);
    SetActive(true);
}

void UICanvasLoadingScreen::Close()
{
    SetActive(false);
    // The fight that it has covered needs the room of these large pictures.
    for (const SpriteName& picture : pictures)
        Service<Pictures>().Forget(picture.atlas);
}

void LoadingPanel::Reset()
{
    const TableManager* tables = TableManager::Existing();
    gauge->SetValue(0);
    tip->SetText(tables ? Tr(tables->commonData.GetRandomLoadingTip(RandUtil::Shared())) : Text());
}

void TellLoadingPanel(UI message)
{
    Publish(message, 0.0f);
}

} // namespace game
