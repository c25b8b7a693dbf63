#pragma once

#include <memory>
#include <vector>

#include "profiles/sync/ISynchronizer.h"

namespace profiles {

// Decides when its synchroniser should run: after a save, say, or when the app comes back.
class ISynchronizationTrigger {
public:
    virtual ~ISynchronizationTrigger() = default;

    virtual void Attach(ISynchronizer<>& synchronizer) = 0;
    // For good. The synchroniser may be half destroyed by then.
    virtual void Detach() = 0;
};

// Each synchroniser has triggers of its own.
using Triggers = std::vector<std::shared_ptr<ISynchronizationTrigger>>;

// A trigger that sees its synchroniser as an S, such as `ISynchronizer<IProfile>`. It starts to listen in Initialize.
// Its listeners and tasks end when it is detached; Dispose is for whatever else it has registered.
template <class S = ISynchronizer<>>
class SynchronizationTrigger : public ISynchronizationTrigger, public engine::Owner {
public:
    // None unless it is attached. One that is no S is an InvalidCastError.
    S* Synchronizer() const {
        S* const typed = dynamic_cast<S*>(m_Synchronizer);
        if (m_Synchronizer && !typed) throw engine::InvalidCastError("A trigger has the wrong kind of synchroniser");
        return typed;
    }

    void Attach(ISynchronizer<>& synchronizer) final {
        m_Synchronizer = &synchronizer;
        Initialize();
    }

    void Detach() final {
        End();
        m_Synchronizer = nullptr;
        Dispose();
    }

protected:
    virtual void Initialize() = 0;
    virtual void Dispose() {}

private:
    ISynchronizer<>* m_Synchronizer = nullptr;
};

}  // namespace profiles
