#include "game/hud/stage_name.h"

#include "engine/scene/template.h"
#include "game/data/data_manager.h"
#include "game/flow/mode_spec.h"

namespace game {

COMPONENT(StageName);

void StageName::Setup(bool)
{
    SetPlace({});
    SetShown(CurrentHud().menus);
}

void StageName::SetPlace(Text name)
{
    stageNameTxt->SetText(std::move(name));
    killInfoBtn.SetActive(false);
}

void StageName::SetOfflineKillInfo(int64_t stageNo)
{
    const DBData::ConfigData* record =
        DataManager::Instance()->configList.Find(std::string("offline_rewards"), std::to_string(stageNo));
    stageKillTxt->SetText(record && record->value1 > 0 ? Tr("1분당 {0}마리 처치", record->value1)
                                                       : Tr("(오프라인 정보 없음)"));
    killInfoBtn.SetActive(true);
}

} // namespace game
