#include "game/core/scene_base.h"

namespace game {

std::unique_ptr<SceneBase> CreateScene(SceneType type)
{
    static const std::map<SceneType, std::unique_ptr<SceneBase> (*)()> makers{};
    const auto found = makers.find(type);
    return found == makers.end() ? nullptr : found->second();
}

} // namespace game
