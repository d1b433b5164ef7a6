#include "game/battle/room_objects.h"

namespace game {

void RoomObjects::AddRoomObj(Character& character)
{
    std::erase(roomObjList, Ref<Character>());
    if (std::ranges::count(roomObjList, Ref(character)) == 0)
        roomObjList.push_back(character);
}

void RoomObjects::RemoveRoomObj(Character& character)
{
    std::erase(roomObjList, Ref(character));
}

std::vector<Character*> RoomObjects::GetAllRoomObj() const
{
    std::vector<Character*> characters;
    for (const Ref<Character>& character : roomObjList)
        if (character)
            characters.push_back(character.Get());
    return characters;
}

Character* RoomObjects::GetRoomObj(int viewId) const
{
    const std::vector<Character*> found = GetRoomObj(std::array{viewId});
    return found.empty() ? nullptr : found.front();
}

std::vector<Character*> RoomObjects::GetRoomObj(std::span<const int> viewIds) const
{
    std::vector<Character*> found;
    for (const int viewId : viewIds)
        for (Character* character : GetAllRoomObj())
            if (character->viewId == viewId)
                found.push_back(character);
    return found;
}

} // namespace game
