#pragma once

#include "engine/tasks/TaskState.h"

#include <coroutine>
#include <exception>
#include <memory>
#include <optional>
#include <type_traits>
#include <utility>

namespace engine {

// The result of a coroutine that lives on the frame loop. It starts at the call and runs to its first real wait
// before the caller goes on. A task may be awaited, polled, copied or simply dropped: it runs on regardless, and a
// failure that nobody has looked at is logged.
//
//     Task<int> CountDown(CancellationToken token) {
//         co_await Delay(3, token);
//         co_return 0;
//     }
//
// The coroutine outlives the call, so it takes its parameters by value, is no lambda with captures, and waits with
// the token of the object whose members it uses.
template <class T = void>
class Task {
public:
    class promise_type;

    bool IsDone() const { return m_State->IsDone(); }
    // The value of a finished task; its failure is thrown.
    T Result() const { return m_State->Result(); }

    auto operator co_await() const {
        struct Awaiter {
            std::shared_ptr<TaskState<T>> state;
            Continuation continuation{};

            bool await_ready() const { return state->IsDone(); }
            void await_suspend(std::coroutine_handle<> waiter) { continuation = state->ContinueWith(waiter); }
            T await_resume() const { return state->Result(); }
        };
        return Awaiter{m_State};
    }

private:
    template <class>
    friend class TaskCompletionSource;

    explicit Task(std::shared_ptr<TaskState<T>> state) : m_State(std::move(state)) {}

    std::shared_ptr<TaskState<T>> m_State;
};

template <class T>
class Task<T>::promise_type : public TaskPromise<T> {
public:
    Task get_return_object() {
        this->Track(std::coroutine_handle<promise_type>::from_promise(*this));
        return Task(this->m_State);
    }
};

// A task that ends when somebody says so: the way to await a button or a callback.
// The first outcome counts; those who wait go on inside that call.
template <class T = void>
class TaskCompletionSource {
public:
    Task<T> GetTask() const { return Task<T>(m_State); }

    template <class... Value>
    void SetResult(Value&&... value) const {
        if (m_State->IsDone()) return;
        m_State->SetValue(std::forward<Value>(value)...);
        TaskStateBase::Finish(m_State);
    }

    void SetError(std::exception_ptr error) const {
        if (m_State->IsDone()) return;
        m_State->SetError(std::move(error));
        TaskStateBase::Finish(m_State);
    }

private:
    std::shared_ptr<TaskState<T>> m_State = std::make_shared<TaskState<T>>();
};

inline Task<> CompletedTask() {
    co_return;
}

}  // namespace engine
