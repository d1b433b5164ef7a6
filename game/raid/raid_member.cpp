#include "game/raid/raid_member.h"

// No avatar carries this yet. The raid's course replaces this whole file.

namespace game {

RaidMember* RaidMember::Local()
{
    return nullptr;
}

void RaidMember::SetIsReady() {}

} // namespace game
