/*
 * Sets up the services of a school's world and plays the browser's return from a sign-in. Adapt
 * writes a redirect address on this machine into the deployment, and ComeBackFromBrowser later
 * sends its request to that same port.
 */
#include "shell/support/SchoolDay.h"

#include "engine/core/Json.h"
#include "engine/web/Url.h"
#include "standin/AccountStandIn.h"
#include "standin/StudioStandIns.h"

namespace test {

using namespace engine;

SchoolDay::SchoolDay(std::string user, std::string settings)
    : HostDay("school", kHost, std::move(user), std::move(settings)) {
    m_World.Add<standin::AccountStandIn>();
    m_World.Add<standin::OnlineSchool>();
    m_World.Add<standin::ReleasesStandIn>();
    // Last, when the services are added and the members built. During HostDay's constructor a
    // virtual call would not reach this class's Adapt.
    Begin();
}

void SchoolDay::Adapt(Json& deployment) {
    deployment["BackendScriptableInstaller"]["oAuthOverrideSettings"]["desktopRedirectUri"] =
        "http://127.0.0.1:" + std::to_string(m_Port);
}

void SchoolDay::ComeBackFromBrowser(const std::string& address) {
    const Url redirect = Url::Parse(address).value();
    m_Visits.emplace_back(m_Port).Send("GET " + redirect.path + "?" + redirect.query +
                                       " HTTP/1.1\r\nHost: localhost\r\n\r\n");
}

}  // namespace test
