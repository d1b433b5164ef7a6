#include "game/hud/stage_name.h"

#include "engine/scene/template.h"
#include "game/data/data_manager.h"
#include "game/data/kill_record.h"
#include "game/flow/mode_spec.h"
#include "game/hud/kill_records.h"

namespace game {
namespace {

constexpr float OneLineHeight = 54;
constexpr float TwoLinesHeight = 86;

} // namespace

COMPONENT(StageName);

void StageName::OnCreated()
{
    killInfoBtn->onClick.Listen(*this, ShowKillToolTip);
}

void StageName::Setup(bool)
{
    SetPlace({});
    SetShown(CurrentHud().menus);
}

void StageName::SetPlace(Text name)
{
    stageNameTxt->SetText(std::move(name));
    ShowRecordLine(false);
}

void StageName::SetOfflineKillInfo(int64_t stageNo)
{
    const float kills = KillRecordOf(*DataManager::Instance(), stageNo);
    stageKillTxt->SetText(kills > 0 ? Tr("1분당 {0}마리 처치", kills) : Tr("(오프라인 정보 없음)"));
    ShowRecordLine(true);
}

void StageName::ShowRecordLine(bool isShown)
{
    killInfoBtn.SetActive(isShown);
    shade->Change().height = isShown ? TwoLinesHeight : OneLineHeight;
}

} // namespace game
