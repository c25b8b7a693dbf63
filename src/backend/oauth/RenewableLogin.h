#pragma once

#include <functional>

#include "backend/oauth/AuthorizationToken.h"
#include "engine/tasks/Task.h"
#include "engine/web/WebRequest.h"

namespace backend {

// The login in whose name a request goes out. Whoever logs in meanwhile has nothing to do with it.
struct RenewableLogin {
    // None when it has ended.
    std::function<const AuthorizationToken*()> token;
    std::function<engine::AnyTask()> renew;
};

// Sends a request with the login's token. One that has run out, or that the server refuses, is renewed once. A login
// that can't be renewed is for the server to refuse; where the account server can't be asked, its WebError is thrown.
[[nodiscard]] engine::Task<engine::WebResponse> SendInNameOf(RenewableLogin login, engine::WebRequest request,
                                                             engine::CancellationToken cancellation);

}  // namespace backend
