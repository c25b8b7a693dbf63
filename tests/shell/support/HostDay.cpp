#include "shell/support/HostDay.h"

#include "engine/app/Application.h"
#include "engine/app/CommandLine.h"
#include "engine/canvas/CanvasRect.h"
#include "engine/canvas/Probe.h"
#include "engine/canvas/ScrollView.h"
#include "engine/core/Json.h"
#include "engine/core/Strings.h"
#include "engine/core/Time.h"
#include "framework/settings/Deployment.h"

namespace test {

using namespace engine;

namespace {

constexpr BenchSettings kFewFrames{.framesPerSecond = 10};
// Each day begins alike.
constexpr std::chrono::sys_days kMorning{std::chrono::year{2027} / 3 / 1};

}  // namespace

HostDay::HostDay(std::string host, std::string address, std::string user, std::string settings)
    : TestApp(kFewFrames),
      m_User(std::move(user)),
      m_Host(std::move(host)),
      m_Address(std::move(address)),
      m_Settings(std::move(settings)) {
    Time::SetUtcNow(kMorning);
    Serve([this](const WebRequest& request) {
        const std::size_t number = requests.size();
        requests.push_back(request.method + " " + request.url.substr(m_Address.size()));
        // Requests count from 0, and this one is already in the log, so a fault planned for
        // `requests.size()` strikes the next to come.
        if (m_Fault && m_Fault->first == number) m_World.Spoil(m_Fault->second);
        return m_World(request);
    });
}

void HostDay::Mend() {
    // Drops both the fault that is still waiting for its request and those already at work in the
    // servers.
    m_Fault.reset();
    m_World.ClearFaults();
}

void HostDay::ComeBackLater() {
    // Read before the restart and set again after it, so that the new start finds the later hour
    // whatever the restart does to the clock.
    const auto later = Time::UtcNow() + std::chrono::hours(2);
    Restart();
    Time::SetUtcNow(later);
    Begin();
}

void HostDay::SurvivePowerCut() {
    const auto now = Time::UtcNow();
    CutPower();
    Time::SetUtcNow(now);
    Begin();
}

void HostDay::Begin() {
    CommandLine::Read(std::vector<std::string>{"--online"});
    m_Pages.clear();
    m_Browser = Application::UrlOpened().Subscribe([this](const std::string& url) {
        if (Contains(url, "/oauth/authorize")) m_Pages.push_back(url);
    });
    Json deployment = ParseJson(m_World.Deployment(m_Address));
    deployment["AppContextScriptableInstaller"]["serviceLayer"] = m_Host;
    Adapt(deployment);
    // The test's own settings come last, so they win over what the host and `Adapt` have written;
    // a null in them removes an entry.
    deployment.merge_patch(ParseJson(m_Settings));
    framework::Deployment::Use(deployment.dump());
    SecretStore::UseKeyring(m_Keyring);
    Start("");
}

bool HostDay::Act(const std::vector<std::string>& wishes) {
    if (Application::IsQuitting()) {
        ComeBackLater();
        return true;
    }
    if (!m_Pages.empty()) {
        // A page that failed stays for the next try, and even a failed try counts as something
        // done.
        if (LogInOn(m_Pages.back())) m_Pages.clear();
        return true;
    }
    // There is hope while a wheel turns, and its button would only give up.
    if (Sees("ChoiceDialog/Progress")) return false;
    // The first button that can be pressed ends the search, so the order of the wishes is their
    // priority.
    return std::ranges::any_of(wishes, [this](const std::string& path) { return Sees(path) && TryTap(path); });
}

void HostDay::GoOnUntil(const std::function<bool()>& condition, const std::vector<std::string>& wishes) {
    constexpr float kStep = 0.5f;
    constexpr float kMostSeconds = 60;
    float waited = 0;
    for (float time = 0; !condition() && time < 2 * kMostSeconds; time += kStep) {
        // Mends once, after 60 of at most 120 seconds; the half-second steps are exact in a float,
        // so the comparison hits. Running out of time raises nothing, so the caller has to check
        // the result.
        if (time == kMostSeconds) Mend();
        waited = Act(wishes) ? 0 : waited + kStep;
        m_LongestWait = std::max(m_LongestWait, waited);
        RunFor(kStep);
    }
}

// Answers whether the user has left the page. If it shows an error, they load it again, unless it says no.
bool HostDay::LogInOn(const std::string& page) {
    try {
        // Asks the servers directly, as a browser would, so this is neither in `requests` nor
        // counted for a planned fault.
        const WebResponse answer = m_World({.url = page + "&user=" + m_User});
        const std::optional<std::string> redirect = answer.headers.Find("Location");
        if (redirect) ComeBackFromBrowser(*redirect);
        return redirect || answer.status == HttpStatusCode::Forbidden;
    } catch (const Error&) {
        return false;
    }
}

// Something may lie on top.
bool HostDay::TryTap(const std::string& path) {
    try {
        TapToPress(path);
        return true;
    } catch (const Error&) {
        return false;
    }
}

// With touches blocked, the first tap only goes there.
void HostDay::TapToPress(const std::string& path) {
    if (!Sees("TouchBlocker")) return Tap(path);
    CanvasRect& button = Probe::Find(path);
    ScrollView::Reveal(button);
    // Measured only after scrolling, which may move the button; both taps then go to this same
    // place.
    const Vector2 place = button.Pen().Bounds().Center();
    for (int taps = 0; taps < 2; ++taps) Tap(place);
}

}  // namespace test
