#pragma once

#include <map>
#include <string>

#include "standin/Service.h"
#include "standin/Shelf.h"
#include "standin/Tokens.h"

namespace standin {

// The half of an account server that no person sees: codes, tokens and their end.
// It is as strict as a real one: a code is good once, each refresh replaces the refresh token, and an old one that
// comes again ends its successors too. Access tokens are unsigned JWTs.
// With the scope "device_sso", a device gets a secret with which its other apps log in too.
class OAuthServer {
public:
    // `name` keeps its sessions apart from those of others.
    OAuthServer(const Setting& setting, Tokens& tokens, const std::string& name)
        : m_Setting(setting), m_Tokens(tokens), m_Sessions(setting, name) {}

    // Refuses a call that doesn't ask for a code as it should.
    static void RequireCodeRequest(const Call& call);
    // Sends the browser back to the program: with a code for that user, or without one because nobody has agreed.
    WebResponse Redirect(const Call& call, const std::string& user);
    // What a redirect would bring.
    std::string MakeCode(const Call& call, const std::string& user);
    // None unless the call is a POST to "token" or "revoke".
    std::optional<WebResponse> Answer(const Call& call, const std::string& path);

private:
    using Form = std::map<std::string, std::string>;

    // A refresh token is its session's name, a dot, and a secret.
    struct Session {
        std::string user;
        std::string client;
        std::string scope;
        std::string refreshDigest;
        // The one before, and when it was replaced.
        std::string formerDigest;
        std::time_t replacedAt = 0;
        std::string deviceDigest;
        ENGINE_FIELDS(user, client, scope, refreshDigest, formerDigest, replacedAt, deviceDigest)
    };

    struct Code {
        Session session;
        std::string redirectUri;
        std::string challenge;
    };

    std::time_t Now() const { return std::chrono::system_clock::to_time_t(m_Setting.now()); }
    WebResponse Exchange(Form form);
    WebResponse Refresh(Form form);
    WebResponse ExchangeDeviceSecret(Form form);
    WebResponse Revoke(Form form);
    WebResponse Grant(const std::string& name, Session session);

    const Setting& m_Setting;
    Tokens& m_Tokens;
    Shelf<Session> m_Sessions;
    std::map<std::string, Code> m_Codes;
};

// A small page for a browser.
WebResponse Page(std::string_view title, std::string_view content);

}  // namespace standin
