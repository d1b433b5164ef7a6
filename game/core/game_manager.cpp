#include "game/core/game_manager.h"

#include "engine/draw/screen.h"
#include "game/battle/character.h"
#include "game/core/prefs_util.h"

namespace game {
namespace {

constexpr int LowPictureHeight = 480;
constexpr int NormalPictureHeight = 900;

} // namespace

void GameManager::SetGraphicType(GraphicType type)
{
    currGraphicType = type;
    Service<Screen>().mostLines = type == GraphicType::High  ? std::nullopt
                                  : type == GraphicType::Low ? std::optional(LowPictureHeight)
                                                             : std::optional(NormalPictureHeight);
}

void GameManager::ApplyStoredGraphicType()
{
    // On a monitor, fewer lines than the window has would only blur the picture: scaling it up costs what they save.
    const GraphicType unchosen = World::Current().platform.facts.IsMobile() ? GraphicType::Normal : GraphicType::High;
    SetGraphicType(static_cast<GraphicType>(PrefsUtil::GetInt("saved_graphic_type", static_cast<int>(unchosen))));
}

void GameManager::NetworkPlayersSort()
{
    std::erase(networkPlayers, Ref<Character>());
    std::ranges::stable_sort(networkPlayers, {}, &Character::ownerNumber);
}

void GameManager::AddRoomObj(Character& character)
{
    std::erase(roomObjList, Ref<Character>());
    if (std::ranges::count(roomObjList, Ref(character)) == 0)
        roomObjList.push_back(character);
}

void GameManager::RemoveRoomObj(Character& character)
{
    std::erase(roomObjList, Ref(character));
}

std::vector<Character*> GameManager::GetAllRoomObj() const
{
    std::vector<Character*> characters;
    for (const Ref<Character>& character : roomObjList)
        if (character)
            characters.push_back(character.Get());
    return characters;
}

Character* GameManager::GetRoomObj(int viewId) const
{
    const std::vector<Character*> found = GetRoomObj(std::array{viewId});
    return found.empty() ? nullptr : found.front();
}

std::vector<Character*> GameManager::GetRoomObj(std::span<const int> viewIds) const
{
    std::vector<Character*> found;
    for (const int viewId : viewIds)
        for (Character* character : GetAllRoomObj())
            if (character->viewId == viewId)
                found.push_back(character);
    return found;
}

} // namespace game
