#include "engine/tasks/TaskState.h"

#include <algorithm>

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/core/ScopeExit.h"

namespace engine {
namespace {

std::list<LiveCoroutine*>& LiveCoroutines() {
    // Never destroyed: an owner that is a static may end after it.
    static auto* const coroutines = new std::list<LiveCoroutine*>;
    return *coroutines;
}

// Whoever would still have heard of a failure goes, too.
bool isEnding = false;

}  // namespace

TaskStateBase::~TaskStateBase() {
    if (m_Error && !m_Observed && !isEnding) Log::Exception(m_Error, "a task that nobody awaits");
}

std::exception_ptr TaskStateBase::Failure() {
    if (!m_Done) throw InvalidOperationError("The task has not finished");
    m_Observed = true;
    return m_Error;
}

void TaskStateBase::Finish(std::shared_ptr<TaskStateBase> state) {
    state->m_Done = true;
    for (const auto& waiter : std::exchange(state->m_Waiters, {})) {
        // No share of the place is held meanwhile: it must go with the wait, or another task would wake it again.
        LiveCoroutine* const coroutine = waiter.expired() ? nullptr : *waiter.lock();
        if (coroutine) coroutine->Wake();
    }
}

Subscription TaskStateBase::Hold(std::shared_ptr<TaskStateBase> state) {
    if (!state->m_Coroutine) return {};
    state->m_Coroutine->m_IsHeld = true;
    return Subscription([state = std::move(state)] {
        LiveCoroutine* const coroutine = state->m_Coroutine;
        if (!coroutine) return;
        coroutine->m_WasLetGo = true;
        if (coroutine->IsWaiting()) coroutine->Drop();
    });
}

void TaskStateBase::ThrowUnlessSucceeded() {
    if (const std::exception_ptr failure = Failure()) std::rethrow_exception(failure);
}

void TaskStateBase::ThrowTaken() {
    throw InvalidOperationError("The task's value cannot be copied, and has been taken");
}

LiveCoroutine::~LiveCoroutine() {
    if (m_Entry) LiveCoroutines().erase(*m_Entry);
    if (m_State) m_State->m_Coroutine = nullptr;
    for (const auto& owner : m_Owners) std::erase(owner->tasks, this);
}

void LiveCoroutine::DestroyAll() {
    isEnding = true;
    const ScopeExit done([] { isEnding = false; });
    // The locals of one may cancel what another waits for, and that must not set it going again.
    for (LiveCoroutine* coroutine : LiveCoroutines()) coroutine->m_Waiting = false;
    while (!LiveCoroutines().empty()) {
        LiveCoroutines().back()->m_Waiting = false;
        LiveCoroutines().back()->m_Handle.destroy();
    }
}

bool LiveCoroutine::Suspend(std::span<TaskStateBase* const> awaited, Continuation& place) {
    if (m_WasLetGo || HasLostAnOwner()) {
        Drop();
        return true;
    }
    if (std::ranges::any_of(awaited, &TaskStateBase::IsDone)) return false;
    place = std::make_shared<LiveCoroutine*>(this);
    for (TaskStateBase* task : awaited) {
        // Before the queue grows: a task that lasts may be waited for, and given up on, any number of times.
        if (task->m_Waiters.size() == task->m_Waiters.capacity()) {
            std::erase_if(task->m_Waiters, [](const auto& waiter) { return waiter.expired(); });
        }
        task->m_Waiters.push_back(place);
    }
    m_Waiting = true;
    return true;
}

void LiveCoroutine::Drop() {
    m_Waiting = false;
    m_State->SetError(std::make_exception_ptr(OperationCancelled()));
    Finish();
}

void LiveCoroutine::Track(std::coroutine_handle<> self, std::shared_ptr<TaskStateBase> state) {
    m_Handle = self;
    m_State = std::move(state);
    m_State->m_Coroutine = this;
    m_Entry = LiveCoroutines().insert(LiveCoroutines().end(), this);
}

bool LiveCoroutine::HasLostAnOwner() const {
    return std::ranges::any_of(m_Owners, [](const auto& owner) { return owner->over; });
}

// True between the moment a component is destroyed and the end of that frame, when its tasks still hold their waits.
bool LiveCoroutine::HasLostItsWaiters() const {
    if (!m_IsHeld) return false;
    bool lostOne = false;
    for (const auto& waiter : m_State->m_Waiters) {
        const Continuation place = waiter.lock();
        if (!place) continue;
        if (!(*place)->HasLostAnOwner() && !(*place)->HasLostItsWaiters()) return false;
        lostOne = true;
    }
    return lostOne;
}

void LiveCoroutine::BindTo(const Owner& owner) {
    m_Owners.push_back(owner.m_Life);
    owner.m_Life->tasks.push_back(this);
}

void LiveCoroutine::Wake() {
    // One that has lost an owner is left for that owner's End, which goes from the youngest to the oldest.
    if (!m_Waiting || HasLostAnOwner()) return;
    if (HasLostItsWaiters()) return Drop();
    m_Waiting = false;
    m_Handle.resume();
}

void LiveCoroutine::Finish() {
    std::shared_ptr<TaskStateBase> state = m_State;
    m_Handle.destroy();
    TaskStateBase::Finish(std::move(state));
}

}  // namespace engine
