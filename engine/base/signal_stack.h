#pragma once

#include <memory>

namespace engine {

/// While it lives, signal handlers of its thread have a stack of their own. So they also run when the thread's has
/// overflown.
class SignalStack {
public:
    SignalStack();
    SignalStack(const SignalStack&) = delete;
    ~SignalStack();

private:
    std::unique_ptr<char[]> memory;
};

} // namespace engine
