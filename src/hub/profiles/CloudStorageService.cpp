#include "hub/profiles/CloudStorageService.h"

#include "profiles/cloud/CloudStorageErrors.h"

namespace hub {
namespace {

constexpr int kTimeoutSeconds = 20;

}  // namespace

engine::WebHeaders SasProviderService::GetHeaders() const {
    engine::WebHeaders headers = profiles::SasProviderService::GetHeaders();
    const auto& token = m_TokenProvider.AuthorizationToken();
    headers.Add("Authorization", "bearer " + (token ? token->access_token.Reveal() : ""));
    return headers;
}

CloudStorageService::CloudStorageService(ILoginAccessController& loginAccessController,
                                         const IAuthorizationTokenProvider& tokenProvider, const std::string& uri)
    : CloudStorageSasService(std::make_shared<SasProviderService>(tokenProvider, uri, kTimeoutSeconds),
                             std::make_shared<profiles::BlobStorageService>(kTimeoutSeconds)),
      m_LoginAccessController(loginAccessController) {}

engine::Task<> CloudStorageService::RefreshToken(CancellationToken token) {
    // A login whose secrets are out of reach goes on like one without a network.
    if (!m_LoginAccessController.CurrentToken()) {
        throw profiles::CloudStorageNetworkException("There is no token for the cloud");
    }
    co_await m_LoginAccessController.RefreshSession(token);
}

}  // namespace hub
