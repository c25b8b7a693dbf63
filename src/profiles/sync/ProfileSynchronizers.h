#pragma once

#include <memory>
#include <source_location>
#include <string>
#include <string_view>
#include <vector>

#include "profiles/model/Profile.h"
#include "profiles/sync/SynchronizerBase.h"
#include "profiles/sync/SynchronizerManager.h"

namespace profiles {

using ProfileSynchronizerPtr = std::shared_ptr<ISynchronizer<IProfile>>;
using IProfileSynchronizerFactory = IFactory<ProfileSynchronizerPtr, ProfilePtr>;

// Says whose synchronisation has failed. The reason lies deeper: ask for it with `FindError`.
class ProfileSynchronizationException : public SynchronizationException {
public:
    // A failure that is no SynchronizationException is first wrapped in one.
    ProfileSynchronizationException(ProfilePtr profile, const std::exception_ptr& failure,
                                    std::source_location origin = std::source_location::current());

    const ProfilePtr& Profile() const { return m_Profile; }

private:
    ProfilePtr m_Profile;
};

// The profile's id, the app's, and the name of the document.
std::string GetCloudResourcePath(const IProfile& profile, std::string_view resource);

// Gets each profile's synchroniser from one factory, and leaves it to that factory to initialise it.
class ProfileSynchronizerManager : public SynchronizerManager<IProfile> {
public:
    explicit ProfileSynchronizerManager(std::shared_ptr<IProfileSynchronizerFactory> factory)
        : m_Factory(std::move(factory)) {}
    ~ProfileSynchronizerManager() override { End(); }

    // A second one for the same profile is a ProfileException.
    ProfileSynchronizerPtr Create(const ProfilePtr& profile) override;

private:
    std::shared_ptr<IProfileSynchronizerFactory> m_Factory;
};

// Makes a composite with one child from each of its factories, and doesn't initialise it.
class ProfileSynchronizerFactory : public IProfileSynchronizerFactory {
public:
    using Factories = std::vector<std::shared_ptr<IProfileSynchronizerFactory>>;

    explicit ProfileSynchronizerFactory(Factories synchronizerFactories, FuncFactory<Triggers> triggerFactory = {})
        : m_SynchronizerFactories(std::move(synchronizerFactories)), m_TriggerFactory(std::move(triggerFactory)) {}

    ProfileSynchronizerPtr Create(const ProfilePtr& profile) override;

private:
    Factories m_SynchronizerFactories;
    FuncFactory<Triggers> m_TriggerFactory;
};

// For a profile that lives on this device alone: it is in step at once, and disposing it deletes nothing.
class ProfileSynchronizerStub : public SynchronizerBase<IProfile> {
public:
    explicit ProfileSynchronizerStub(ProfilePtr profile);

    std::string ToString() const override;

protected:
    engine::Task<SynchronizationState> SynchronizeState(SynchronizationState, int, engine::CancellationToken) override;
};

class ProfileSynchronizerFactoryStub : public IProfileSynchronizerFactory {
public:
    ProfileSynchronizerPtr Create(const ProfilePtr& profile) override;
};

}  // namespace profiles
