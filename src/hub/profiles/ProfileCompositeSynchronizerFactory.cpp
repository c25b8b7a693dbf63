#include "hub/profiles/ProfileCompositeSynchronizerFactory.h"

#include "engine/core/Log.h"
#include "hub/core/Session.h"

namespace hub {

profiles::ProfileSynchronizerPtr ProfileCompositeSynchronizerFactory::Create(const profiles::ProfilePtr& profile) {
    engine::Log::Info(fmt::format("Creating Synchronizer for: {} - {} - IsStubUser: {}", profile->Nickname(),
                                  profile->Id(), m_Session.Data.IsStubUser()));
    const profiles::ProfileSynchronizerPtr synchronizer = ProfileSynchronizerFactory::Create(profile);
    synchronizer->Initialize();
    return synchronizer;
}

}  // namespace hub
