#pragma once

// The machinery behind Task. Nothing outside this folder needs it.

#include <coroutine>
#include <exception>
#include <list>
#include <memory>
#include <optional>
#include <utility>
#include <vector>

namespace engine {

// A coroutine's place in a queue. It lives in the waiting coroutine, so a destroyed coroutine is never resumed.
using Continuation = std::shared_ptr<std::coroutine_handle<>>;

// What a task's coroutine and the holders of the task share: the outcome and who waits for it.
// The last one to let go logs a failure that nobody has asked for.
class TaskStateBase {
public:
    TaskStateBase() = default;
    TaskStateBase(const TaskStateBase&) = delete;
    TaskStateBase& operator=(const TaskStateBase&) = delete;
    ~TaskStateBase();

    bool IsDone() const { return m_Done; }

    void SetError(std::exception_ptr error) { m_Error = std::move(error); }
    [[nodiscard]] Continuation ContinueWith(std::coroutine_handle<> waiter);
    // Takes its own share of the state, since a resumed waiter may drop every other one.
    static void Finish(std::shared_ptr<TaskStateBase> state);

protected:
    void ThrowUnlessSucceeded();

private:
    bool m_Done = false;
    bool m_Observed = false;
    std::exception_ptr m_Error;
    std::vector<Continuation::weak_type> m_Waiters;
};

template <class T>
class TaskState : public TaskStateBase {
public:
    void SetValue(T value) { m_Value.emplace(std::move(value)); }
    T Result() {
        ThrowUnlessSucceeded();
        return *m_Value;
    }

private:
    std::optional<T> m_Value;
};

template <>
class TaskState<void> : public TaskStateBase {
public:
    void SetValue() {}
    void Result() { ThrowUnlessSucceeded(); }
};

// Lists the coroutines that have not finished. Each owns itself, so without the list
// those that still wait when the program ends could never be freed.
class LiveCoroutine {
public:
    LiveCoroutine() = default;
    LiveCoroutine(const LiveCoroutine&) = delete;
    LiveCoroutine& operator=(const LiveCoroutine&) = delete;
    ~LiveCoroutine();

    // Youngest first, so that a callee goes before the caller whose variables it may use.
    static void DestroyAll();

protected:
    void Track(std::coroutine_handle<> self);

private:
    std::optional<std::list<std::coroutine_handle<>>::iterator> m_Entry;
};

template <class T>
class TaskPromiseBase : public LiveCoroutine {
public:
    std::suspend_never initial_suspend() const noexcept { return {}; }
    void unhandled_exception() { m_State->SetError(std::current_exception()); }

    auto final_suspend() const noexcept {
        struct Finisher : std::suspend_always {
            std::shared_ptr<TaskStateBase> state;

            void await_suspend(std::coroutine_handle<> self) noexcept {
                std::shared_ptr<TaskStateBase> finished = std::move(state);
                self.destroy();
                TaskStateBase::Finish(std::move(finished));
            }
        };
        return Finisher{{}, m_State};
    }

protected:
    std::shared_ptr<TaskState<T>> m_State = std::make_shared<TaskState<T>>();
};

template <class T>
class TaskPromise : public TaskPromiseBase<T> {
public:
    void return_value(T value) { this->m_State->SetValue(std::move(value)); }
};

template <>
class TaskPromise<void> : public TaskPromiseBase<void> {
public:
    void return_void() const {}
};

}  // namespace engine
