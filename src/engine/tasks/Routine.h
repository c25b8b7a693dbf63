#pragma once

#include "engine/tasks/Cancellation.h"
#include "engine/tasks/Task.h"

#include <coroutine>
#include <exception>
#include <memory>

namespace engine {

// What a routine yields to pause until its next step.
struct NextStep {};

// What a routine yields to let steps pass until that much frame time has gone by.
struct WaitForSeconds {
    float seconds = 0;
};

// A coroutine that does a little in each step, such as an animation: `co_yield NextStep{};`. It may also yield a
// WaitForSeconds, or another routine, which then runs to its end first. Unlike a task it does nothing until it is
// stepped, by its owner or by RunRoutine, and it stops where it is when it is dropped.
class [[nodiscard]] Routine {
public:
    class promise_type;

    // A routine that has already ended.
    Routine() = default;
    Routine(Routine&& other) noexcept;
    Routine& operator=(Routine&& other) noexcept;
    ~Routine();

    bool IsDone() const { return !m_Handle || m_Handle.done(); }

    // Runs to the next yield and answers whether there is more to do. A failure ends the routine and is thrown.
    bool Step();
    // The same, but cuts short whatever it was waiting for.
    bool StepWithoutWaiting();

private:
    std::coroutine_handle<promise_type> m_Handle;
};

class Routine::promise_type {
public:
    Routine get_return_object();
    std::suspend_always initial_suspend() const noexcept { return {}; }
    std::suspend_always final_suspend() const noexcept { return {}; }
    void return_void() const {}
    void unhandled_exception() const { throw; }

    std::suspend_always yield_value(NextStep) const { return {}; }
    std::suspend_always yield_value(WaitForSeconds wait);
    std::suspend_always yield_value(Routine inner);

private:
    friend class Routine;
    Routine m_Inner;
};

// Steps the routine now and then once a frame, until it or the owner ends, or the token is cancelled.
Task<> RunRoutine(const Owner& owner, Routine routine, CancellationToken token = {});

}  // namespace engine
