#include "backend/oauth/IOAuthManager.h"

#include "engine/tasks/Combine.h"

namespace backend {
namespace {

using namespace engine;
using Answer = TaskCompletionSource<AuthorizationTokenPtr>;

IOAuthOutcomes::Outcome::Handler Fulfil(Answer answer) {
    return [answer](AuthorizationTokenPtr token, std::exception_ptr failure) {
        failure ? answer.SetError(failure) : answer.SetResult(token);
    };
}

Subscription FulfilWithNextToken(IOAuthManager& oAuth, Answer answer) {
    return oAuth.AuthorizationTokenReady.Subscribe([answer](AuthorizationTokenPtr token) { answer.SetResult(token); });
}

Task<AuthorizationTokenPtr> AwaitLogin(IOAuthManager* oAuth, CancellationToken cancellation) {
    cancellation.ThrowIfCancelled();
    const Answer answer;
    auto* const outcomes = dynamic_cast<IOAuthOutcomes*>(oAuth);
    const Subscription listening =
        outcomes ? outcomes->WatchLogin(Fulfil(answer)) : FulfilWithNextToken(*oAuth, answer);
    const CancellationRegistration cancelling = cancellation.OnCancelled([oAuth, answer] {
        oAuth->CancelAuthentication();
        answer.SetCancelled();
    });
    oAuth->Authenticate();
    co_return co_await answer.GetTask();
}

Task<AuthorizationTokenPtr> AwaitRefresh(IOAuthManager* oAuth, CancellationToken cancellation) {
    cancellation.ThrowIfCancelled();
    const Answer answer;
    auto* const outcomes = dynamic_cast<IOAuthOutcomes*>(oAuth);
    const Subscription listening =
        outcomes ? outcomes->JoinRefresh(Fulfil(answer)) : FulfilWithNextToken(*oAuth, answer);
    if (!outcomes) oAuth->RefreshToken();
    co_return co_await WithCancellation(answer.GetTask(), cancellation);
}

}  // namespace

Task<AuthorizationTokenPtr> AuthenticateAsync(IOAuthManager& oAuth, CancellationToken cancellationToken) {
    return AwaitLogin(&oAuth, std::move(cancellationToken));
}

Task<AuthorizationTokenPtr> RefreshTokenAsync(IOAuthManager& oAuth, CancellationToken cancellationToken) {
    return AwaitRefresh(&oAuth, std::move(cancellationToken));
}

}  // namespace backend
