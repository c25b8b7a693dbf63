#pragma once

#include <map>
#include <string>

#include "standin/Service.h"
#include "standin/Shelf.h"
#include "standin/Tokens.h"

namespace standin {

// The account server, under "/oauth/": a login page on which everybody of People.h is one click, tokens, revocation.
// It is as strict as a real one: a code is good once, each refresh replaces the refresh token, and an old one that
// comes again ends its successors too. Access tokens are unsigned JWTs, and good until they are revoked.
class AccountStandIn : public IService {
public:
    static constexpr int kTokenSeconds = 3600;

    AccountStandIn(const Setting& setting, Tokens& tokens)
        : m_Setting(setting), m_Tokens(tokens), m_Sessions(setting, "sessions") {}

    void Describe(const std::string& origin, engine::Json& deployment) const override;
    std::optional<WebResponse> Answer(const Call& call) override;

private:
    using Form = std::map<std::string, std::string>;

    // A refresh token is its session's name, a dot, and a secret.
    struct Session {
        std::string user;
        std::string client;
        std::string scope;
        std::string refreshDigest;
        ENGINE_FIELDS(user, client, scope, refreshDigest)
    };

    struct Code {
        Session session;
        std::string redirectUri;
        std::string challenge;
    };

    WebResponse Authorize(const Call& call);
    WebResponse Exchange(Form form);
    WebResponse Refresh(Form form);
    WebResponse Revoke(Form form);
    WebResponse Grant(const std::string& name, Session session);

    const Setting& m_Setting;
    Tokens& m_Tokens;
    Shelf<Session> m_Sessions;
    std::map<std::string, Code> m_Codes;
};

}  // namespace standin
