#pragma once

#include <chrono>
#include <string>

#include "engine/core/Secret.h"
#include "engine/tasks/Owner.h"
#include "profiles/cloud/CloudStorageStub.h"
#include "profiles/cloud/ICloudStorageService.h"
#include "profiles/cloud/NetworkStub.h"

namespace profiles {

// One user's way to a cloud in memory, with the checks, statuses and metadata of the real one.
// Each call takes the network's delay, and up to a second more for a caller who watches its progress.
// The network and the store must outlive it; several services may share them.
class CloudStorageServiceStub : public virtual ICloudStorageService, public engine::Owner {
public:
    CloudStorageServiceStub(engine::Secret authToken, INetworkStub& networkStub, ICloudStorageStub& storageStub)
        : AuthToken(std::move(authToken)), m_Network(networkStub), m_Storage(storageStub) {}
    ~CloudStorageServiceStub() override { End(); }

    INetworkStub& NetworkStub() const { return m_Network; }
    DateTime UtcNow() const;

    engine::Task<UpdateResult> Create(CreateRequest create, std::string path, Progress progress,
                                      CancellationToken token) override;
    engine::Task<ReadResult> Read(std::string path, Progress progress, CancellationToken token) override;
    engine::Task<UpdateResult> Update(UpdateRequest update, std::string path, Progress progress,
                                      CancellationToken token) override;
    engine::Task<> Delete(std::string path, std::string identifier, Progress progress,
                          CancellationToken token) override;
    engine::Task<MetadataResult> GetMetadata(std::string path, Progress progress, CancellationToken token) override;
    engine::Task<MetadataListResult> GetMetadataList(Progress progress, CancellationToken token) override;

    // Says who the user is.
    engine::Secret AuthToken;
    // How far the store's clock is ahead of ours.
    std::chrono::milliseconds NowDateTimeOffset{};

private:
    enum class Write { Create, Update };

    engine::Task<> EmulateNetwork(CancellationToken token);
    UpdateResult SetManagedEntries(ICloudStorageStub::Resource& resource, Write write) const;

    INetworkStub& m_Network;
    ICloudStorageStub& m_Storage;
};

}  // namespace profiles
