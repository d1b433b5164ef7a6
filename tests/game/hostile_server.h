#pragma once

#include "tests/support/device.h"
#include "tests/support/tampering.h"

/// Answers the real game with any bytes. A crash, a program error or an operation that never ends is a finding.
class HostileServer {
public:
    /// The first line names an operation; false if it names none. The rest is merged into the honest reply if it is
    /// JSON, and else is the reply's MessagePack.
    bool TryReply(std::string_view bytes);

private:
    void StartOver();

    TestServices server;
    std::optional<Device> device;
    ReplyChange lie;
    int players = 0;
};
