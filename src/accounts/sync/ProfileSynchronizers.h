#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/container/Container.h"
#include "profiles/model/IProfileManager.h"
#include "profiles/sync/CompositeSynchronizer.h"
#include "profiles/sync/ProfileMetadataCloudSynchronizer.h"
#include "profiles/sync/ProfileStateCloudSynchronizer.h"

// How the school keeps a child in step: the library's synchronisers, with the child's own way to the cloud.
namespace accounts {

using SynchronizerFactory = engine::Factory<profiles::ISynchronizer<profiles::IProfile>, profiles::ProfilePtr>;
using CloudServiceFactory = engine::Factory<profiles::ICloudStorageServiceWithRefreshableToken, profiles::ProfilePtr>;

// Where in a child's part of the cloud its documents are.
class IProfileCloudResourcePathProvider {
public:
    virtual ~IProfileCloudResourcePathProvider() = default;
    virtual std::string GetRemoteResourcePath(const profiles::IProfile& profile, std::string_view resourceName) = 0;
};

// "com.corvane.duzavur/state". A child's token opens only that child's files, so the path names no child.
class ApplicationBundleIdentifierCloudResourcePathProvider : public IProfileCloudResourcePathProvider {
public:
    std::string GetRemoteResourcePath(const profiles::IProfile& profile, std::string_view resourceName) override;
};

// The child's save.
class ProfileStateCloudSynchronizer : public profiles::ProfileStateCloudSynchronizer {
public:
    ProfileStateCloudSynchronizer(profiles::ProfilePtr entity, profiles::Triggers triggers,
                                  IProfileCloudResourcePathProvider& pathProvider,
                                  profiles::IProfileStateManagerFactory& stateManager,
                                  const CloudServiceFactory& cloudStorageService, const Settings& settings);
    ~ProfileStateCloudSynchronizer() override { Stop(); }

    std::string RemoteResourcePath() const override { return m_RemoteResourcePath; }

private:
    std::string m_RemoteResourcePath;
};

// The child's language and picture. What comes from the cloud is announced in the list a frame later.
class ProfileMetadataCloudSynchronizer : public profiles::ProfileMetadataCloudSynchronizer {
public:
    ProfileMetadataCloudSynchronizer(profiles::ProfilePtr entity, profiles::Triggers triggers,
                                     profiles::IProfileManager& profileManager,
                                     IProfileCloudResourcePathProvider& pathProvider,
                                     const CloudServiceFactory& cloudStorageService, const Settings& settings);
    ~ProfileMetadataCloudSynchronizer() override { Stop(); }

    std::string RemoteResourcePath() const override { return m_RemoteResourcePath; }

protected:
    engine::Task<> SetLocal(profiles::CommitPtr commit, engine::CancellationToken token) override;

private:
    engine::Task<> UpdateProfileAsync();

    profiles::IProfileManager& m_ProfileManager;
    std::string m_RemoteResourcePath;
};

// All that is kept in step of one child. It has no triggers of its own.
class ProfileSynchronizer : public profiles::CompositeSynchronizer<profiles::IProfile> {
public:
    ProfileSynchronizer(profiles::ProfilePtr entity, std::vector<SynchronizerFactory*> factories);
};

// A child of a class gets the real synchronisers, one that was made on this device a do-nothing one.
class ProfileSynchronizerManager : public profiles::SynchronizerManager<profiles::IProfile> {
public:
    explicit ProfileSynchronizerManager(const SynchronizerFactory& factory) : m_Factory(factory) {}
    ~ProfileSynchronizerManager() override { End(); }

    // A second one for the same profile is a ProfileException.
    SynchronizerPtr Create(const profiles::ProfilePtr& profile) override;

private:
    SynchronizerFactory m_Factory;
    profiles::ProfileSynchronizerFactoryStub m_FactoryStub;
};

}  // namespace accounts
