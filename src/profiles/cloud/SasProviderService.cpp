/*
 * Asks the provider for signed addresses and for the list of files. The four kinds of access share
 * one path through the code and differ only in the HTTP method; the base class builds and sends
 * the request, and a converter reads the answer's body.
 */
#include "profiles/cloud/SasProviderService.h"

#include "engine/core/Crypto.h"

namespace profiles {

using engine::Task;
using engine::WebResponse;

// The id is made once for each object, so all requests of one client carry the same one.
SasProviderService::SasProviderService(std::string uri, int timeout)
    : Service(std::move(uri), timeout), m_ClientId(engine::Crypto::NewGuid()) {}

Task<SasResult> SasProviderService::RequestReadAccess(std::string path, Progress progress, CancellationToken token) {
    return BuildAccessRequest("GET", path, progress, token);
}

Task<SasResult> SasProviderService::RequestCreateAccess(std::string path, Progress progress, CancellationToken token) {
    return BuildAccessRequest("POST", path, progress, token);
}

Task<SasResult> SasProviderService::RequestWriteAccess(std::string path, Progress progress, CancellationToken token) {
    return BuildAccessRequest("PUT", path, progress, token);
}

Task<SasResult> SasProviderService::RequestDeleteAccess(std::string path, Progress progress, CancellationToken token) {
    return BuildAccessRequest("DELETE", path, progress, token);
}

Task<MetadataListResult> SasProviderService::ListAll(Progress progress, CancellationToken token) {
    // With an empty endpoint the address ends in the slash after the storage version. What comes
    // back is metadata by path, not a signed address.
    const WebResponse answer = co_await SendRequest(BuildRequest("", "GET"), progress, token);
    co_return ListResultConverter::Read(answer.body);
}

Task<SasResult> SasProviderService::BuildAccessRequest(std::string method, std::string path, Progress progress,
                                                       CancellationToken token) {
    // A failed request throws out of SendRequest, so the converter sees only the body of a
    // success.
    const WebResponse answer = co_await SendRequest(BuildRequest(path, method), progress, token);
    co_return SasResultConverter::Read(answer.body);
}

engine::WebHeaders SasProviderWithAuthTokenService::GetHeaders() const {
    // Starts from the base's headers, so the client's id goes out beside the token.
    engine::WebHeaders headers = SasProviderService::GetHeaders();
    headers.Add("Authorization", "bearer " + m_Token.Reveal());
    return headers;
}

}  // namespace profiles
