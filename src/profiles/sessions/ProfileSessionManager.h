#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/container/Lifecycle.h"
#include "profiles/model/IProfileManager.h"
#include "profiles/sessions/ProfileSession.h"

namespace profiles {

// Holds at most one session for each profile, and knows who is playing.
class IProfileSessionManager : public engine::IDisposable {
public:
    virtual std::vector<ProfileSessionPtr> Sessions() const = 0;
    // Both may answer none. The current session is the one that is playing.
    virtual ProfileSessionPtr TryGet(const IProfile& profile) const = 0;
    ProfileSessionPtr GetCurrent() const;
    bool IsPlaying(const IProfile& profile) const;

    // A second one for the same profile is an InvalidOperationError.
    virtual ProfileSessionPtr Create(const ProfilePtr& profile) = 0;
    ProfileSessionPtr GetOrCreate(const ProfilePtr& profile);
    // Tears every session down first, so that only one child plays.
    virtual engine::Task<PlaySessionPtr> Start(ProfilePtr profile) = 0;
    engine::Task<PlaySessionPtr> Quit(const ProfilePtr& profile);
    // One after the other. A failure leaves the rest as they are.
    virtual engine::Task<> TearDownAll() = 0;
};

// Follows a list of profiles: each that is added gets a session of the host's kind, each that is removed loses it,
// without being quit. Those that were listed before get theirs in Initialize.
class ProfileSessionManager : public IProfileSessionManager, public engine::IInitializable, public engine::Owner {
public:
    explicit ProfileSessionManager(IProfileManager& profileManager);
    ~ProfileSessionManager() override { End(); }

    std::vector<ProfileSessionPtr> Sessions() const override;
    ProfileSessionPtr TryGet(const IProfile& profile) const override;

    void Initialize() override;
    ProfileSessionPtr Create(const ProfilePtr& profile) override;
    engine::Task<PlaySessionPtr> Start(ProfilePtr profile) override;
    engine::Task<> TearDownAll() override;
    // A profile without a session is an InvalidOperationError.
    virtual void Remove(const IProfile& profile);
    void Dispose() override;

protected:
    virtual ProfileSessionPtr CreateProfileContext(const ProfilePtr& profile) = 0;

private:
    IProfileManager& m_ProfileManager;
    std::map<std::string, ProfileSessionPtr> m_Map;
};

}  // namespace profiles
