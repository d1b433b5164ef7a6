/*
 * Awaiting a task resumes its frame directly, and when that frame finishes it resumes whoever
 * awaited it, so nested calls need no turn of the scheduler. The fiber pointer is passed inwards
 * at each await, which lets the innermost wait find the fiber of the whole routine. A result or an
 * exception rests in the promise until the awaiting side collects it.
 */
#pragma once

#include <coroutine>
#include <exception>
#include <optional>
#include <utility>

namespace engine {

struct Fiber;

namespace detail {

struct PromiseBase {
    Fiber* fiber = nullptr;
    // The outermost task has no caller; with the no-op handle, its end gives control back to
    // whoever resumed it.
    std::coroutine_handle<> caller = std::noop_coroutine();
    std::exception_ptr failure;
    const char* name = "";

    struct ReturnToCaller : std::suspend_always {
        std::coroutine_handle<> caller;
        std::coroutine_handle<> await_suspend(std::coroutine_handle<>) const noexcept { return caller; }
    };

    std::suspend_always initial_suspend() const { return {}; }
    // Stays suspended at the end, as `await_resume` still reads the promise; the frame goes when
    // its `Task` is destroyed.
    ReturnToCaller final_suspend() const noexcept { return {{}, caller}; }
    void unhandled_exception() { failure = std::current_exception(); }
};

template <class T>
struct Result {
    std::optional<T> result;
    void return_value(T value) { result.emplace(std::move(value)); }
    T Take() { return std::move(*result); }
};

template <>
struct Result<void> {
    void return_void() {}
    void Take() {}
};

} // namespace detail

/// A coroutine that gives a `T`. It runs when it is awaited or started, and costs no frame unless it waits.
/// Coroutines take their arguments by value and are never capturing lambdas: both would be gone after the first wait.
template <class T = void>
class [[nodiscard]] Task {
public:
    struct promise_type : detail::PromiseBase, detail::Result<T> {
        Task get_return_object(const char* function = __builtin_FUNCTION())
        {
            name = function;
            return Task(std::coroutine_handle<promise_type>::from_promise(*this));
        }
    };

    Task() = default;
    Task(Task&& other) noexcept : frame(std::exchange(other.frame, {})) {}
    // Taken by value: after the swap the old frame dies with `other`, and moving a task onto
    // itself keeps its frame.
    Task& operator=(Task other) noexcept
    {
        std::swap(frame, other.frame);
        return *this;
    }
    ~Task()
    {
        if (frame)
            frame.destroy();
    }

    const char* Name() const { return frame.promise().name; }

    bool await_ready() const { return false; }

    template <class Promise>
    std::coroutine_handle<> await_suspend(std::coroutine_handle<Promise> caller)
    {
        frame.promise().fiber = caller.promise().fiber;
        frame.promise().caller = caller;
        return frame;
    }

    T await_resume()
    {
        // Must come before `Take`, as a coroutine that threw has left no result to move out.
        if (frame.promise().failure)
            std::rethrow_exception(frame.promise().failure);
        return frame.promise().Take();
    }

private:
    friend class Scheduler;

    explicit Task(std::coroutine_handle<promise_type> frame) : frame(frame) {}

    std::coroutine_handle<promise_type> frame;
};

using Routine = Task<>;

} // namespace engine
