#pragma once

#include <optional>
#include <string>

#include "backend/oauth/OAuthEvents.h"
#include "engine/os/LocalListener.h"
#include "engine/tasks/Task.h"

namespace backend {

// Takes a login's redirect on this machine's loopback address, as a desktop has no other way back from the browser.
// It hears one request for its path, shows the browser a page, and closes. It lives on the frame loop.
class OAuthHttpListener : public engine::Owner {
public:
    virtual ~OAuthHttpListener() { End(); }

    // Plain http to "localhost" or 127.0.0.1.
    static bool CanListenOn(const std::string& redirectUri);
    bool ListeningThreadIsWorking() const { return m_IsWaiting; }

    // Without a page it shows a plain one. A port that is taken is an IOError.
    void Initialize(const std::string& redirectUri, std::string htmlPage);
    void StartHttpListener(std::string uriPrefix);
    // Ends when the request has come; with an OAuthException if that held no code, or was no request.
    engine::Task<> GetAuthCodeAsync();
    // Both close the port, and a wait then ends as cancelled.
    void Destroy();
    virtual void Dispose();

    AuthorizationCodeEvent AuthCodeReceived;

protected:
    virtual void OnAuthCodeReceived(const engine::Secret& code, const std::string& state);

private:
    // False for a request that is not for us.
    bool Receive(const engine::LocalListener::Message& message);

    std::optional<engine::LocalListener> m_Http;
    std::string m_Path;
    std::string m_Page;
    bool m_IsWaiting = false;
    engine::CancellationSource m_Wait;
};

}  // namespace backend
