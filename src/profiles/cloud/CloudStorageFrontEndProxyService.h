#pragma once

#include <string>
#include <utility>

#include "engine/core/Secret.h"
#include "profiles/cloud/Service.h"

namespace profiles {

// The cloud through one service that takes and gives the file itself, inside JSON. A version is the file's digest.
// A write must have metadata, and its content type is not sent. A host's class adds who the user is.
class CloudStorageFrontEndProxyServiceBase : public Service, public virtual ICloudStorageService {
public:
    std::string StorageVersion() const override { return "v1/storage"; }

    engine::Task<UpdateResult> Create(CreateRequest create, std::string path, Progress progress,
                                      CancellationToken token) override;
    engine::Task<ReadResult> Read(std::string path, Progress progress, CancellationToken token) override;
    engine::Task<UpdateResult> Update(UpdateRequest update, std::string path, Progress progress,
                                      CancellationToken token) override;
    engine::Task<> Delete(std::string path, std::string identifier, Progress progress,
                          CancellationToken token) override;
    engine::Task<MetadataResult> GetMetadata(std::string path, Progress progress, CancellationToken token) override;
    engine::Task<MetadataListResult> GetMetadataList(Progress progress, CancellationToken token) override;

protected:
    using Service::Service;
};

// For a token that never changes.
class CloudStorageFrontEndProxyWithAuthTokenService : public CloudStorageFrontEndProxyServiceBase {
public:
    CloudStorageFrontEndProxyWithAuthTokenService(engine::Secret token, std::string uri)
        : CloudStorageFrontEndProxyServiceBase(std::move(uri), kCloudTimeout), m_Token(std::move(token)) {}
    ~CloudStorageFrontEndProxyWithAuthTokenService() override { End(); }

    // Hides the owner's, which is a token of another kind.
    const engine::Secret& Token() const { return m_Token; }
    engine::WebHeaders GetHeaders() const override { return {{"authorization", "bearer " + m_Token.Reveal()}}; }

private:
    engine::Secret m_Token;
};

}  // namespace profiles
