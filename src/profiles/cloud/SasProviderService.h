/*
 * Declares who can grant access to single files, and a client that asks a provider for it over
 * HTTP. The base Service calls back into StorageVersion and GetHeaders for each request that it
 * builds, so a derived class adds its login by overriding GetHeaders alone. The interface is a
 * virtual base: a class that also inherits it virtually by another way still has only one.
 */
#pragma once

#include <string>
#include <utility>

#include "engine/core/Secret.h"
#include "profiles/cloud/Documents.h"
#include "profiles/cloud/Service.h"

namespace profiles {

// Grants the signed address of one file, good for one kind of access. It fails as an ICloudStorageService does.
class ISasProviderService {
public:
    using Progress = framework::Progress;
    using CancellationToken = engine::CancellationToken;

    virtual ~ISasProviderService() = default;

    virtual engine::Task<SasResult> RequestReadAccess(std::string path, Progress progress, CancellationToken token) = 0;
    virtual engine::Task<SasResult> RequestCreateAccess(std::string path, Progress progress,
                                                        CancellationToken token) = 0;
    virtual engine::Task<SasResult> RequestWriteAccess(std::string path, Progress progress,
                                                       CancellationToken token) = 0;
    virtual engine::Task<SasResult> RequestDeleteAccess(std::string path, Progress progress,
                                                        CancellationToken token) = 0;
    // Unlike the others it grants nothing: it returns the metadata of the files themselves, by
    // path.
    virtual engine::Task<MetadataListResult> ListAll(Progress progress, CancellationToken token) = 0;
};

// The provider's protocol. Each client names itself by an id of its own; a host's class adds who the user is.
class SasProviderService : public Service, public virtual ISasProviderService {
public:
    // Stands in the address between the provider's base address and the path of the file.
    std::string StorageVersion() const override { return "v2/storage"; }
    // An override should start from this result, as the class below does, or the client's id is
    // lost from its requests.
    engine::WebHeaders GetHeaders() const override { return {{"X-ClientId", m_ClientId}}; }

    engine::Task<SasResult> RequestReadAccess(std::string path, Progress progress, CancellationToken token) override;
    engine::Task<SasResult> RequestCreateAccess(std::string path, Progress progress, CancellationToken token) override;
    engine::Task<SasResult> RequestWriteAccess(std::string path, Progress progress, CancellationToken token) override;
    engine::Task<SasResult> RequestDeleteAccess(std::string path, Progress progress, CancellationToken token) override;
    engine::Task<MetadataListResult> ListAll(Progress progress, CancellationToken token) override;

protected:
    // Protected, so that the class is only built as part of a derived one. The timeout is in whole
    // seconds and applies to each request.
    SasProviderService(std::string uri, int timeout);

private:
    // The method alone tells the provider which access is wanted: GET to read, POST to create, PUT
    // to write, DELETE to delete.
    engine::Task<SasResult> BuildAccessRequest(std::string method, std::string path, Progress progress,
                                               CancellationToken token);

    // Set in the constructor and not changed afterwards.
    std::string m_ClientId;
};

// For a token that never changes.
class SasProviderWithAuthTokenService : public SasProviderService {
public:
    SasProviderWithAuthTokenService(engine::Secret token, std::string uri, int timeout)
        : SasProviderService(std::move(uri), timeout), m_Token(std::move(token)) {}
    // End is called here, while the token and this class's GetHeaders still exist. By the time the
    // base's destructor runs, both are gone.
    ~SasProviderWithAuthTokenService() override { End(); }

    engine::WebHeaders GetHeaders() const override;

private:
    // Held as a Secret and revealed only when the headers of a request are put together.
    engine::Secret m_Token;
};

}  // namespace profiles
