/*
 * Builds one long text and shows it as a tooltip: the current stage's record, the rules of the
 * offline reward, then a line for each stage. It is put together anew at each call, so it shows
 * the records as they stand.
 */
#include "game/hud/kill_records.h"

#include "game/data/data_manager.h"
#include "game/data/kill_record.h"
#include "game/data/tables/table_manager.h"
#include "game/ui/ui_manager.h"

namespace game {
namespace {

constexpr Vec2 ToolTipSize{1200, 860};

// Each entry becomes a line of its own; the two literals with no comma between them are one entry.
// The figures are plain text, so they do not follow a change of the real rules.
constexpr std::string_view OfflineRules[] = {
    "[오프라인 보상 기준]",
    "- 오프라인 보상은 온라인 처치 기준의 80~90%입니다.",
    "- 최대 오프라인 보상 시간은 24시간입니다.",
    "- 오프라인 보상은 플레이어의 스테이지 별 사냥 기록을 측정해 계산됩니다.",
    "- 사냥 기록은 절전모드 전환 즉시 측정됩니다.",
    "- 오프라인 보상 측정 시간의 기본값은 15분입니다. 설정 메뉴에서 5분, 10분, 15분을 선택할 수 있습니다.",
    "- 새로 측정한 1분당 처치수가 이전 기록을 넘어서면 보상 기준은 새 1분당 처치수로 갱신됩니다.",
    "- 새로 측정한 1분당 처치수가 이전 기록을 넘지 못하면 보상 기준은 기존 1분당 처치수로 유지됩니다.",
    "1) 기존 1분당 처치수 900마리, 신규 1분당 처치수 920마리 => 신규 기록으로 갱신",
    "2) 기존 1분당 처치수 900마리, 신규 1분당 처치수 880마리 => 기존 기록으로 유지",
    "- 오프라인 보상 지급 스테이지 기준은 게임 종료 전 위치한 스테이지입니다.",
    "- 스테이지 처치 기록이 측정되지 않은 경우 시스템 기본값으로 설정된 수치의 재화 및 장비가 오프라인 보상으로 "
    "지급됩니다.",
    "* 시스템 기본값으로 설정된 재화 및 장비의 수량은 온라인 사냥에 비해 크게 적을 수 있으니 유의해주시기 바랍니다.",
};

// A record of zero or less counts as not measured, and takes the template without a number of
// kills.
Text RecordLine(int64_t stageNo, std::string_view measured, std::string_view unmeasured)
{
    const float kills = KillRecordOf(*DataManager::Instance(), stageNo);
    return (kills > 0 ? Tr(measured, stageNo, kills) : Tr(unmeasured, stageNo)) + Raw("\n");
}

} // namespace

void ShowKillToolTip()
{
    const Text newLine = Raw("\n");
    const Text rule = Raw("-------------------");

    Text text = Tr("[1분당 처치 수 정보]") + newLine;
    text += RecordLine(DataManager::Instance()->account.stage, "현재 스테이지 {0}층 : {1}마리",
                       "현재 스테이지 {0}층 : 처치정보 없음") +
            newLine;
    for (const std::string_view line : OfflineRules)
        text += Tr(line) + newLine;

    text += newLine + rule + newLine;
    const int lastStage = TableManager::Instance()->commonData.GetDefaultStageMaxRound();
    // Stages count from 1 and the last is included.
    for (int stageNo = 1; stageNo <= lastStage; ++stageNo)
        text += RecordLine(stageNo, "스테이지 {0}층 : {1}마리", "스테이지 {0}층 : 처치정보 없음");
    UIManager::Instance()->ShowTooltip(Tr("오프라인 보상 정보"), text + rule, ToolTipSize, true);
}

} // namespace game
