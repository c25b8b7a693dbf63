#pragma once

#include <string>

#include "hub/core/Session.h"
#include "hub/tokens/ILoginAccessController.h"
#include "profiles/cloud/CloudStorageSasService.h"
#include "profiles/sync/ICloudStorageServiceWithRefreshableToken.h"

namespace hub {

// Signs addresses for whoever is logged in at the hub at that moment.
class SasProviderService : public profiles::SasProviderService {
public:
    SasProviderService(const IAuthorizationTokenProvider& tokenProvider, std::string uri, int timeout)
        : profiles::SasProviderService(std::move(uri), timeout), m_TokenProvider(tokenProvider) {}
    ~SasProviderService() override { End(); }

    engine::WebHeaders GetHeaders() const override;

private:
    const IAuthorizationTokenProvider& m_TokenProvider;
};

// The family's files in the cloud.
class CloudStorageService : public profiles::CloudStorageSasService,
                            public profiles::ICloudStorageServiceWithRefreshableToken {
public:
    CloudStorageService(ILoginAccessController& loginAccessController, const IAuthorizationTokenProvider& tokenProvider,
                        const std::string& uri);
    ~CloudStorageService() override { End(); }

    // Through the login: whoever asks meanwhile gets the same new token.
    engine::Task<> RefreshToken(CancellationToken token) override;

private:
    ILoginAccessController& m_LoginAccessController;
};

}  // namespace hub
