#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "profiles/sync/IProfileService.h"

namespace profiles {

// A profile service in memory, for hosts that run offline. Each call first waits, as if for a network.
// Asking it about a profile that it doesn't hold is an ArgumentError.
class ProfileServiceStub : public IProfileService, public engine::Owner {
public:
    static constexpr float kDefaultDelay = 0.25f;

    ProfileServiceStub() = default;
    ProfileServiceStub(std::vector<ProfilePtr> profiles, float delay)
        : m_Profiles(std::move(profiles)), m_Delay(delay) {}
    ~ProfileServiceStub() override { End(); }

    bool IsUnknownProfile(const std::exception_ptr& failure) const override;

    engine::Task<ProfilePtr> Create(std::string nickname, engine::CancellationToken token) override;
    engine::Task<ProfilePtr> Delete(ProfilePtr profile, engine::CancellationToken token) override;
    engine::Task<ProfilePtr> Update(ProfilePtr profile, engine::CancellationToken token) override;
    // The very object that it holds.
    engine::Task<ProfilePtr> Get(std::string id, engine::CancellationToken token) override;
    // Copies, without metadata.
    engine::Task<std::vector<ProfilePtr>> GetProfiles(engine::CancellationToken token) override;

protected:
    // Of nobody whom it holds. A host whose saves may outlive their children needs one that nobody has ever had.
    virtual std::string FreeId() const;

private:
    const ProfilePtr& Held(std::string_view id) const;

    std::vector<ProfilePtr> m_Profiles;
    float m_Delay = kDefaultDelay;
};

}  // namespace profiles
