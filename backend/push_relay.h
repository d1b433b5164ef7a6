#pragma once

#include "backend/request.h"
#include "game/data/wire/push_message.h"

namespace backend {

/// Brings push messages to the phones that listen to their topic.
class PushRelay {
public:
    /// None if the request names no topic, or if too many phones listen already: none of them has to sign in.
    std::unique_ptr<SocketSession> Open(const Request& request, Peer peer);
    void Send(const PushMessage& message);
    /// Only to the topic for tests, as it asks nobody who he is.
    Response SendTest(const Request& request);

private:
    class Phone;

    std::vector<Phone*> phones;
};

} // namespace backend
