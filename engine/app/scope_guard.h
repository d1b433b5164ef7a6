#pragma once

#include "engine/base/log.h"

#include <utility>

namespace engine {

/// Runs its action when the scope is left, also when that is because the routine it stands in was stopped.
template <class Action>
class [[nodiscard]] ScopeGuard {
public:
    explicit ScopeGuard(Action action) : action(std::move(action)) {}
    ScopeGuard(const ScopeGuard&) = delete;
    ~ScopeGuard()
    {
        LogFailureOf(action, [] { return "cleaning up"; });
    }

private:
    Action action;
};

} // namespace engine
