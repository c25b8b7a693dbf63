#pragma once

#include <deque>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/support/LoopbackClient.h"
#include "shell/support/TestApp.h"
#include "standin/StandIn.h"

namespace test {

// The whole program at school, against the stand-in for its servers, with a user who takes whatever the screen offers.
// The test says who that is, and what the servers do.
class SchoolDay : public TestApp {
public:
    static constexpr char kHost[] = "http://school.test";

    // An id of People.h.
    explicit SchoolDay(std::string user);

    // Since the start, as "GET /api/v2/groups".
    std::vector<std::string> requests;
    // Strikes the request of that number, and those after it if it strikes more often.
    void Spoil(std::size_t request, standin::Fault fault) { m_Fault = {request, std::move(fault)}; }

    void Mend();
    engine::Secret TokenOf(const std::string& user) { return m_World.GetTokens().Issue(user); }

    // Starts the program anew, on the same files, when the login has expired.
    void ComeBackLater();
    // Does one thing that brings the user nearer to `wish`, if the screen offers any: a button's path, or a page to log
    // in on. Answers whether it did.
    bool Act(const std::vector<std::string>& wishes);
    // Until that scene is in front; the servers are mended when it takes too long.
    void GoTo(const std::string& scene, const std::vector<std::string>& wishes);
    // The longest time, in seconds, in which the user could do nothing.
    float LongestWait() const { return m_LongestWait; }

private:
    void Begin();
    bool TryTap(const std::string& path);

    std::string m_User;
    const int m_Port = LoopbackClient::FreePort();
    standin::StandIn m_World;
    std::optional<std::pair<std::size_t, standin::Fault>> m_Fault;
    std::deque<std::string> m_Pages;
    std::vector<LoopbackClient> m_Visits;
    engine::Subscription m_Browser;
    float m_LongestWait = 0;
};

}  // namespace test
