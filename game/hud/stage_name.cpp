/*
 * Shows the name of the place at the top of the HUD, with either a second line of name or the kill
 * record below it. Both setters end in `ShowRecordLine`, which fits the heights to what is shown.
 */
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
constexpr float NameHeight = 52;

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
    // A record of 0 or less counts as no record.
    stageKillTxt->SetText(kills > 0 ? Tr("1분당 {0}마리 처치", kills) : Tr("(오프라인 정보 없음)"));
    ShowRecordLine(true);
}

void StageName::ShowRecordLine(bool isShown)
{
    killInfoBtn.SetActive(isShown);
    Rect& place = *stageNameTxt.Owner().Get<Rect>();
    // Measured from the text just set, so the name must be written first. Without a width limit
    // the name never wraps, and beside a record it stays on one line, since the record takes the
    // second.
    const bool isLong = !isShown && stageNameTxt->NaturalWidth() > place.Placed().mostWidth.value_or(INFINITY);
    stageNameTxt->wrap = isLong;
    place.Change().height = isLong ? TwoLinesHeight : NameHeight;
    shade->Change().height = isShown || isLong ? TwoLinesHeight : OneLineHeight;
}

} // namespace game
