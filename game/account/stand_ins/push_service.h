#pragma once

#include "engine/app/event.h"
#include "engine/net/web_socket.h"
#include "engine/routine/routine.h"
#include "game/core/dates.h"
#include "game/data/wire/push_message.h"

namespace game {

/// Stands in for a phone's push service. Its token comes from the local services: `fail push/token` withholds it.
class PushService final : RoutineOwner {
public:
    /// Whether the device has the service, as every phone does. If so, it registers.
    Task<bool> CheckDependencies();
    /// Once the registration has ended; empty if it has failed.
    Task<std::string> GetToken() { co_return co_await token; }

    /// From here on `onMessage` also brings what is sent to this topic.
    void Subscribe(const std::string& topic);

    Event<const std::string&> onToken;
    Event<const PushMessage&> onMessage;

private:
    Routine Register();
    void Hear(std::string_view bytes);

    Answer<std::string> token;
    RoutineGroup registration{this, Step::RealTime};
    std::map<std::string, std::unique_ptr<WebSocket>> subscriptions; ///< By topic.
};

/// Stands in for the phone's notifications: one that is due comes as a toast.
class LocalNotifications final : RoutineOwner {
public:
    void Schedule(Notification notification, DateTime fireTime, std::string_view channel);
};

} // namespace game
