#pragma once

#include "engine/widget/toggle.h"
#include "game/battle/skill_book.h"
#include "game/hud/held_button.h"
#include "game/hud/hud_panel.h"

namespace game {

/// Passes what the player does with the attack button, the six slots and AUTO on to his fighter.
class FightControls : public HudPanel {
public:
    void Setup(bool isRetry) override;
    void AllDispose() override;

    /// Makes the fighter follow the `PlayMode`, as soon as there is one. Most scenes have this done a little after
    /// their start (`HudSpec::playModeDelay`).
    void GetPlayModeStatus() { switching.Restart(FollowPlayMode()); }
    /// For the sleep screen. The player's stored choice stays as it is.
    void SetAutoMode(bool isAuto);

    /// While a spot's buttons lie in their place, these are not seen and do nothing.
    void SetCovered(bool isCovered);
    /// The buttons that are held do no more until they are pressed again.
    void LetGo();

    VIEWS(attack, slot, autoButton)

private:
    struct SlotHold {
        bool isAccepted = false;
        double nextTryAt = 0;
        RoutineGroup repeating;
    };

    void OnCreated() override;
    void OnClickChangePlayMode();
    Routine FollowPlayMode();
    Routine LongTouchIntervalAttackProc();
    void PressSlot(int number);
    void ReleaseSlot(int number);
    Routine SkillSlotIntervalProcess(int number);

    View<HeldButton> attack;
    std::array<View<HeldButton>, SkillSlotCount> slot;
    View<Toggle> autoButton;

    std::array<SlotHold, SkillSlotCount> holds;
    bool enterTown = false;
    double nextAttackAt = 0;
    bool owesBlow = false; ///< The attack button's latest press still waits for its first.
    RoutineGroup attacking{this, Step::Frame, EndsOn::Deactivation};
    RoutineGroup switching{this};
};

} // namespace game
