#include "accounts/sync/AuthenticableCloudServices.h"

namespace accounts {

using namespace engine;

WebHeaders AuthenticableSasProviderService::GetHeaders() const {
    WebHeaders headers = SasProviderService::GetHeaders();
    if (m_Authenticator) m_Authenticator->AuthenticateRequestHeaders(headers);
    return headers;
}

WebHeaders AuthenticableCloudStorageFrontEndProxyService::GetHeaders() const {
    WebHeaders headers;
    if (m_Authenticator) m_Authenticator->AuthenticateRequestHeaders(headers);
    return headers;
}

}  // namespace accounts
