#pragma once

#include "tests/support/device.h"
#include "tests/support/tampering.h"

/// Answers the real game with any bytes. A crash, a program error or an operation that never ends is a finding.
class HostileServer {
public:
    /// The first line names an operation; false if it names none. The rest is merged into the honest reply if it is
    /// JSON, and else is the reply's MessagePack. After "<chat", each line is a message of the chat service.
    /// Bytes that are neither always end in the same error, so only a thorough try takes them further than the decoder.
    bool TryReply(std::string_view bytes, bool isThorough = true);

private:
    void TryChat(std::string_view bytes);
    void StartOver();

    bool isChatOpen = false;
    TestServices server;
    std::optional<Device> device;
    ReplyChange lie;
    backend::Peer chatPeer;
    std::vector<std::string> lastShown;
    int players = 0;
};
