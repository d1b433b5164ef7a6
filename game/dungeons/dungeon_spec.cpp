#include "game/dungeons/dungeon_spec.h"

#include "game/core/constants.h"
#include "game/core/game_manager.h"
#include "game/core/scene_type.h"
#include "game/data/data_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/ui/screen_helpers.h"
#include "game/ui/stage_gate.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_type.h"

namespace game {
namespace {

using enum SceneType;
using enum UIType;
using enum MenuLock;
using enum TutorialType;

constexpr DungeonSpec Dungeons[] = {
    {.scene = BuildingScene,
     .entry = PopupBuilding,
     .result = PopupBuildingClear,
     .lock = DUNGEON1,
     .gate = "building_lock",
     .gateText = "{0}스테이지 돌파 완료 후 무한의 빌딩이 활성화됩니다.",
     .entryPause = 1,
     .map = "MapBuilding",
     .music = "무한의빌딩",
     .tutorial = TUTORIAL_BUILDING_START},
    {.scene = PrisonScene,
     .entry = PopupPrison,
     .result = PopupPrisonClear,
     .lock = DUNGEON7,
     .gate = "prison_lock",
     .gateText = "{0}스테이지 돌파 완료 후 무한의 감옥이 활성화됩니다.",
     .entryPause = 1,
     .map = "MapPrison",
     .music = "무한의빌딩",
     .tutorial = TUTORIAL_BUILDING_START},
    {.scene = SupplyScene,
     .entry = PopupSupply,
     .result = PopupSupplyClear,
     .lock = DUNGEON2,
     .gate = "supply_lock",
     .gateText = "{0}스테이지 돌파 완료 후 보급로의 습격이 활성화됩니다.",
     .entryPause = 1,
     .map = "MapSupplyRoute",
     .music = "보급로습격",
     .tutorial = TUTORIAL_SUPPLY_START},
    {.scene = DefenseScene,
     .entry = PopupDefense,
     .result = PopupDefenseClear,
     .lock = DUNGEON3,
     .gate = "defense_lock",
     .gateText = "{0}스테이지 돌파 완료 후 지하방어가 활성화됩니다.",
     .map = "MapDefense",
     .music = "지하습격",
     .tutorial = TUTORIAL_DEFENCE_START},
    {.scene = InfiniteDefenseScene,
     .entry = PopupInfiniteDefense,
     .result = PopupInfiniteDefenseClear,
     .lock = DUNGEON8,
     .map = "MapInfiniteDefense",
     .music = "지하습격",
     .tutorial = TUTORIAL_DEFENCE_START},
    {.scene = MutationScene,
     .entry = PopupMutation,
     .result = PopupMutationClear,
     .lock = DUNGEON4,
     .gate = "mutation_lock",
     .gateText = "{0}스테이지 돌파 완료 후 돌연변이가 활성화됩니다.",
     .map = "MapMutation",
     .music = "돌연변이",
     .tutorial = TUTORIAL_MUTATION_START},
    {.scene = MimicScene,
     .entry = PopupMimic,
     .result = PopupMimicClear,
     .lock = DUNGEON5,
     .gate = "mimic_lock",
     .gateText = "{0}스테이지 돌파 완료 후 차원의연구소가 활성화됩니다.",
     .entryPause = 1,
     .map = "MapMimic",
     .music = "mimicBGM"},
    {.scene = ForceScene,
     .entry = PopupForceDailyDungeon,
     .result = PopupForceDailyDungeonClear,
     .lock = DUNGEON6,
     .map = "MapForce",
     .music = "포스신전"},
    {.scene = DamageMeterScene,
     .entry = PopupDamageMeter,
     .result = PopupDamageMeterClear,
     .map = "MapFirstDungeon",
     .music = "지하습격"},
};

} // namespace

int64_t DungeonSpec::UnlockStage() const
{
    const TableData::Common* row = TableManager::Instance()->commonData.Find("limit", gate);
    return row ? static_cast<int64_t>(row->value1) : 0;
}

bool DungeonSpec::Admit() const
{
    return IsUnlocked() && (gate.empty() || StageGate{UnlockStage(), gateText, Sfx::Error}.Admit());
}

bool DungeonSpec::IsUnlocked() const
{
    return !lock || !GameUtil::IsMenuLock(*lock, true);
}

const DungeonSpec* FindDungeon(SceneType scene)
{
    const DungeonSpec* row = std::ranges::find(Dungeons, scene, &DungeonSpec::scene);
    return row == std::end(Dungeons) ? nullptr : row;
}

const DungeonSpec& DungeonOf(SceneType scene)
{
    if (const DungeonSpec* row = FindDungeon(scene))
        return *row;
    throw DataError("{} is no dungeon", NameOf(scene));
}

bool TurnAway(std::string_view reason)
{
    UIManager::Instance()->ShowToast(Tr(reason), Sfx::Error);
    return false;
}

bool HasKeys(int64_t count)
{
    return DataManager::Instance()->goods.key >= count || TurnAway("던전열쇠가 부족합니다.");
}

bool HasEntriesLeft(int playCount)
{
    return playCount > 0 || TurnAway("입장 횟수를 초과하였습니다.");
}

bool IsOutsideDungeons(bool withSound)
{
    if (!GameManager::Instance()->IsDungeonPlay())
        return true;
    const Text reason = Tr("현재 진행중입니다.");
    withSound ? UIManager::Instance()->ShowToast(reason, Sfx::Error) : UIManager::Instance()->ShowToast(reason);
    return false;
}

} // namespace game
