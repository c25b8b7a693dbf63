// A family's first days, once for each request that they take, with that request going wrong. A parent who taps on
// whatever button there is must always get on, and the child must keep its name and its save.

#include <gmock/gmock.h>

#include "engine/app/Application.h"
#include "engine/core/Strings.h"
#include "hub/core/Session.h"
#include "hub/support/HubProgram.h"
#include "hub/tokens/ILoginAccessController.h"
#include "profiles/sync/ISyncProfileManager.h"

namespace {

using namespace engine;
using namespace hub;
using standin::Fault;
using test::HubProgram;

class PatientParent {
public:
    // The request of that number goes wrong; a negative one none.
    PatientParent(int number, Fault fault)
        : hub(HubProgram::Servers::Family), m_Number(number), m_Fault(std::move(fault)) {
        hub.Serve([this](const WebRequest& request) {
            if (requests++ == m_Number) {
                m_Fault.where = request.Describe();
                hub.servers.Spoil(m_Fault);
            }
            return hub.servers(request);
        });
    }

    void Start() {
        hub.Start();
        ListenForPages();
    }
    void StartAgain() {
        hub.StartAgain();
        ListenForPages();
    }

    // Until that is so, with a tap now and then. Answers false after a minute.
    bool GoOnUntil(const std::function<bool()>& isDone) {
        for (int taps = 0; taps < 60; ++taps) {
            if (hub.RunUntil(isDone, 1)) return true;
            if (Application::IsQuitting()) {
                StartAgain();
                continue;
            }
            TapOnSomething();
        }
        return false;
    }
    bool Reaches(const std::string& scene) {
        return GoOnUntil([&] { return Scenes::Active().Name() == scene; });
    }

    HubProgram hub;
    int requests = 0;

private:
    void TapOnSomething() {
        if (hub.Sees("Busy")) return;
        if (hub.Sees("Name/Nickname")) hub.Type("Name/Nickname", "Player");
        if (hub.Sees("Age/Years")) hub.Type("Age/Years", "7");
        for (const char* button :
             {"UserChoiceDialog/Ok", "LoginScreen/Retry", "Name/Next", "Age/Next", "panda", "Welcome/Next"}) {
            if (hub.Sees(button)) return hub.Tap(button);
        }
    }
    void ListenForPages() {
        Application::UrlOpened().Add(hub, [this](const std::string& page) {
            if (Contains(page, "response_type=code")) Application::LinkOpened()(hub.Redirect(page, "Solveig"));
        });
    }

    int m_Number;
    Fault m_Fault;
};

// Answers how many requests it took.
int LiveThrough(int number, const Fault& fault) {
    PatientParent parent(number, fault);
    HubProgram& hub = parent.hub;
    const auto names = [&] {
        std::vector<std::string> all;
        for (const auto& child : hub.Manager().ProfileManager->Profiles()) all.push_back(child->Nickname());
        return Join(all, " ");
    };

    parent.Start();
    EXPECT_TRUE(parent.Reaches("OnboardingProfile"));
    hub.RunFor(0.5f);
    hub.Tap("Welcome/Next");
    const bool hasChild = parent.GoOnUntil([&] { return names() == "Player"; });
    if (!hasChild) throw TimeoutError("There is no child");
    const std::string child = hub.Manager().ProfileManager->Profiles().front()->Id();
    hub.saves[child] = "a star";
    EXPECT_TRUE(parent.Reaches("TovariFamilyIslandsOverview"));
    const std::string account = *hub.Manager().LoginAccessController->CurrentUserID();

    std::string outcome;
    hub.Manager().GoToTovariFamilyLoginMenu(
        LoginScreenLaunchData::Actions::Signup, true, false, [&] { outcome = "success"; },
        [&] { outcome = "failure"; });
    EXPECT_TRUE(parent.GoOnUntil([&] { return !outcome.empty(); }));
    EXPECT_EQ(outcome, "success");

    parent.StartAgain();
    EXPECT_TRUE(parent.Reaches("TovariFamilyIslandsOverview"));
    EXPECT_EQ(hub.Manager().LoginAccessController->CurrentUserID(), account);
    EXPECT_FALSE(hub.Manager().Session->Data.IsStubUser());
    EXPECT_EQ(names(), "Player");
    EXPECT_EQ(hub.saves[child], "a star");
    hub.TakeErrors();
    return parent.requests;
}

struct Trouble {
    const char* name;
    Fault fault;
};

class EveryRequestTest : public testing::TestWithParam<Trouble> {};

TEST_P(EveryRequestTest, MayMeetItWithoutHarm) {
    const int requests = LiveThrough(-1, {});
    ASSERT_GT(requests, 10);
    for (int number = 0; number < requests; ++number) {
        SCOPED_TRACE(fmt::format("request {}", number));
        LiveThrough(number, GetParam().fault);
    }
}

INSTANTIATE_TEST_SUITE_P(, EveryRequestTest,
                         testing::Values(Trouble{"AServerThatFails", {.status = 503}},
                                         Trouble{"Rubbish",
                                                 {.status = 200, .body = "<html>Log in to this network</html>"}},
                                         Trouble{"Silence", {.kind = Fault::Kind::Stall}}),
                         [](const auto& info) { return std::string(info.param.name); });

}  // namespace
