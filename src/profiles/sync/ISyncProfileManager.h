#pragma once

#include <exception>
#include <functional>
#include <string>
#include <vector>

#include "profiles/model/IProfileManager.h"

namespace profiles {

// The list of profiles that the hosts talk to: one that a profile service and the cloud stand behind.
// Here Remove and Clear also DELETE THE SAVE of each profile that was synchronised in this run.
// A synchronisation that faults fails with a ProfileSynchronizationException, and then the list stays as it was.
class ISyncProfileManager : public IProfileManager {
public:
    // Answers whether that profile's failure is to be passed over. It may remove profiles.
    using ErrorFilter = std::function<bool(const ProfilePtr& profile, const std::exception_ptr& error)>;
    using Change = std::function<void(IProfile& profile)>;
    using ProfileTask = engine::Task<ProfilePtr>;
    using CancellationToken = engine::CancellationToken;

    // For whoever hasn't synchronised first, such as a forced logout. The save is compared when the child returns.
    virtual void RemoveKeepingSave(ProfilePtr profile) = 0;
    virtual void ClearKeepingSaves() = 0;

    // Makes the list that of the service, synchronises everybody, and answers the service's profiles.
    // All run to their end before the first failure is reported.
    virtual engine::Task<std::vector<ProfilePtr>> Synchronize(CancellationToken token, ErrorFilter ignore = {}) = 0;
    // Its synchronisers keep the object that they first got: hand over the listed one, not a screen's copy.
    virtual ProfileTask Synchronize(ProfilePtr profile, CancellationToken token) = 0;

    // First at the service, then in the list.
    virtual ProfileTask SynchronizedCreate(std::string nickname, CancellationToken token) = 0;
    virtual ProfileTask SynchronizedDelete(ProfilePtr profile, CancellationToken token) = 0;

    // First the profile is synchronised, then the list changes.
    virtual ProfileTask SynchronizedAdd(ProfilePtr profile, CancellationToken token) = 0;
    virtual ProfileTask SynchronizedAddAndSelect(ProfilePtr profile, CancellationToken token) = 0;
    virtual ProfileTask SynchronizedRemove(ProfilePtr profile, CancellationToken token) = 0;
    // Reports a change of the nickname or the metadata. If the profile has not been synchronised in this run, THE
    // REMOTE METADATA WINS over that change. That is right for a default that fills a gap, and wrong for a user's edit.
    virtual ProfileTask SynchronizedUpdate(ProfilePtr profile, CancellationToken token) = 0;
    // For a user's edit: brings the profile in step if it isn't, makes the change, and reports it.
    virtual ProfileTask SynchronizedChange(ProfilePtr profile, Change change, CancellationToken token) = 0;
};

}  // namespace profiles
