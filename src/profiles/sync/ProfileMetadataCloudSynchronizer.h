#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "profiles/sync/CloudStorageSynchronizer.h"
#include "profiles/sync/ProfileSynchronizers.h"

namespace profiles {

// Keeps a profile's cloud entries, such as its avatar, in step with the cloud. The later change wins.
// The time of a change is only in memory: a profile that hasn't changed in this run takes what the cloud has.
class ProfileMetadataCloudSynchronizer : public CloudStorageSynchronizer<IProfile> {
public:
    // The document: those entries of a profile that are IProfileCloudMetadata.
    class ProfileCloudData {
    public:
        ProfileCloudData() = default;
        explicit ProfileCloudData(const IProfile& profile);
        // Whatever is no such document is a FormatError.
        static ProfileCloudData FromBytes(std::string_view bytes);

        std::string ToBytes() const;
        // Replaces the profile's cloud entries, and leaves its others.
        void ApplyTo(IProfile& profile) const;

    private:
        ProfileMetadataList m_Data;
    };

    ProfileMetadataCloudSynchronizer(ProfilePtr profile, CloudServicePtr cloud, Triggers triggers = {},
                                     const Settings& settings = {});

    std::string ToString() const override;
    std::string RemoteResourcePath() const override { return m_RemoteResourcePath; }

protected:
    bool LocalExists() override { return true; }
    CommitPtr GetLocal() override;
    engine::Task<> SetLocal(CommitPtr commit, engine::CancellationToken token) override;
    void OnOutdatedClientSynchronizationException() override;

private:
    void OnUpdated();

    CommitPtr m_Commit;
    std::string m_RemoteResourcePath;
};

// Makes the synchronisers of the metadata.
class ProfileDataSynchronizerFactory : public IProfileSynchronizerFactory {
public:
    using Settings = CloudStorageSynchronizer<>::Settings;

    explicit ProfileDataSynchronizerFactory(CloudServicePtr cloud, FuncFactory<Triggers> triggerFactory = {},
                                            FuncFactory<Settings> settingsFactory = {})
        : m_Cloud(std::move(cloud)),
          m_TriggerFactory(std::move(triggerFactory)),
          m_SettingsFactory(std::move(settingsFactory)) {}

    ProfileSynchronizerPtr Create(const ProfilePtr& profile) override;

private:
    CloudServicePtr m_Cloud;
    FuncFactory<Triggers> m_TriggerFactory;
    FuncFactory<Settings> m_SettingsFactory;
};

}  // namespace profiles
