#pragma once

#include <exception>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Record.h"
#include "engine/tasks/Owner.h"
#include "engine/tasks/Task.h"
#include "engine/web/WebRequest.h"
#include "framework/auth/IAuthenticator.h"
#include "framework/persistence/Serializors.h"

namespace backend {

// What the clients of the user backend share. A call fails with a CannotAuthenticateException before anything is
// sent, with a BackendNetworkException when no answer comes, and with a BackendException when it is refused.
// Its authenticator renews a login that has run out; nothing else is tried again.
class BackendService : public engine::Owner, public virtual framework::IAuthenticable {
public:
    static constexpr int kTimeout = 10;

    BackendService(std::string endPoint, const framework::ISerializor& serializer, int timeout = kTimeout)
        : m_Serializer(serializer), m_Timeout(timeout), m_EndPoint(std::move(endPoint)) {}
    ~BackendService() override { End(); }

    const std::string& EndPoint() const { return m_EndPoint; }
    framework::IAuthenticator* Authenticator() const override { return m_Authenticator; }
    void SetAuthenticator(framework::IAuthenticator* authenticator) override { m_Authenticator = authenticator; }

    static std::exception_ptr ParseBackendException(const engine::WebError& error);

protected:
    // The steps of a path, not yet escaped.
    using Path = std::vector<std::string>;

    virtual engine::WebHeaders AuthorizationHeaders() const;
    virtual engine::WebRequest BuildRequest(std::string url, std::string method) const;
    virtual engine::Task<engine::WebResponse> SendRequest(engine::WebRequest request, engine::CancellationToken token);
    std::string BuildEndpoint(const Path& parts) const;

    // One whole call to a path under "api/v2". It answers the body.
    engine::Task<std::string> Call(std::string method, Path path, engine::CancellationToken token,
                                   std::string json = {});

    template <class M>
    M Deserialize(std::string_view raw) const {
        M value;
        Read(raw, engine::FieldTarget::Of(value));
        return value;
    }

private:
    void Read(std::string_view raw, engine::FieldTarget target) const;

    const framework::ISerializor& m_Serializer;
    int m_Timeout;
    std::string m_EndPoint;
    framework::IAuthenticator* m_Authenticator = nullptr;
};

}  // namespace backend
