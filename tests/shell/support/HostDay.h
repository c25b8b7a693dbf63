#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/support/TestKeyring.h"
#include "shell/support/TestApp.h"
#include "standin/CloudStandIn.h"
#include "standin/StandIn.h"

namespace test {

// The whole program in a host's world, against the stand-in for its servers, with a user who takes whatever the screen
// offers. The test says what the servers do. A derived day adds their services, and then begins.
class HostDay : public TestApp {
public:
    virtual ~HostDay() = default;

    // Since the start, as "GET /api/v2/groups".
    std::vector<std::string> requests;
    // Strikes the request of that number, and those after it if it strikes more often.
    void Spoil(std::size_t request, standin::Fault fault) { m_Fault = {request, std::move(fault)}; }
    void Mend();
    // A login's, and each child's: those that are granted from now on.
    void LetTokensLast(int seconds) { m_World.LetTokensLast(seconds); }

    // Starts the program anew, on the same files, when the login has expired.
    void ComeBackLater();
    // The same at once, after the program was killed.
    void SurvivePowerCut();
    // Does one thing that brings the user nearer to `wish`, if the screen offers any: a button's path, or a page to log
    // in on. Answers whether it did. A program that has quit is started again.
    virtual bool Act(const std::vector<std::string>& wishes);
    // Until that is so, or that scene in front; the servers are mended when it takes too long.
    void GoOnUntil(const std::function<bool()>& condition, const std::vector<std::string>& wishes);
    void GoTo(const std::string& scene, const std::vector<std::string>& wishes) {
        GoOnUntil([&] { return SceneName() == scene; }, wishes);
    }
    const standin::CloudStandIn& Cloud() const { return m_Cloud; }
    // The desktop's.
    TestKeyring& Keyring() const { return *m_Keyring; }
    // The longest time, in seconds, in which the user could do nothing.
    float LongestWait() const { return m_LongestWait; }

protected:
    // The address begins that of every service. `settings` is what else the deployment says.
    HostDay(std::string host, std::string address, std::string user, std::string settings = "{}");

    void Begin();
    // Points the program at the services, and says how it hears of a login.
    virtual void Adapt(engine::Json& deployment) = 0;
    virtual void ComeBackFromBrowser(const std::string& redirect) = 0;

    // Who sits before the browser.
    std::string m_User;
    standin::StandIn m_World;
    standin::CloudStandIn& m_Cloud = m_World.Add<standin::CloudStandIn>();

private:
    bool TryTap(const std::string& path);
    void TapToPress(const std::string& path);
    bool LogInOn(const std::string& page);

    std::string m_Host;
    std::string m_Address;
    std::string m_Settings;
    std::optional<std::pair<std::size_t, standin::Fault>> m_Fault;
    std::deque<std::string> m_Pages;
    engine::Subscription m_Browser;
    float m_LongestWait = 0;
    std::shared_ptr<TestKeyring> m_Keyring = std::make_shared<TestKeyring>();
};

}  // namespace test
