/*
 * Finds its targets among the shared room objects and hands each hit to the target's own `Damage`,
 * at once or, for a box at a fixed place, through the base arena a frame later.
 */
#include "game/avatar/room_arena.h"

#include "game/battle/fighter.h"
#include "game/battle/room_objects.h"
#include "game/core/constants.h"

namespace game {

void RoomArena::OnCreated()
{
    Arena::OnCreated();
    // Set after the base has run, so that nothing it does there can undo this.
    rules.prefersBoss = false;
}

Character* RoomArena::Boss() const
{
    for (Character* candidate : Candidates())
        if (candidate->Owner().tag == "boss" && candidate->IsLive())
            return candidate;
    return nullptr;
}

std::vector<Character*> RoomArena::Candidates() const
{
    return Service<RoomObjects>().GetAllRoomObj();
}

void RoomArena::Strike(Fighter& striker, HitRequest request)
{
    if (request.isFixedPosition) {
        Start(StrikeNextFrame(striker, std::move(request)));
        return;
    }
    // A target that has gone since it was found is skipped.
    for (const Ref<Character>& target : request.found)
        if (target)
            AttackProcess(striker, *target, request.skillCode, request.hitMaxCount);
}

Routine RoomArena::StrikeNextFrame(Ref<Fighter> striker, HitRequest request)
{
    co_await NextFrame();
    // The base is called by name, because this class's own Strike would see `isFixedPosition`
    // still set and put the hit off again, frame after frame.
    if (striker)
        Arena::Strike(*striker, std::move(request));
}

void RoomArena::AttackProcess(Fighter& striker, Character& target, const std::string& skillCode, int hitCount)
{
    if (striker.buffs.isShadowAlter && skillCode == SkillCode::BaseAttack)
        target.Damage(skillCode, hitCount, true);
    target.Damage(skillCode, hitCount, false);
}

} // namespace game
