#pragma once

#include "backend/request.h"
#include "engine/app/platform.h"
#include "game/core/allowance.h"
#include "game/data/wire/push_message.h"

namespace backend {

/// Brings push messages to the phones that listen to their topic.
class PushRelay {
public:
    explicit PushRelay(std::function<UtcTime()> clock) : clock(std::move(clock)) {}

    /// None if the request names no topic, or if too many phones listen already: none of them has to sign in.
    std::unique_ptr<SocketSession> Open(const Request& request, Peer peer);
    void Send(const PushMessage& message);
    /// Only to the topic for tests, short, and one a second, as it asks nobody who he is.
    Response SendTest(const Request& request);

private:
    class Phone;

    std::function<UtcTime()> clock;
    std::vector<Phone*> phones;
    game::Allowance tests{1, 1};
};

} // namespace backend
