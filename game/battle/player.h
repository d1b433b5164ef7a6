#pragma once

#include "game/battle/fighter.h"
#include "game/core/option.h"

namespace engine {
class Joystick;
}

namespace game {

namespace PrefsKey {
constexpr Option<float> CameraZoom{"saved_camera_zoom", 0};
constexpr Option<int> ForceEffect{"saved_is_force_effect_type", 1}; ///< 1 shows the glow of the worn orora.
} // namespace PrefsKey

/// The player's own hero, on the stage and in the dungeons: he obeys the stick and the keys, and the camera follows.
class Player : public Fighter {
public:
    /// The player's, if he wears one.
    static const TableData::OroraInfo* WornOrora();
    /// Unless the player has switched all glows off.
    void ShowForce(const TableData::OroraInfo* orora);

protected:
    void OnActivated() override { BecomeLocal(); }
    void OnStarted() override;
    void TakeCamera();

private:
    Vec2 ReadSteering() override;

    Ref<Joystick> joystick;
};

} // namespace game
