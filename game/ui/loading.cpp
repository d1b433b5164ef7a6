#include "game/ui/loading.h"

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
