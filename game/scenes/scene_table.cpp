/*
 * Finds for a `SceneType` the state that runs it and the way a player gets in. Dungeons are looked
 * up first and share `SceneDungeon`; the others come from the `Scenes` table.
 */
#include "game/scenes/scene_table.h"

#include "game/dungeons/dungeon_popups.h"
#include "game/flow/scene_move_manager.h"
#include "game/hud/scene_moves.h"
#include "game/scenes/scene_battle.h"
#include "game/scenes/scene_dungeon.h"
#include "game/scenes/scene_raid.h"
#include "game/scenes/scene_story.h"
#include "game/scenes/scene_town.h"
#include "game/startup/scene_title.h"

namespace game {
namespace {

// Gives each state type a plain function, whose address the `constexpr` table can hold.
template <class State>
std::unique_ptr<SceneBase> Make()
{
    return std::make_unique<State>();
}

struct SceneRow {
    SceneType type;
    std::unique_ptr<SceneBase> (*make)();
    // Null where no press leads into the scene; `UseEntrance` then returns false.
    void (*entrance)() = nullptr;
};

void EnterStage()
{
    SceneMoveManager::Instance()->Move(SceneType::BattleScene, {.from = "main"});
}

constexpr SceneRow Scenes[] = {
    {SceneType::TitleScene, Make<SceneTitle>},
    {SceneType::TownScene, Make<SceneTown>, [] { GoingTown(); }},
    {SceneType::BattleScene, Make<SceneBattle>, EnterStage},
    {SceneType::StoryScene, Make<SceneStory>},
    {SceneType::OnlineRaidScene, Make<SceneOnlineRaid>},
};

const SceneRow* RowOf(SceneType type)
{
    const SceneRow* row = std::ranges::find(Scenes, type, &SceneRow::type);
    return row == std::end(Scenes) ? nullptr : row;
}

} // namespace

// Null for a type that is neither a dungeon nor in the table.
std::unique_ptr<SceneBase> CreateScene(SceneType type)
{
    if (FindDungeon(type))
        return std::make_unique<SceneDungeon>(type);
    const SceneRow* row = RowOf(type);
    return row ? row->make() : nullptr;
}

bool UseEntrance(SceneType type)
{
    if (FindDungeon(type)) {
        // True means that the entrance was tried. Whether `EnterDungeon` refused isn't looked at.
        EnterDungeon(type);
        return true;
    }
    const SceneRow* row = RowOf(type);
    if (!row || !row->entrance)
        return false;
    row->entrance();
    return true;
}

} // namespace game
