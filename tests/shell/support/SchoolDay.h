/*
 * Declares a host's day with a school service, and holds what a sign-in through the browser needs:
 * one port for the whole day, and the connections made to it.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/support/LoopbackClient.h"
#include "shell/support/HostDay.h"
#include "standin/SchoolStandIn.h"

namespace test {

// A day at school.
class SchoolDay : public HostDay {
public:
    static constexpr char kHost[] = "http://school.test";

    // An id of People.h.
    explicit SchoolDay(std::string user, std::string settings = "{}");

    engine::Secret TokenOf(const std::string& user) { return m_World.GetTokens().Issue(user); }
    standin::SchoolStandIn& School() { return m_School; }

private:
    void Adapt(engine::Json& deployment) override;
    void ComeBackFromBrowser(const std::string& redirect) override;

    // Added while the members are built, and so ahead of the services in the constructor's body.
    standin::SchoolStandIn& m_School = m_World.Add<standin::SchoolStandIn>();
    const int m_Port = LoopbackClient::FreePort();
    // Kept here so that a connection outlives the call that opened it.
    std::vector<LoopbackClient> m_Visits;
};

}  // namespace test
