#include "hub/profiles/SyncProfileManager.h"

#include "engine/core/Guarded.h"
#include "engine/files/Preferences.h"
#include "hub/core/ProfileAutoStateTransferor.h"

namespace hub {

using namespace engine;
using profiles::ProfilePtr;

Task<ProfilePtr> SyncProfileManager::SynchronizedCreate(std::string nickname, CancellationToken token) {
    const ProfilePtr profile = co_await Service().Create(std::move(nickname), token);
    const bool isFirst = Count() == 0;
    const ProfileAutoStateTransferor saves(m_ProfileStateManagerFactory);
    if (isFirst && !HadChild(m_Storage)) saves.CopySaveWithoutHost();
    Add(profile);
    // At once: nobody asks the service for an anonymous family's children again.
    Guarded("saving the list of children", Preferences::Save);
    // If it fails, it comes when the child plays.
    if (isFirst) Guarded("the first child's save", [&] { saves.TryAutoStateTransfer(profile); });
    co_return profile;
}

Task<ProfilePtr> SyncProfileManager::SynchronizedDelete(ProfilePtr profile, CancellationToken token) {
    if (!Contains(*profile)) throw ArgumentError("Profile " + profile->ToString() + " is unknown");
    co_await Service().Delete(profile, token);
    // A child that was never synchronised in this run has nobody else who would do that.
    Guarded("deleting a child's save", [&] { ForgetSave(m_ProfileStateManagerFactory, profile); });
    Remove(profile);
    co_return profile;
}

}  // namespace hub
