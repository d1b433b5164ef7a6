#pragma once

#include "game/core/option.h"

/// Options of the settings page. Those of the fight stand in its own headers.
namespace game::PrefsKey {

constexpr Option<float> MusicVolume{"saved_bg_sound_volume", 1};
constexpr Option<float> EffectVolume{"saved_sfx_sound_volume", 1};
constexpr std::string_view Graphics = "saved_graphic_type"; ///< A `GraphicType`. What is usual depends on the device.
constexpr Option<int> SleepTime{"saved_is_sleep_time_visible", 0}; ///< 0 to 2: 5 minutes, 10, or never.
constexpr Option<int> JoystickType{"saved_joystick_type", 1};      ///< With 0 it jumps to the finger.

// These are on with 1.
constexpr Option<int> PushNotices{"saved_push_notice_type", 1};
constexpr Option<int> ChatButton{"saved_push_chatting_type", 1};
constexpr Option<int> PetEffectVisible{"saved_is_pet_atk_effect_visible", 1};

} // namespace game::PrefsKey
