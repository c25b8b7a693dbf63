/*
 * Steps coroutines by hand, each with at most one inner routine that must end before it goes on
 * itself. Pauses in seconds are inner routines too, and RunRoutine drives the outermost one once a
 * frame.
 */
#include "engine/tasks/Routine.h"

#include <utility>

#include "engine/core/Time.h"
#include "engine/tasks/Waits.h"

namespace engine {
namespace {

Routine IdleUntil(float time) {
    while (Time::Now() < time) co_yield NextStep{};
}

}  // namespace

Routine::Routine(Routine&& other) noexcept : m_Handle(std::exchange(other.m_Handle, {})) {}

Routine& Routine::operator=(Routine&& other) noexcept {
    const Routine replaced = std::move(*this);
    m_Handle = std::exchange(other.m_Handle, {});
    return *this;
}

Routine::~Routine() {
    if (m_Handle) m_Handle.destroy();
}

bool Routine::Step() {
    if (IsDone()) return false;
    try {
        Routine& inner = m_Handle.promise().m_Inner;
        // When the inner routine ends, the outer one goes on within the same step.
        if (!inner.Step()) m_Handle.resume();
    } catch (...) {
        *this = {};
        throw;
    }
    return !IsDone();
}

bool Routine::StepWithoutWaiting() {
    // Dropping the inner routine leaves an ended one, so Step resumes the outer at once.
    if (!IsDone()) m_Handle.promise().m_Inner = {};
    return Step();
}

Routine Routine::promise_type::get_return_object() {
    Routine routine;
    routine.m_Handle = std::coroutine_handle<promise_type>::from_promise(*this);
    return routine;
}

std::suspend_always Routine::promise_type::yield_value(WaitForSeconds wait) {
    // Yielded at 10 with 0.5 seconds, it goes on in the first step at 10.5 or later.
    m_Inner = IdleUntil(Time::Now() + wait.seconds);
    return {};
}

std::suspend_always Routine::promise_type::yield_value(Routine inner) {
    m_Inner = std::move(inner);
    // The inner routine starts in the step that yields it.
    m_Inner.Step();
    return {};
}

Task<> RunRoutine(const Owner&, Routine routine, CancellationToken token) {
    token.ThrowIfCancelled();
    while (routine.Step()) co_await NextFrame(token);
}

}  // namespace engine
