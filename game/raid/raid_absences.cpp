#include "game/raid/raid_absences.h"

// No room carries this yet. The raid's course replaces this whole file.

namespace game {

RaidAbsences* RaidAbsences::Instance()
{
    return nullptr;
}

void RaidAbsences::PauseGame(bool) {}

bool RaidAbsences::IsRemoved(int) const
{
    return false;
}

} // namespace game
