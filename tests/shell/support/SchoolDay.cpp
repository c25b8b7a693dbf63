#include "shell/support/SchoolDay.h"

#include "engine/app/Application.h"
#include "engine/core/Json.h"
#include "engine/core/Strings.h"
#include "engine/core/Time.h"
#include "framework/settings/Deployment.h"
#include "standin/AccountStandIn.h"
#include "standin/CloudStandIn.h"
#include "standin/SchoolStandIn.h"
#include "standin/StudioStandIns.h"

namespace test {

using namespace engine;

namespace {

constexpr BenchSettings kFewFrames{.framesPerSecond = 10};

}  // namespace

SchoolDay::SchoolDay(std::string user) : TestApp(kFewFrames), m_User(std::move(user)) {
    m_World.Add<standin::AccountStandIn>();
    m_World.Add<standin::CloudStandIn>();
    m_World.Add<standin::SchoolStandIn>();
    m_World.Add<standin::OnlineSchool>();
    m_World.Add<standin::ReleasesStandIn>();
    Serve([this](const WebRequest& request) {
        const std::size_t number = requests.size();
        requests.push_back(request.method + " " + std::string(request.url.substr(sizeof(kHost) - 1)));
        if (m_Fault && m_Fault->first == number) m_World.Spoil(m_Fault->second);
        return m_World(request);
    });
    Begin();
}

void SchoolDay::Mend() {
    m_Fault.reset();
    m_World.ClearFaults();
}

void SchoolDay::ComeBackLater() {
    const auto later = Time::UtcNow() + std::chrono::hours(2);
    Restart();
    Time::SetUtcNow(later);
    Begin();
}

void SchoolDay::Begin() {
    m_Browser = Application::UrlOpened().Subscribe([this](const std::string& url) {
        if (Contains(url, "/oauth/authorize")) m_Pages.push_back(url);
    });
    Json deployment = ParseJson(m_World.Deployment(kHost));
    deployment["AppContextScriptableInstaller"]["serviceLayer"] = "school";
    deployment["BackendScriptableInstaller"]["oAuthOverrideSettings"]["desktopRedirectUri"] =
        "http://127.0.0.1:" + std::to_string(m_Port);
    framework::Deployment::Use(deployment.dump());
    Start("");
}

bool SchoolDay::Act(const std::vector<std::string>& wishes) {
    if (!m_Pages.empty()) {
        const std::string page = std::exchange(m_Pages, {}).back();
        const WebResponse answer = m_World({.url = page + "&user=" + m_User});
        const Url redirect = Url::Parse(answer.headers.Find("Location").value()).value();
        m_Visits.emplace_back(m_Port).Send("GET " + redirect.path + "?" + redirect.query +
                                           " HTTP/1.1\r\nHost: localhost\r\n\r\n");
        return true;
    }
    // There is hope while a wheel turns, and its button would only give up.
    if (Sees("ChoiceDialog/Progress")) return false;
    return std::ranges::any_of(wishes, [this](const std::string& path) { return Sees(path) && TryTap(path); });
}

void SchoolDay::GoTo(const std::string& scene, const std::vector<std::string>& wishes) {
    constexpr float kStep = 0.5f;
    constexpr float kMostSeconds = 60;
    float waited = 0;
    for (float time = 0; SceneName() != scene && time < 2 * kMostSeconds; time += kStep) {
        if (time == kMostSeconds) Mend();
        waited = Act(wishes) ? 0 : waited + kStep;
        m_LongestWait = std::max(m_LongestWait, waited);
        RunFor(kStep);
    }
}

// Something may lie on top.
bool SchoolDay::TryTap(const std::string& path) {
    try {
        Tap(path);
        return true;
    } catch (const Error&) {
        return false;
    }
}

}  // namespace test
