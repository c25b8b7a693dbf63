#include "framework/auth/IAuthenticator.h"

#include "engine/web/Web.h"

namespace framework {

using namespace engine;

Task<WebResponse> IAuthenticator::Send(WebRequest request, CancellationToken token) {
    return Web::Send(std::move(request), std::move(token));
}

}  // namespace framework
