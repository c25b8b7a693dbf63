#pragma once

#include <memory>
#include <source_location>
#include <string>

#include "engine/container/Lifecycle.h"
#include "engine/tasks/Stream.h"
#include "profiles/model/Profile.h"
#include "profiles/sync/Commit.h"
#include "profiles/sync/Factory.h"

namespace profiles {

// The refusal to replace the save of a child who is playing. It goes away when the play session is paused.
class ProfileStateSynchronizationException : public engine::Error {
public:
    ProfileStateSynchronizationException(ProfilePtr profile, const std::string& message,
                                         std::source_location origin = std::source_location::current())
        : Error(message, origin), m_Profile(std::move(profile)) {}

    const ProfilePtr& Profile() const { return m_Profile; }

private:
    ProfilePtr m_Profile;
};

// One child's save as a commit. This is all that the hosts know of the game's data.
// Dispose only ends its listening.
class IProfileStateManager : public engine::IDisposable {
public:
    // None when there is no local state.
    virtual CommitPtr GetState() = 0;
    // Each new state that the game saves; not those that were set from outside.
    virtual engine::Stream<CommitPtr> Commits() = 0;

    // Replaces the save, or fails and leaves it as it is. None DELETES it.
    virtual void SetState(CommitPtr commit) = 0;
};

using ProfileStateManagerPtr = std::shared_ptr<IProfileStateManager>;
using IProfileStateManagerFactory = IFactory<ProfileStateManagerPtr, ProfilePtr>;

}  // namespace profiles
