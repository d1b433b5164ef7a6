#include "game/flow/scene_base.h"
#include "game/scenes/scene_battle.h"
#include "game/startup/scene_title.h"

namespace game {
namespace {

template <class State>
std::unique_ptr<SceneBase> Make()
{
    return std::make_unique<State>();
}

} // namespace

std::unique_ptr<SceneBase> CreateScene(SceneType type)
{
    static const std::map<SceneType, std::unique_ptr<SceneBase> (*)()> makers{
        {SceneType::TitleScene, Make<SceneTitle>},
        {SceneType::BattleScene, Make<SceneBattle>},
    };
    const auto found = makers.find(type);
    return found == makers.end() ? nullptr : found->second();
}

} // namespace game
