#pragma once

#include "engine/net/network.h"
#include "engine/routine/task.h"

namespace engine {

enum class RetryOn {
    AnyFailure,
    Refusal,  ///< For a request that must not take effect twice.
    BreakOff, ///< For a caller with something better to do while nobody answers.
};

/// All times are real time.
struct FetchOptions {
    double timeoutSeconds = 30; ///< For each attempt.
    /// For long downloads: the time-out counts from the last bytes that came, and the reply has then broken off.
    bool progressIsPatience = false;
    int retries = 0; ///< Further attempts when no reply came. A reply with an error status is final.
    double retrySpacingSeconds = 2;
    RetryOn retryOn = RetryOn::AnyFailure;
    std::function<void(size_t receivedBytes)> onProgress;
};

/// Always answers, on the game's thread and never in the same frame. Stopping the routine gives the request up.
Task<HttpReply> Fetch(HttpRequest request, FetchOptions options = {});

HttpRequest FormPost(std::string address, const Pairs& form, Pairs headers = {});

} // namespace engine
