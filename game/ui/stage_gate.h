#pragma once

#include "game/game.h"

namespace game {

/// Keeps a feature shut until the player has cleared a stage:
/// `if (!StageGate{commonData.GetRingUnlockStage()}.Admit()) return;`
struct StageGate {
    int64_t stage = 0;
    std::string_view refusal = "{0} 스테이지 클리어 시 이용 가능합니다."; ///< "{0}" is the stage.
    std::string_view sfx = "";                                            ///< Goes with the refusal.

    /// Once the best stage is greater than `stage`.
    bool IsOpen() const;
    /// The same, but a toast tells the player who is turned away.
    bool Admit() const;
};

} // namespace game
