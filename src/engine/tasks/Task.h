#pragma once

#include "engine/core/Errors.h"
#include "engine/tasks/TaskState.h"

#include <coroutine>
#include <exception>
#include <functional>
#include <initializer_list>
#include <memory>
#include <ranges>
#include <type_traits>
#include <utility>

namespace engine {

// A task of any kind, for those who only ask whether and how it has ended.
class AnyTask {
public:
    bool IsDone() const { return m_State->IsDone(); }
    // Of a finished task; none when it has succeeded.
    std::exception_ptr Failure() const { return m_State->Failure(); }

protected:
    friend class FirstToEnd;

    explicit AnyTask(std::shared_ptr<TaskStateBase> state) : m_State(std::move(state)) {}

    std::shared_ptr<TaskStateBase> m_State;
    std::shared_ptr<Subscription> m_Hold;
};

// The result of a coroutine that lives on the frame loop. It starts at the call and runs to its first real wait
// before the caller goes on. A task may be awaited, polled, copied or simply dropped: it runs on regardless, and a
// failure that nobody has looked at is logged. It ends early with any Owner among its arguments, `this` included:
//
//     Task<> Greeting::Show(std::string name) {
//         co_await Delay(0.3f);  // If the scene goes now, the next line never runs.
//         m_Label->SetText(name);
//     }
//
// The coroutine outlives the call, so any other reference or view as a parameter doesn't compile, nor does a lambda
// or a member of a class that is no owner. A pointer parameter is your word that its target outlives the task.
template <class T = void>
class Task : public AnyTask {
public:
    class Promise;

    // The value of a finished task; its failure is thrown. A value that can't be copied is given out once.
    T Result() const { return static_cast<TaskState<T>&>(*m_State).Result(); }

    // Makes a mere wait of the task: it is dropped when nobody holds or awaits it any more. Call it on a new task.
    Task WhileWanted() && {
        if (!m_Hold) m_Hold = std::make_shared<Subscription>(TaskStateBase::Hold(m_State));
        return std::move(*this);
    }

    auto operator co_await() const { return Awaiter{*this}; }

private:
    template <class>
    friend class TaskCompletionSource;

    struct Awaiter {
        Task task;
        Continuation place{};

        // Even a finished task must not let a coroutine go on whose owner has ended.
        bool await_ready() const { return false; }
        template <class Waiter>
        bool await_suspend(std::coroutine_handle<Waiter> waiter) {
            TaskStateBase* const awaited = task.m_State.get();
            return waiter.promise().Suspend({&awaited, 1}, place);
        }
        T await_resume() const { return task.Result(); }
    };

    explicit Task(std::shared_ptr<TaskStateBase> state) : AnyTask(std::move(state)) {}
};

template <class T>
class Task<T>::Promise : public TaskPromise<T> {
public:
    template <class... Arguments>
    explicit Promise(const Arguments&... arguments) {
        (this->BindIfOwner(arguments), ...);
    }

    Task get_return_object() {
        this->Track(std::coroutine_handle<Promise>::from_promise(*this), std::make_shared<TaskState<T>>());
        return Task(this->m_State);
    }
};

// A task that ends when somebody says so: the way to await a button or a callback.
// The first outcome counts; those who wait go on inside that call. Copies stand for the same task.
template <class T = void>
class TaskCompletionSource {
public:
    Task<T> GetTask() const { return Task<T>(m_State); }
    bool IsDone() const { return m_State->IsDone(); }

    template <class... Value>
    void SetResult(Value&&... value) const {
        if (IsDone()) return;
        m_State->SetValue(std::forward<Value>(value)...);
        TaskStateBase::Finish(m_State);
    }

    void SetError(std::exception_ptr error) const {
        if (IsDone()) return;
        m_State->SetError(std::move(error));
        TaskStateBase::Finish(m_State);
    }

    void SetCancelled() const { SetError(std::make_exception_ptr(OperationCancelled())); }

private:
    std::shared_ptr<TaskState<T>> m_State = std::make_shared<TaskState<T>>();
};

template <class T>
inline constexpr bool kPointsElsewhere = std::ranges::enable_borrowed_range<T>;
template <class T>
inline constexpr bool kPointsElsewhere<std::reference_wrapper<T>> = true;
template <class T>
inline constexpr bool kPointsElsewhere<std::initializer_list<T>> = true;

// What is still there after a wait: a value, or an owner, without which the task would not have gone on.
template <class Parameter>
concept SurvivesAWait = (std::is_lvalue_reference_v<Parameter> &&
                         std::derived_from<std::remove_cvref_t<Parameter>, Owner>) ||
                        (!std::is_reference_v<Parameter> && !kPointsElsewhere<std::remove_cv_t<Parameter>>);

}  // namespace engine

template <class T, class... Parameters>
struct std::coroutine_traits<engine::Task<T>, Parameters...> {
    static_assert((engine::SurvivesAWait<Parameters> && ...),
                  "A task outlives its call: it takes values, is no lambda, and is a member only of an engine::Owner");
    using promise_type = typename engine::Task<T>::Promise;
};

namespace engine {

// Tasks that have ended already, for a function that has nothing to wait for.
inline Task<> CompletedTask() {
    co_return;
}

template <class T>
Task<T> CompletedTask(T value) {
    co_return std::move(value);
}

template <class T = void, class Failure>
Task<T> FailedTask(Failure failure) {
    const TaskCompletionSource<T> source;
    source.SetError(AsExceptionPtr(std::move(failure)));
    return source.GetTask();
}

}  // namespace engine
