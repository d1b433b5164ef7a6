#pragma once

#include "engine/app/event.h"
#include "engine/routine/routine.h"
#include "game/core/dates.h"

#include <set>

namespace game {

struct Notification {
    std::string title;
    std::string body;
};

struct PushMessage {
    std::string from;
    std::optional<Notification> notification;
};

/// Stands in for a phone's push service. Its token comes from the local services: `fail push/token` withholds it.
class PushService final : RoutineOwner {
public:
    /// Whether the device has the service, as every phone does. If so, it registers.
    Task<bool> CheckDependencies();
    /// Once the registration has ended; empty if it has failed.
    Task<std::string> GetToken() { co_return co_await token; }

    std::set<std::string> topics; ///< Those that the device is subscribed to.
    Event<const std::string&> onToken;
    Event<const PushMessage&> onMessage;

private:
    Routine Register();

    Answer<std::string> token;
    RoutineGroup registration{this, Step::RealTime};
};

/// Stands in for the phone's notifications: one that is due comes as a toast.
class LocalNotifications final : RoutineOwner {
public:
    void Schedule(Notification notification, DateTime fireTime, std::string_view channel);
};

} // namespace game
