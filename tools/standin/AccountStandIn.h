#pragma once

#include <string>

#include "standin/OAuthServer.h"

namespace standin {

// The school's account server, under "/oauth/": a login page on which everybody of People.h is one click.
class AccountStandIn : public IService {
public:
    AccountStandIn(const Setting& setting, Tokens& tokens) : m_Server(setting, tokens, "sessions") {}

    void Describe(const std::string& origin, engine::Json& deployment) const override;
    std::optional<WebResponse> Answer(const Call& call) override;

private:
    WebResponse Authorize(const Call& call);

    OAuthServer m_Server;
};

}  // namespace standin
