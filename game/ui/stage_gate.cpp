/*
 * Compares the player's best stage with the gate's.
 */
#include "game/ui/stage_gate.h"

#include "game/data/data_manager.h"
#include "game/ui/ui_manager.h"

namespace game {

bool StageGate::IsOpen() const
{
    // Strictly greater: with `stage` at 30, a best stage of 30 is still refused.
    return DataManager::Instance()->account.maxStage > stage;
}

bool StageGate::Admit() const
{
    if (IsOpen())
        return true;
    UIManager::Instance()->ShowToast(Tr(refusal, stage), sfx);
    return false;
}

} // namespace game
