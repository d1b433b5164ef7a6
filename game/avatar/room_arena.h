#pragma once

#include "game/battle/arena.h"

namespace game {

/// The fight of a room: avatars hunt what is among the `RoomObjects`, and their hits land by the rooms' rules. The
/// scene state queues `BattleManager::QueueAssets()` and adds this, or an arena derived from it, to the manager's
/// object. It calls no `SpawnPlayer`. As it stands it is the raid's.
class RoomArena : public Arena {
public:
    /// The first living one that is tagged "boss".
    Character* Boss() const override;
    std::vector<Character*> Candidates() const override;
    /// In the order they were found. Each is told how many the hit could have struck. A box that stays at a place
    /// strikes a frame later, and as on the stage.
    void Strike(Fighter& striker, HitRequest request) override;
    /// The shadow clone's hit comes first.
    void AttackProcess(Fighter& striker, Character& target, const std::string& skillCode, int hitCount) override;

protected:
    void OnCreated() override;

private:
    Routine StrikeNextFrame(Ref<Fighter> striker, HitRequest request);
};

} // namespace game
