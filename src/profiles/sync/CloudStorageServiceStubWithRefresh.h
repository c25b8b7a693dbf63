#pragma once

#include "profiles/cloud/CloudStorageServiceStub.h"
#include "profiles/sync/ICloudStorageServiceWithRefreshableToken.h"

namespace profiles {

// The cloud in memory, for a synchroniser. A refresh brings back the token that it was made with.
class CloudStorageServiceStubWithRefresh : public CloudStorageServiceStub,
                                           public ICloudStorageServiceWithRefreshableToken {
public:
    CloudStorageServiceStubWithRefresh(const engine::Secret& authToken, INetworkStub& networkStub,
                                       ICloudStorageStub& storageStub)
        : CloudStorageServiceStub(authToken, networkStub, storageStub), m_AuthTokenOriginal(authToken) {}

    engine::Task<> RefreshToken(CancellationToken) override {
        AuthToken = m_AuthTokenOriginal;
        return engine::CompletedTask();
    }

private:
    engine::Secret m_AuthTokenOriginal;
};

}  // namespace profiles
