#pragma once

#include "game/battle/character.h"

namespace game {

/// The fighters that the members of a room name to each other by view id: `Service<RoomObjects>()`.
class RoomObjects {
public:
    void AddRoomObj(Character& character);
    void RemoveRoomObj(Character& character);
    void AllRemoveRoomObj() { roomObjList.clear(); }
    /// In the order they came, without those that were destroyed.
    std::vector<Character*> GetAllRoomObj() const;
    int GetRoomObjCount() const { return static_cast<int>(GetAllRoomObj().size()); }
    Character* GetRoomObj(int viewId) const;
    /// Those of them that are there, in the order of the ids.
    std::vector<Character*> GetRoomObj(const std::vector<int>& viewIds) const;

private:
    std::vector<Ref<Character>> roomObjList;
};

} // namespace game
