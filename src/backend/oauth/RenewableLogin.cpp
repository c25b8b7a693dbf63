/*
 * Sends a request with the login's access token, and renews and repeats at most once. The token is
 * asked for anew after a wait, so a login that has ended meanwhile stops the request with
 * OperationCancelled.
 */
#include "backend/oauth/RenewableLogin.h"

#include "backend/http/WebRequestBuilder.h"
#include "engine/core/Log.h"
#include "engine/tasks/Combine.h"
#include "engine/web/Web.h"

namespace backend {
namespace {

using namespace engine;

const AuthorizationToken& TokenOf(const RenewableLogin& login) {
    const AuthorizationToken* const token = login.token();
    return token ? *token : throw OperationCancelled();
}

// Works on a copy, so the caller's request stays unsigned for a second try.
WebRequest Signed(WebRequest request, const Secret& accessToken) {
    WebRequestBuilder::SetHeaders(request, WebHeaders{{"Authorization", "Bearer " + accessToken.Reveal()}});
    return request;
}

// A 400 is a verdict on the login. A 429, a 503 or a failure without a status says nothing about
// it.
bool IsVerdict(const WebError& answer) {
    return answer.GetKind() == WebError::Kind::Status && answer.Status() < HttpStatusCode::InternalServerError &&
           answer.Status() != HttpStatusCode::TooManyRequests;
}

Task<> Renew(RenewableLogin login) {
    const std::exception_ptr failure = co_await FailureOf(login.renew());
    if (!failure) co_return;
    Log::Info(std::string("The login can't be renewed: ") + ErrorAs<Error>(failure)->what());
    // Any other failure is only logged, and the caller goes on with the token it has.
    if (const auto* const answer = FindError<WebError>(failure); answer && !IsVerdict(*answer)) throw WebError(*answer);
}

Task<WebResponse> Send(RenewableLogin login, WebRequest request, CancellationToken cancellation) {
    const bool hasRunOut = TokenOf(login).Expired();
    if (hasRunOut) co_await Renew(login);
    // Kept to tell, after a 401, whether the token has changed in the meantime.
    const Secret used = TokenOf(login).access_token;
    try {
        co_return co_await Web::Send(Signed(request, used), cancellation);
    } catch (const WebError& error) {
        // A token that was renewed just before, or couldn't be, isn't renewed again.
        if (hasRunOut || error.Status() != HttpStatusCode::Unauthorized) throw;
    }
    // The server's clock counts, not ours. Another request may have renewed it already.
    if (TokenOf(login).access_token == used) co_await Renew(login);
    co_return co_await Web::Send(Signed(request, TokenOf(login).access_token), cancellation);
}

}  // namespace

Task<WebResponse> SendInNameOf(RenewableLogin login, WebRequest request, CancellationToken cancellation) {
    return Send(std::move(login), std::move(request), std::move(cancellation)).WhileWanted();
}

}  // namespace backend
