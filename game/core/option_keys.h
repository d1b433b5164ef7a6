#pragma once

#include <string_view>

/// Options of the settings page, as they are stored. Those of the fight stand in its own headers.
namespace game::PrefsKey {

constexpr std::string_view MusicVolume = "saved_bg_sound_volume";
constexpr std::string_view EffectVolume = "saved_sfx_sound_volume";
constexpr std::string_view Graphics = "saved_graphic_type";           ///< A `GraphicType`.
constexpr std::string_view SleepTime = "saved_is_sleep_time_visible"; ///< 0 to 2: 5 minutes, 10, or never.
constexpr std::string_view JoystickType = "saved_joystick_type";      ///< With 0 it jumps to the finger.

// These are on with 1, and until the player has chosen.
constexpr std::string_view PushNotices = "saved_push_notice_type";
constexpr std::string_view ChatButton = "saved_push_chatting_type";
constexpr std::string_view PetEffectVisible = "saved_is_pet_atk_effect_visible";

} // namespace game::PrefsKey
