#include "profiles/sync/CompositeSynchronizer.h"

#include <fmt/core.h>

#include <algorithm>

namespace profiles {
namespace {

using namespace engine;

constexpr std::string_view kMethod = "CompositeSynchronizer";

}  // namespace

bool CompositeSynchronizer<>::IsSynchronizing() const {
    return std::ranges::any_of(m_Synchronizers, &ISynchronizer<>::IsSynchronizing);
}

SynchronizationState CompositeSynchronizer<>::State() const {
    SynchronizationState lowest = SynchronizationState::Synchronized;
    for (const auto& child : m_Synchronizers) lowest = std::min(lowest, child->State());
    return lowest;
}

SynchronizationFault CompositeSynchronizer<>::Fault() const {
    for (const auto& child : m_Synchronizers) {
        if (child->Fault()) return child->Fault();
    }
    return {};
}

bool CompositeSynchronizer<>::HasChangedSinceInStep() {
    return std::ranges::any_of(m_Synchronizers, &ISynchronizer<>::HasChangedSinceInStep);
}

Stream<SynchronizationState> CompositeSynchronizer<>::StateStream() const {
    return StateChanges([this] { return State(); }, Token());
}

void CompositeSynchronizer<>::Initialize() {
    for (const auto& child : m_Synchronizers) child->Initialize();
    for (const auto& trigger : m_Triggers) trigger->Attach(*this);
}

Task<SynchronizationState> CompositeSynchronizer<>::Synchronize(SynchronizationState fromState,
                                                                CancellationToken token) {
    if (HasEnded()) throw InvalidOperationError("Synchronizing after dispose");
    DebugMessage(*this, kMethod,
                 fmt::format("Start Synchronization (With: {} child-synchronizers) From State: {}",
                             m_Synchronizers.size(), profiles::ToString(fromState)));
    std::vector<AnyTask> requests;
    // Over a copy: whoever had the request before goes on inside these calls.
    for (const auto& child : Children(m_Synchronizers)) requests.push_back(child->Synchronize(token));
    co_await WhenAll(std::move(requests));
    DebugMessage(*this, kMethod, fmt::format("Completed with state: {}", profiles::ToString(State())));
    co_return State();
}

void CompositeSynchronizer<>::Stop() {
    EndWith(&ISynchronizer<>::Stop);
}

void CompositeSynchronizer<>::Dispose(Removal permit) {
    EndWith([permit](ISynchronizer<>& child) { child.Dispose(permit); });
}

void CompositeSynchronizer<>::EndWith(const std::function<void(ISynchronizer<>&)>& endChild) {
    if (HasEnded()) return;
    Silence();
    for (const auto& child : m_Synchronizers) endChild(*child);
    for (const auto& trigger : std::exchange(m_Triggers, {})) trigger->Detach();
    End();
}

}  // namespace profiles
