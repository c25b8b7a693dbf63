/*
 * Carries a call to the user backend from path to answer body: it checks the authenticator, builds
 * the address and headers, sends the request, and translates web errors into backend exceptions.
 * Deserialize, in the header, turns such a body into a record by way of Read.
 */
#include "backend/users/BackendService.h"

#include "backend/http/BackendErrors.h"
#include "backend/http/UrlUtility.h"
#include "backend/users/AuthenticatorUtility.h"
#include "engine/core/Json.h"

namespace backend {

using namespace engine;

Task<std::string> BackendService::Call(std::string method, Path path, CancellationToken token, std::string json) {
    // This has to come first: AuthorizationHeaders and SendRequest use the authenticator without a
    // null check.
    AuthenticatorUtility::AssertAuthenticationReady(*this);
    // The path {"groups", "7"} becomes {"api", "v2", "groups", "7"}.
    path.insert(path.begin(), {"api", "v2"});
    WebRequest request = BuildRequest(BuildEndpoint(path), std::move(method));
    if (!json.empty()) request.body = WebBody::Json(std::move(json));
    co_return (co_await SendRequest(std::move(request), token)).body;
}

std::string BackendService::BuildEndpoint(const Path& parts) const {
    // The end point goes in as it is; only the steps after it pass through Segment.
    Path whole{m_EndPoint};
    for (const std::string& part : parts) whole.push_back(UrlUtility::Segment(part));
    return UrlUtility::Join(whole);
}

WebHeaders BackendService::AuthorizationHeaders() const {
    WebHeaders headers;
    m_Authenticator->AuthenticateRequestHeaders(headers);
    return headers;
}

WebRequest BackendService::BuildRequest(std::string url, std::string method) const {
    return {
        .method = std::move(method), .url = std::move(url), .headers = AuthorizationHeaders(), .timeout = m_Timeout};
}

Task<WebResponse> BackendService::SendRequest(WebRequest request, CancellationToken token) {
    try {
        co_return co_await m_Authenticator->Send(std::move(request), token);
    } catch (const WebError& error) {
        std::rethrow_exception(ParseBackendException(error));
    }
}

std::exception_ptr BackendService::ParseBackendException(const WebError& error) {
    const std::string message = error.what();
    // Asked first because a network error is reported without a status, while the other errors
    // pass theirs on.
    if (error.IsNetworkError()) {
        return AsExceptionPtr(BackendNetworkException("Network Error: " + message, AsExceptionPtr(error)));
    }
    return AsExceptionPtr(BackendException(error.Status(), message, AsExceptionPtr(error)));
}

void BackendService::Read(std::string_view raw, FieldTarget target) const {
    FieldReader::Read(m_Serializer.Deserialize(raw), target, {});
}

}  // namespace backend
