#pragma once

#include "game/battle/fighter.h"

namespace engine {
class Joystick;
}

namespace game {

namespace PrefsKey {
constexpr std::string_view CameraZoom = "saved_camera_zoom";
constexpr std::string_view ForceEffect = "saved_is_force_effect_type";
} // namespace PrefsKey

/// The player's own hero, on the stage and in the dungeons: he obeys the stick and the keys, and the camera follows.
class Player : public Fighter {
private:
    void OnCreated() override;
    void OnActivated() override { BecomeLocal(); }
    void OnStarted() override;
    Vec2 ReadSteering() override;
    void TakeCamera();

    Ref<Joystick> joystick;
};

} // namespace game
