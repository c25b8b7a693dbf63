#pragma once

#include <optional>
#include <string>

#include "engine/core/Secret.h"
#include "engine/tasks/Owner.h"
#include "profiles/cloud/ICloudStorageService.h"

namespace profiles {

// The operations of an ICloudStorageService on a file whose signed address is known.
class IBlobStorageService {
public:
    using Address = engine::Secret;
    using Progress = framework::Progress;
    using CancellationToken = engine::CancellationToken;

    virtual ~IBlobStorageService() = default;

    virtual engine::Task<UpdateResult> Create(CreateRequest create, Address address, Progress progress,
                                              CancellationToken token) = 0;
    virtual engine::Task<ReadResult> Read(Address address, Progress progress, CancellationToken token) = 0;
    virtual engine::Task<UpdateResult> Update(UpdateRequest update, Address address, Progress progress,
                                              CancellationToken token) = 0;
    virtual engine::Task<> Delete(Address address, std::string identifier, Progress progress,
                                  CancellationToken token) = 0;
    virtual engine::Task<MetadataResult> GetMetadata(Address address, Progress progress, CancellationToken token) = 0;
};

// A client for block blobs. A version is the store's entity tag, and a result's metadata are the answer's headers.
// Whether Create may replace a file is decided by the signature. A wrong argument fails before anything is sent.
class BlobStorageService : public IBlobStorageService, public engine::Owner {
public:
    explicit BlobStorageService(int timeout) : m_Timeout(timeout) {}
    ~BlobStorageService() override { End(); }

    engine::Task<UpdateResult> Create(CreateRequest create, Address address, Progress progress,
                                      CancellationToken token) override;
    engine::Task<ReadResult> Read(Address address, Progress progress, CancellationToken token) override;
    engine::Task<UpdateResult> Update(UpdateRequest update, Address address, Progress progress,
                                      CancellationToken token) override;
    engine::Task<> Delete(Address address, std::string identifier, Progress progress, CancellationToken token) override;
    engine::Task<MetadataResult> GetMetadata(Address address, Progress progress, CancellationToken token) override;

private:
    engine::WebRequest BuildRequest(std::string method, const Address& address, engine::WebHeaders headers = {}) const;
    engine::Task<UpdateResult> PutRequest(engine::WebBody file, MetadataMap metadata, Address address,
                                          engine::WebHeaders headers, Progress progress, CancellationToken token);

    int m_Timeout;
};

}  // namespace profiles
