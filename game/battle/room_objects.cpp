/*
 * Holds references to characters in order of arrival and finds them by view id, skipping in each
 * lookup the references that are empty.
 */
#include "game/battle/room_objects.h"

namespace game {

void RoomObjects::AddRoomObj(Character& character)
{
    // Empty references are dropped here, so the list does not grow with dead entries; adding a
    // listed character again changes nothing.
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
    for (const Ref<Character>& character : roomObjList)
        if (character && character->viewId == viewId)
            return character.Get();
    return nullptr;
}

std::vector<Character*> RoomObjects::GetRoomObj(const std::vector<int>& viewIds) const
{
    std::vector<Character*> characters;
    // Unknown ids are left out, and a repeated id gives its character again.
    for (const int viewId : viewIds)
        if (Character* character = GetRoomObj(viewId))
            characters.push_back(character);
    return characters;
}

} // namespace game
