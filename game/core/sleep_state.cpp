#include "game/core/sleep_state.h"

#include "game/core/option_keys.h"
#include "game/core/prefs_util.h"

namespace game {
namespace {

/// By the stored setting; any other means never.
constexpr std::array SecondsUntilSleep{300, 600};

} // namespace

void RestartSleepCountdown()
{
    const size_t setting = PrefsUtil::Get(PrefsKey::SleepTime);
    Service<SleepState>().sleepModeTime = setting < SecondsUntilSleep.size() ? SecondsUntilSleep[setting] : -1;
}

} // namespace game
