/*
 * Gives the main store typed readers and writers. The number readers fall back to `absent` when
 * the store yields no value, and the writers only call `Set`, without a `Save`. The `Option`
 * overloads take the key and the fallback from one constant, so that callers need not repeat
 * either.
 */
#pragma once

#include "engine/store/settings.h"
#include "game/core/option.h"
#include "game/game.h"

/// The main settings store, by type. The few keys of the plain store are reached through `PlainSettings()`.
namespace game::PrefsUtil {

// clang-format off
inline bool HasKey(std::string_view key) { return MainSettings().Has(key); }

inline int GetInt(std::string_view key, int absent = 0) { return MainSettings().Get<int>(key).value_or(absent); }
inline float GetFloat(std::string_view key, float absent = 0) { return MainSettings().Get<float>(key).value_or(absent); }
inline double GetDouble(std::string_view key, double absent = 0) { return MainSettings().Get<double>(key).value_or(absent); }
// There is no `absent` here: a flag that should start out true needs `HasKey` first.
inline bool GetBool(std::string_view key) { return MainSettings().Get<bool>(key).value_or(false); }
/// None tells an absent text from an empty one.
inline std::optional<std::string> GetString(std::string_view key) { return MainSettings().Get<std::string>(key); }
inline std::string GetString(std::string_view key, std::string absent) { return GetString(key).value_or(absent); }

// Whole numbers are stored as `int64_t` and fractions as `double`; widening to these loses
// nothing.
inline void SetInt(std::string_view key, int value) { MainSettings().Set(key, int64_t{value}); }
inline void SetFloat(std::string_view key, float value) { MainSettings().Set(key, double{value}); }
inline void SetDouble(std::string_view key, double value) { MainSettings().Set(key, value); }
inline void SetBool(std::string_view key, bool value) { MainSettings().Set(key, value); }
inline void SetString(std::string_view key, std::string_view value) { MainSettings().Set(key, std::string(value)); }

// An `OfflineKillTime` that was never set reads as its `usual`, 2.
inline int Get(const Option<int>& option) { return GetInt(option.key, option.usual); }
inline float Get(const Option<float>& option) { return GetFloat(option.key, option.usual); }
inline void Set(const Option<int>& option, int value) { SetInt(option.key, value); }
inline void Set(const Option<float>& option, float value) { SetFloat(option.key, value); }
// clang-format on

} // namespace game::PrefsUtil
