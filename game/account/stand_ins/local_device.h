#pragma once

#include "engine/routine/routine.h"
#include "engine/store/settings.h"
#include "game/account/bridge/answers.h"
#include "game/account/bridge/facade.h"

#include <set>

namespace game::KelvoPlus {

/// Those of one call of the facade.
struct Arguments {
    /// Throws if it is missing, or of another type.
    template <class T>
    const T& At(size_t place) const
    {
        return std::get<T>(values.at(place));
    }
    /// Empty if it was left out.
    std::string Text(size_t place) const { return place < values.size() ? At<std::string>(place) : ""; }

    const std::vector<FacadeValue>& values;
};

/// The part of the platform's stand-in that needs no member: consents, alarms, and what is known of the device.
class LocalDevice final : RoutineOwner {
public:
    LocalDevice(KPAnswers& answers, SettingsStore& store) : answers(answers), store(store) {}

    /// None if the method is not one of these.
    std::optional<FacadeValue> Call(std::string_view method, const Arguments& arguments);
    /// Those of a list like "android.permission.CAMERA:android.permission.READ_SMS". A real phone asks its owner first.
    void GrantPermissions(std::string_view names);

private:
    void RegisterAlarm(int32_t alarmId, int64_t milliseconds, std::string message);

    KPAnswers& answers;
    SettingsStore& store;
    std::set<int32_t> alarmIds;
};

} // namespace game::KelvoPlus
