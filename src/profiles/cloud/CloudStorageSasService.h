#pragma once

#include <memory>
#include <string>
#include <utility>

#include "profiles/cloud/BlobStorageService.h"
#include "profiles/cloud/SasProviderService.h"

namespace profiles {

// The cloud in two steps: the provider signs the file's address, and the blob store does the work.
// So the user's token goes to the provider alone. A caller's progress runs from 0 to 1 for each step.
class CloudStorageSasService : public virtual ICloudStorageService, public engine::Owner {
public:
    CloudStorageSasService(std::shared_ptr<ISasProviderService> sasProviderService,
                           std::shared_ptr<IBlobStorageService> blobStorageService)
        : m_Provider(std::move(sasProviderService)), m_Blobs(std::move(blobStorageService)) {}
    ~CloudStorageSasService() override { End(); }

    engine::Task<UpdateResult> Create(CreateRequest create, std::string path, Progress progress,
                                      CancellationToken token) override;
    engine::Task<ReadResult> Read(std::string path, Progress progress, CancellationToken token) override;
    engine::Task<UpdateResult> Update(UpdateRequest update, std::string path, Progress progress,
                                      CancellationToken token) override;
    engine::Task<> Delete(std::string path, std::string identifier, Progress progress,
                          CancellationToken token) override;
    engine::Task<MetadataResult> GetMetadata(std::string path, Progress progress, CancellationToken token) override;
    engine::Task<MetadataListResult> GetMetadataList(Progress progress, CancellationToken token) override;

private:
    std::shared_ptr<ISasProviderService> m_Provider;
    std::shared_ptr<IBlobStorageService> m_Blobs;
};

}  // namespace profiles
