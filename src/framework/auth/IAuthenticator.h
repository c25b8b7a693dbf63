#pragma once

#include "engine/core/Errors.h"
#include "engine/tasks/Cancellation.h"
#include "engine/tasks/Task.h"
#include "engine/web/WebRequest.h"

namespace framework {

class CannotAuthenticateException : public engine::Error {
public:
    explicit CannotAuthenticateException(const std::string& message = "Cannot authenticate now",
                                         std::source_location origin = std::source_location::current())
        : Error(message, origin) {}
};

// Tells a server in whose name a request is made.
class IAuthenticator {
public:
    virtual ~IAuthenticator() = default;

    virtual bool CanAuthenticate() const = 0;
    // Adds to the headers. Ask CanAuthenticate first.
    virtual void AuthenticateRequestHeaders(engine::WebHeaders& headers) const = 0;
    // Sends a request that has those headers, as `Web::Send` does. Whoever has a login that runs out renews it on the
    // way, so no caller has to.
    virtual engine::Task<engine::WebResponse> Send(engine::WebRequest request, engine::CancellationToken token);
};

// A service whose requests are made in somebody's name. Whoever lends it an authenticator takes it back in time.
// Derive from it virtually: a service is one through its interface and through its base.
class IAuthenticable {
public:
    virtual ~IAuthenticable() = default;

    // None until one is set.
    virtual IAuthenticator* Authenticator() const = 0;
    virtual void SetAuthenticator(IAuthenticator* authenticator) = 0;
};

}  // namespace framework
