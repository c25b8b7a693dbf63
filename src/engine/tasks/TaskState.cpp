#include "engine/tasks/TaskState.h"

#include "engine/core/Errors.h"
#include "engine/core/Log.h"

namespace engine {
namespace {

std::list<std::coroutine_handle<>>& LiveCoroutines() {
    static std::list<std::coroutine_handle<>> coroutines;
    return coroutines;
}

}  // namespace

TaskStateBase::~TaskStateBase() {
    if (m_Error && !m_Observed) Log::Exception(m_Error, "a task that nobody awaits");
}

Continuation TaskStateBase::ContinueWith(std::coroutine_handle<> waiter) {
    auto continuation = std::make_shared<std::coroutine_handle<>>(waiter);
    m_Waiters.push_back(continuation);
    return continuation;
}

void TaskStateBase::Finish(std::shared_ptr<TaskStateBase> state) {
    state->m_Done = true;
    for (const auto& waiter : std::exchange(state->m_Waiters, {})) {
        if (const auto continuation = waiter.lock()) continuation->resume();
    }
}

void TaskStateBase::ThrowUnlessSucceeded() {
    if (!m_Done) throw InvalidOperationError("The task has not finished");
    m_Observed = true;
    if (m_Error) std::rethrow_exception(m_Error);
}

LiveCoroutine::~LiveCoroutine() {
    if (m_Entry) LiveCoroutines().erase(*m_Entry);
}

void LiveCoroutine::DestroyAll() {
    while (!LiveCoroutines().empty()) LiveCoroutines().back().destroy();
}

void LiveCoroutine::Track(std::coroutine_handle<> self) {
    m_Entry = LiveCoroutines().insert(LiveCoroutines().end(), self);
}

}  // namespace engine
