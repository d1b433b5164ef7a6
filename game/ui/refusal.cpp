/*
 * Shows a refusal as a translated toast, with the error sound.
 */
#include "game/ui/refusal.h"

#include "game/core/constants.h"
#include "game/ui/ui_manager.h"

namespace game {

void TellRefusal(std::string_view refusal)
{
    UIManager::Instance()->ShowToast(Tr(refusal), Sfx::Error);
}

} // namespace game
