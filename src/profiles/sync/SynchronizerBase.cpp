/*
 * Keeps one synchronisation request current and turns its outcome into a state or a recorded
 * fault. Each call to Synchronize puts its own request into m_Request, cancels the one before it,
 * and awaits the derived class's work under its own token. Initialize attaches the triggers and
 * Halt, which Stop, Dispose and the destructor share, takes them off again. Once Stop or Dispose
 * has run, new requests are refused.
 */
#include "profiles/sync/SynchronizerBase.h"

#include <fmt/core.h>

#include "engine/core/Strings.h"

namespace profiles {
namespace {

using namespace engine;
using enum SynchronizationState;

constexpr std::string_view kSynchronize = "Synchronize";

}  // namespace

// The derived part is already destroyed here, so OnStopped and ForgetLocal are not called.
SynchronizerBase<>::~SynchronizerBase() {
    Halt();
    End();
}

Stream<SynchronizationState> SynchronizerBase<>::StateStream() const {
    return StateChanges([this] { return m_State; }, Token());
}

void SynchronizerBase<>::Initialize() {
    for (const auto& trigger : m_Triggers) trigger->Attach(*this);
    DebugMessage("Initialize", "Synchronizer Initialized.");
}

Task<SynchronizationState> SynchronizerBase<>::Synchronize(SynchronizationState fromState, CancellationToken token) {
    ThrowIfStopped();
    token.ThrowIfCancelled();
    const auto request = std::make_shared<CancellationSource>(token);
    const int id = TakeRequestId();
    // The new request is stored before the old one is cancelled. Say 0 runs and 1 arrives: if the
    // caller of 0 asks again from inside Cancel, request 2 finds 1 here and cancels it, and the
    // check below then ends 1.
    if (const auto previous = std::exchange(m_Request, request).lock()) {
        DebugMessage(kSynchronize, "Cancelling previous synchronize request", id + 1);
        previous->Cancel();
        // Its caller has gone on inside that call, and may have asked again, or stopped and dropped this object.
        request->Token().ThrowIfCancelled();
    }

    const auto say = [&](std::string_view message) { DebugMessage(kSynchronize, message, id); };
    say(fmt::format("Start Synchronization From State: {}", profiles::ToString(fromState)));
    if (fromState == Faulted && m_Fault) ++m_Fault->RecoverAttempts;
    try {
        m_State = co_await SynchronizeState(fromState, id, request->Token());
        if (m_State == Synchronized) m_Fault = {};
        say(fmt::format("Completed with state: {}", profiles::ToString(m_State)));
    } catch (SynchronizationException& error) {
        // RecordFault replaces m_Fault, which holds the count, so the count is put on the error
        // before the new fault is made from it.
        if (fromState == Faulted && m_Fault) error.RecoverAttempts = m_Fault->RecoverAttempts;
        RecordFault(SynchronizationFault(std::current_exception()));
        say(fmt::format("Faulted From State: {}, Type: {}, Inner: {}", profiles::ToString(error.State()),
                        Split(TypeName(typeid(error)), ':').back(), MessageOf(error.Inner())));
    } catch (const OperationCancelled&) {
        say("Cancelled");
        throw;
    } catch (const std::exception& error) {
        say(fmt::format("Unexpected exception: {}", error.what()));
        throw;
    }
    // A SynchronizationException therefore reaches the caller as the value Faulted, not as an
    // exception.
    co_return m_State;
}

// In both, End comes last: it lets those who wait go on, and they may drop this object.
void SynchronizerBase<>::Stop() {
    if (HasEnded()) return;
    Halt();
    OnStopped();
    End();
}

void SynchronizerBase<>::Dispose(Removal) {
    // After a Stop this does nothing, so the local copy then stays.
    if (HasEnded()) return;
    Halt();
    Guarded("forgetting a local copy", [this] { ForgetLocal(); });
    OnStopped();
    End();
}

void SynchronizerBase<>::ThrowIfStopped() const {
    if (HasEnded()) throw InvalidOperationError("Synchronizing after dispose");
}

void SynchronizerBase<>::RecordFault(SynchronizationFault fault) {
    m_Fault = std::move(fault);
    m_State = Faulted;
}

void SynchronizerBase<>::DebugMessage(std::string_view method, std::string_view message,
                                      std::optional<int> requestId) const {
    if (m_DebugSettings.enabled) profiles::DebugMessage(*this, method, message, m_DebugSettings.color, requestId);
}

void SynchronizerBase<>::Halt() {
    Silence();
    // The locked pointer keeps the source alive during Cancel, even if the request ends inside
    // that call and lets go of it.
    if (const auto request = m_Request.lock()) request->Cancel();
    for (const auto& trigger : std::exchange(m_Triggers, {})) trigger->Detach();
}

}  // namespace profiles
