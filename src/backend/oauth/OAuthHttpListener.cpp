#include "backend/oauth/OAuthHttpListener.h"

#include <fmt/core.h>

#include "backend/http/BackendErrors.h"
#include "backend/oauth/RedirectRequest.h"
#include "engine/core/Log.h"
#include "engine/core/ScopeExit.h"
#include "engine/core/Strings.h"
#include "engine/tasks/Waits.h"
#include "engine/web/Url.h"

namespace backend {
namespace {

using namespace engine;

// Cookies know no ports, so the browser sends along those of every other server on this machine.
constexpr std::size_t kLongestRequest = 32 * 1024;
constexpr int kHttpPort = 80;

// The empty icon keeps the browser from asking for one.
std::string PlainPage(std::string_view text) {
    return fmt::format(R"(<!doctype html><html lang="en"><meta charset="utf-8"><title>Duzavur</title>
<link rel="icon" href="data:,"><p style="margin:35vh 10vw;font:1.6em sans-serif;text-align:center">{}</p></html>)",
                       text);
}

void Answer(const LocalListener::Message& message, std::string_view status, std::string_view page) {
    // The page's own address holds the code, so it is neither kept nor told to what the page links to.
    message.sender.Send(
        fmt::format("HTTP/1.1 {}\r\nContent-Type: text/html; charset=utf-8\r\nContent-Length: {}\r\n"
                    "Cache-Control: no-store\r\nReferrer-Policy: no-referrer\r\nConnection: close\r\n\r\n{}",
                    status, page.size(), page));
}

}  // namespace

bool OAuthHttpListener::CanListenOn(const std::string& redirectUri) {
    const std::optional<Url> url = Url::Parse(redirectUri);
    return url && url->scheme == "http" && (url->host == "localhost" || url->host == "127.0.0.1");
}

void OAuthHttpListener::Initialize(const std::string& redirectUri, std::string htmlPage) {
    if (m_Http) throw InvalidOperationError("OAuthHttpListener already Initialized");
    m_Page = htmlPage.empty() ? PlainPage("You are logged in. You can close this page and go back to the game.")
                              : std::move(htmlPage);
    StartHttpListener(redirectUri);
}

void OAuthHttpListener::StartHttpListener(std::string uriPrefix) {
    if (!CanListenOn(uriPrefix)) throw ArgumentError("The redirect address is not one of this machine");
    if (!uriPrefix.ends_with('/')) uriPrefix += '/';
    Log::Info("Initializing with " + uriPrefix);
    const Url url = Url::Parse(uriPrefix).value();
    m_Path = url.path;
    m_Http = LocalListener::OnLoopback(ParseInt(url.port).value_or(kHttpPort), {"\r\n\r\n", kLongestRequest});
}

Task<> OAuthHttpListener::GetAuthCodeAsync() {
    if (m_IsWaiting) throw LoginException("Authentication has already been started !");
    if (!m_Http) throw InvalidOperationError("OAuthHttpListener is not Initialized");
    m_IsWaiting = true;
    const ScopeExit done([this] { m_IsWaiting = false; });
    for (const CancellationToken closed = m_Wait.Token();; co_await NextFrame(closed)) {
        const std::optional<LocalListener::Message> message = m_Http->Poll();
        if (message && Receive(*message)) co_return;
    }
}

bool OAuthHttpListener::Receive(const LocalListener::Message& message) {
    const std::optional<RedirectRequest> request = RedirectRequest::Read(message.text.value_or(""));
    if (request && !(request->path + "/").starts_with(m_Path)) {
        Answer(message, "404 Not Found", "");
        return false;
    }
    m_Http.reset();
    if (!request || request->code.IsEmpty()) {
        Answer(message, "400 Bad Request", PlainPage("You are not logged in. Go back to the game to try again."));
        if (request && !request->error.empty()) Log::Info("The login page has answered " + request->error);
        throw OAuthException("Received authorization code was empty");
    }
    Answer(message, "200 OK", m_Page);
    OnAuthCodeReceived(request->code, request->state);
    return true;
}

void OAuthHttpListener::OnAuthCodeReceived(const Secret& code, const std::string& state) {
    AuthCodeReceived(code, state);
}

void OAuthHttpListener::Destroy() {
    if (m_IsWaiting) Log::Info("Destroying thread");
    if (m_Http) {
        Log::Info("Stopping HttpListener");
        Log::Info("Closing HttpListener");
    }
    Dispose();
    Log::Info("oauthHttpListener destroyed");
}

void OAuthHttpListener::Dispose() {
    m_Http.reset();
    m_Wait = {};
}

}  // namespace backend
