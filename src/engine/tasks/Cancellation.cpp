/*
 * Lets sources cancel the tokens they hand out through one shared state, a flag with a callback
 * list. The list holds callbacks weakly and the registration returned by OnCancelled owns them, so
 * dropping it withdraws the callback. Explicit calls, destruction, a cancelled parent and a timer
 * all end in the state's Cancel.
 */
#include "engine/tasks/Cancellation.h"

#include "engine/core/Errors.h"
#include "engine/tasks/Waits.h"

#include <utility>
#include <vector>

namespace engine {

struct CancellationState {
    bool cancelled = false;
    std::vector<std::weak_ptr<std::function<void()>>> callbacks;

    void Cancel() {
        // Set before the callbacks run, so one that registers another meanwhile has it run at
        // once. A second Cancel finds the list empty.
        cancelled = true;
        // A callback may destroy the source, and this state with it, so nothing of it is touched from here on.
        for (const auto& entry : std::exchange(callbacks, {})) {
            // The lock keeps a callback alive while it runs, even if it drops its own
            // registration.
            if (const auto callback = entry.lock()) (*callback)();
        }
    }
};

namespace {

Task<> CancelAtTheEndOf(Task<> wait, std::shared_ptr<CancellationState> state) {
    co_await wait;
    state->Cancel();
}

}  // namespace

bool CancellationToken::IsCancelled() const {
    return m_State && m_State->cancelled;
}

void CancellationToken::ThrowIfCancelled() const {
    if (IsCancelled()) throw OperationCancelled();
}

CancellationRegistration CancellationToken::OnCancelled(std::function<void()> callback) const {
    CancellationRegistration registration;
    if (IsCancelled()) {
        callback();
    } else if (m_State) {
        // Only before the list grows: thousands of tasks may wait with one token.
        if (m_State->callbacks.size() == m_State->callbacks.capacity()) {
            // With 8 entries in a capacity of 8 and all alive, room is made for 16; if only 3
            // survive, the next sweep waits for 5 more.
            std::erase_if(m_State->callbacks, [](const auto& entry) { return entry.expired(); });
            m_State->callbacks.reserve(2 * m_State->callbacks.size());
        }
        registration.m_Callback = std::make_shared<std::function<void()>>(std::move(callback));
        m_State->callbacks.push_back(registration.m_Callback);
    }
    return registration;
}

CancellationSource::CancellationSource() : m_State(std::make_shared<CancellationState>()) {}

CancellationSource::CancellationSource(const CancellationToken& parent) : CancellationSource() {
    // Captures the state and not the source, which may be moved.
    m_ParentLink = parent.OnCancelled([state = m_State] { state->Cancel(); });
}

CancellationSource& CancellationSource::operator=(CancellationSource&& other) noexcept {
    // Cancels the old state on return, when the new members are already in place.
    const CancellationSource replaced = std::move(*this);
    m_State = std::move(other.m_State);
    m_ParentLink = std::move(other.m_ParentLink);
    return *this;
}

CancellationSource::~CancellationSource() {
    Cancel();
}

CancellationToken CancellationSource::Token() const {
    CancellationToken token;
    token.m_State = m_State;
    return token;
}

void CancellationSource::Cancel() {
    if (m_State) m_State->Cancel();
}

void CancellationSource::CancelAfter(float seconds) {
    // The delay carries this source's own token, so an earlier Cancel ends the timer too.
    if (m_State) CancelAtTheEndOf(Delay(seconds, Token()), m_State);
}

}  // namespace engine
