#include "backend/oauth/OAuthenticator.h"

#include "backend/http/WebRequestBuilder.h"
#include "engine/core/Log.h"
#include "engine/tasks/Combine.h"
#include "engine/web/Web.h"

namespace backend {
namespace {

using namespace engine;

WebRequest Signed(WebRequest request, const Secret& accessToken) {
    WebRequestBuilder::SetHeaders(request, WebHeaders{{"Authorization", "Bearer " + accessToken.Reveal()}});
    return request;
}

// Fails when the account server can't be asked.
Task<> Renew(IOAuthManager* manager, AuthorizationTokenPtr token, CancellationToken cancellation) {
    if (manager->CurrentToken() != token) throw OperationCancelled();
    const std::exception_ptr failure = co_await FailureOf(RefreshTokenAsync(*manager, cancellation));
    if (!failure) co_return;
    Log::Info(std::string("The login can't be renewed: ") + ErrorAs<Error>(failure)->what());
    const auto* const trouble = FindError<WebError>(failure);
    if (trouble && !ErrorAs<OAuthException>(failure)) throw WebError(*trouble);
}

// Whoever logs in meanwhile has another token, and nothing to do with this request.
Task<WebResponse> SendAs(AuthorizationTokenPtr token, IOAuthManager* manager, WebRequest request,
                         CancellationToken cancellation, framework::IAuthenticator::Progress progress) {
    const bool hasRunOut = token->Expired();
    if (hasRunOut) co_await Renew(manager, token, cancellation);
    const Secret used = token->access_token;
    try {
        co_return co_await Web::Send(Signed(request, used), cancellation, progress);
    } catch (const WebError& error) {
        if (hasRunOut || error.Status() != HttpStatusCode::Unauthorized) throw;
    }
    // The server's clock counts, not ours. Another request may have renewed it already.
    if (token->access_token == used) co_await Renew(manager, token, cancellation);
    co_return co_await Web::Send(Signed(request, token->access_token), cancellation, progress);
}

}  // namespace

Task<WebResponse> OAuthenticator::Send(WebRequest request, CancellationToken token, Progress progress) {
    if (!CanAuthenticate()) return IAuthenticator::Send(std::move(request), std::move(token), std::move(progress));
    return SendAs(m_Manager->CurrentToken(), m_Manager, std::move(request), std::move(token), std::move(progress))
        .WhileWanted();
}

}  // namespace backend
