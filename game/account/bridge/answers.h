#pragma once

#include "engine/app/event.h"
#include "game/game.h"

namespace game::KelvoPlus {

/// Takes the payload of one answer. Either listener may be absent.
struct KPEventHandler {
    using OnListener = std::function<void(const std::string& msg)>;

    OnListener success;
    OnListener fail; ///< For a callback name that contains "Fail".
};

/// Where a handler also waits for what the platform says unasked, until the next request of the kind takes its place.
NAMED_ENUM(Slot, onLogin, onLogout, onRequest, onCheckPublisherPolicy, onConflict, onLink, onUnlink, onSwap, onLeave)

/// Brings the platform's messages to those who wait for them.
class KPAnswers {
public:
    /// "id|name|payload". The id is that of a request, or "main" for what the platform says unasked.
    void OnEvent(std::string_view msg);
    /// "id|name|number|count|chunk": one part of a long payload. Parts count from 1 and come in any order.
    void OnEvent2(std::string_view msg);

    using Listeners = Event<const std::string&>;
    Listeners onViewClose, onViewError, onReceiveNotification, onForceClose, onInspection, onCredentialStatus;

protected:
    /// The id under which the handler awaits one answer; empty if it has no listeners.
    std::string Register(KPEventHandler handler, std::optional<Slot> slot);

private:
    struct SplitMessage {
        int count = 0;
        size_t bytes = 0;
        std::map<int, std::string> chunks;
    };

    void Dispatch(const std::string& id, const std::string& name, const std::string& payload);
    void DispatchUnasked(const std::string& name, const std::string& payload);
    /// The whole payload, if this part was the last one missing. Throws a `DataError` for a part that doesn't fit.
    std::optional<std::string> Assemble(const std::string& key, int number, int count, std::string chunk);

    std::map<std::string, KPEventHandler> handlerMap;
    std::map<Slot, KPEventHandler> slots;
    std::map<std::string, SplitMessage> splitMsgsMap;
};

} // namespace game::KelvoPlus
