#include "game/dungeons/dungeon_counter.h"

#include "engine/scene/template.h"
#include "engine/widget/clips.h"
#include "game/core/amount_text.h"

namespace game {

COMPONENT(DungeonCounter);

void DungeonCounter::SetDungeonHUDText(Text text)
{
    dungeonCountTxt.SetActive(true);
    dungeonCountTxt->SetText(std::move(text));
}

void DungeonCounter::SetScore(double score, bool init)
{
    scoreTxt.SetActive(true);
    scoreTxt->SetText(Raw(GameUtil::GetDamageFormat(score)));
    if (!init)
        scoreTxt.Owner().GetOrAdd<Clips>().Play("sizeUp");
}

void DungeonCounter::AllDispose()
{
    dungeonCountTxt.SetActive(false);
    scoreTxt.SetActive(false);
}

} // namespace game
