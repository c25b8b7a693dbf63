#pragma once

#include "accounts/profiles/SynchronizationStatusView.h"
#include "engine/container/Lifecycle.h"
#include "profiles/sync/ISynchronizer.h"

namespace accounts {

// Shows each change of a synchroniser's state in a view, which keeps what it shows until the first. For a view that
// shows one child; our lists see to their rows themselves.
class SynchronizationStatusViewController : public engine::Owner,
                                            public engine::IInitializable,
                                            public engine::IDisposable {
public:
    SynchronizationStatusViewController(profiles::ISynchronizer<>& synchronizer, ISynchronizationStatusView& statusView)
        : m_Synchronizer(synchronizer), m_StatusView(statusView) {}
    ~SynchronizationStatusViewController() override { End(); }

    void Initialize() override {
        m_Synchronizer.StateStream().Add(
            *this, [this](profiles::SynchronizationState state) { m_StatusView.SetState(state); });
    }
    void Dispose() override { End(); }

private:
    profiles::ISynchronizer<>& m_Synchronizer;
    ISynchronizationStatusView& m_StatusView;
};

}  // namespace accounts
