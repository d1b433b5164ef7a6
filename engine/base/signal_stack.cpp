#include "engine/base/signal_stack.h"

#include <csignal>

namespace engine {
namespace {

constexpr size_t Bytes = 64 << 10;

} // namespace

SignalStack::SignalStack()
{
    stack_t present{};
    sigaltstack(nullptr, &present);
    if (!(present.ss_flags & SS_DISABLE))
        return; // The sanitizers bring one, and free it themselves.
    memory = std::make_unique_for_overwrite<char[]>(Bytes);
    const stack_t own{.ss_sp = memory.get(), .ss_flags = 0, .ss_size = Bytes};
    sigaltstack(&own, nullptr);
}

SignalStack::~SignalStack()
{
    const stack_t none{.ss_sp = nullptr, .ss_flags = SS_DISABLE, .ss_size = 0};
    if (memory)
        sigaltstack(&none, nullptr);
}

} // namespace engine
