/*
 * Answers which kind of scene is running by comparing `sceneType`, and turns the graphics choice
 * into a limit on the picture's lines. The comparisons stand here because the header declares
 * `SceneType` without its names. `ApplyStoredGraphicType` reads the choice and leaves the rest to
 * `SetGraphicType`.
 */
#include "game/core/game_manager.h"

#include "engine/draw/screen.h"
#include "game/core/option_keys.h"
#include "game/core/prefs_util.h"
#include "game/core/scene_type.h"

namespace game {
namespace {

constexpr int LowPictureHeight = 480;
constexpr int NormalPictureHeight = 900;

} // namespace

GameManager::GameManager() : sceneType(SceneType::TitleScene) {}

bool GameManager::IsTitleScene() const
{
    return sceneType == SceneType::TitleScene;
}

bool GameManager::IsStoryScene() const
{
    return sceneType == SceneType::StoryScene;
}

bool GameManager::IsBattleScene() const
{
    return sceneType == SceneType::BattleScene;
}

bool GameManager::IsTownScene() const
{
    return sceneType == SceneType::TownScene;
}

bool GameManager::IsMultiBattleSceneMode() const
{
    return sceneType == SceneType::OnlineRaidScene;
}

void GameManager::SetGraphicType(GraphicType type)
{
    currGraphicType = type;
    // High lifts the limit, Low sets 480 lines, and any other value, even a stored number outside
    // the enum, gets 900.
    Service<Screen>().mostLines = type == GraphicType::High  ? std::nullopt
                                  : type == GraphicType::Low ? std::optional(LowPictureHeight)
                                                             : std::optional(NormalPictureHeight);
}

void GameManager::ApplyStoredGraphicType()
{
    // On a monitor, fewer lines than the window has would only blur the picture: scaling it up costs what they save.
    const GraphicType unchosen = World::Current().platform.facts.IsMobile() ? GraphicType::Normal : GraphicType::High;
    // A stored -1 comes back as `Low`, so the enum's numbers must not change.
    SetGraphicType(static_cast<GraphicType>(PrefsUtil::GetInt(PrefsKey::Graphics, static_cast<int>(unchosen))));
}

} // namespace game
