#pragma once

#include "profiles/sync/ProfileSynchronizers.h"

namespace hub {

class Session;

// Makes a child's synchronisers from all factories, as one that is ready for use.
class ProfileCompositeSynchronizerFactory : public profiles::ProfileSynchronizerFactory {
public:
    // The session must outlive it.
    ProfileCompositeSynchronizerFactory(const Session& session, Factories synchronizerFactories,
                                        profiles::FuncFactory<profiles::Triggers> triggerFactory = {})
        : ProfileSynchronizerFactory(std::move(synchronizerFactories), std::move(triggerFactory)), m_Session(session) {}

    profiles::ProfileSynchronizerPtr Create(const profiles::ProfilePtr& profile) override;

private:
    const Session& m_Session;
};

}  // namespace hub
