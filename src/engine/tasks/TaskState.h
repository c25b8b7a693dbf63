#pragma once

// The machinery behind Task. Nothing outside this folder needs it.

#include <concepts>
#include <coroutine>
#include <exception>
#include <list>
#include <memory>
#include <optional>
#include <span>
#include <utility>
#include <vector>

#include "engine/tasks/Owner.h"

namespace engine {

// A coroutine's place in a queue. It lives in the waiting coroutine, so a destroyed coroutine is never resumed.
using Continuation = std::shared_ptr<LiveCoroutine*>;

// What a task's coroutine and the holders of the task share: the outcome and who waits for it.
// The last one to let go logs a failure that nobody has asked for.
class TaskStateBase {
public:
    TaskStateBase() = default;
    TaskStateBase(const TaskStateBase&) = delete;
    TaskStateBase& operator=(const TaskStateBase&) = delete;
    ~TaskStateBase();

    bool IsDone() const { return m_Done; }

    // None for a task that has succeeded. Whoever asks takes care of the failure.
    std::exception_ptr Failure();
    void SetError(std::exception_ptr error) { m_Error = std::move(error); }
    // Takes its own share of the state, since a resumed waiter may drop every other one.
    static void Finish(std::shared_ptr<TaskStateBase> state);
    // From now on the coroutine lasts only as long as the answer is kept, and as those who wait for it.
    static Subscription Hold(std::shared_ptr<TaskStateBase> state);

protected:
    void ThrowUnlessSucceeded();
    [[noreturn]] static void ThrowTaken();

private:
    friend class LiveCoroutine;

    bool m_Done = false;
    bool m_Observed = false;
    std::exception_ptr m_Error;
    std::vector<Continuation::weak_type> m_Waiters;
    LiveCoroutine* m_Coroutine = nullptr;
};

// A vector claims that it can be copied, whatever it holds.
template <class T>
inline constexpr bool kCanBeCopied = std::is_copy_constructible_v<T>;
template <class T>
inline constexpr bool kCanBeCopied<std::vector<T>> = kCanBeCopied<T>;

template <class T>
class TaskState : public TaskStateBase {
public:
    void SetValue(T value) { m_Value.emplace(std::move(value)); }
    T Result() {
        ThrowUnlessSucceeded();
        if constexpr (kCanBeCopied<T>) {
            return *m_Value;
        } else {
            if (!m_Value) ThrowTaken();
            return *std::exchange(m_Value, std::nullopt);
        }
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

// A coroutine that has not finished. It owns itself, and is listed with each of its owners and with the process,
// so that it can be freed when one of them ends.
class LiveCoroutine {
public:
    LiveCoroutine() = default;
    LiveCoroutine(const LiveCoroutine&) = delete;
    LiveCoroutine& operator=(const LiveCoroutine&) = delete;
    ~LiveCoroutine();

    // Youngest first, so that a callee goes before the caller whose variables it may use.
    static void DestroyAll();

    bool IsWaiting() const { return m_Waiting; }

    // Waits for the first of the tasks to end, with `place` in their queues. Answers false to go on at once.
    // The coroutine may be gone when this returns.
    bool Suspend(std::span<TaskStateBase* const> awaited, Continuation& place);
    // Destroys the coroutine where it stands; its task ends as cancelled.
    void Drop();

    std::suspend_never initial_suspend() const noexcept { return {}; }
    void unhandled_exception() { m_State->SetError(std::current_exception()); }
    auto final_suspend() noexcept {
        struct Finisher : std::suspend_always {
            LiveCoroutine* coroutine;
            void await_suspend(std::coroutine_handle<>) const noexcept { coroutine->Finish(); }
        };
        return Finisher{{}, this};
    }

protected:
    void Track(std::coroutine_handle<> self, std::shared_ptr<TaskStateBase> state);

    template <class Argument>
    void BindIfOwner(const Argument& argument) {
        if constexpr (std::derived_from<Argument, Owner>) BindTo(argument);
    }

    std::shared_ptr<TaskStateBase> m_State;

private:
    friend class TaskStateBase;

    bool HasLostAnOwner() const;
    bool HasLostItsWaiters() const;
    void BindTo(const Owner& owner);
    void Wake();
    void Finish();

    std::coroutine_handle<> m_Handle;
    std::optional<std::list<LiveCoroutine*>::iterator> m_Entry;
    std::vector<std::shared_ptr<Owner::Life>> m_Owners;
    bool m_Waiting = false;
    bool m_IsHeld = false;
    bool m_WasLetGo = false;
};

template <class T>
class TaskPromise : public LiveCoroutine {
public:
    void return_value(T value) { static_cast<TaskState<T>&>(*m_State).SetValue(std::move(value)); }
};

template <>
class TaskPromise<void> : public LiveCoroutine {
public:
    void return_void() const {}
};

}  // namespace engine
