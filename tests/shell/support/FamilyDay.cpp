/*
 * Adds the family's services to a host's day, passes the parents' gate by typing a year, and hands
 * a finished login back to the program as an opened link.
 */
#include "shell/support/FamilyDay.h"

#include "engine/app/Application.h"
#include "engine/core/Errors.h"
#include "engine/core/Json.h"
#include "hub/core/BackendSettings.h"

namespace test {

// `Begin` calls the virtual `Adapt`, which reads `m_StartsWithoutServers`, so it has to wait until
// the base and these members are built.
FamilyDay::FamilyDay(std::string parent, std::string settings, std::string otherParent, int startsWithoutServers)
    : HostDay("family", "https://family.test", std::move(parent), std::move(settings)),
      family(m_World.Add<standin::FamilyStandIn>()),
      m_OtherParent(std::move(otherParent)),
      m_StartsWithoutServers(startsWithoutServers) {
    Begin();
}

bool FamilyDay::Act(const std::vector<std::string>& wishes) {
    if (!Sees("ParentsGateDialog/Year")) return HostDay::Act(wishes);
    try {
        Type("ParentsGateDialog/Year", "1980");
        return true;
    } catch (const engine::MissingObjectError&) {
        // It is closing, or something else lies on top.
        return HostDay::Act(wishes);
    }
}

void FamilyDay::Adapt(engine::Json& deployment) {
    engine::Json& product = deployment["TovariFamilyProductSettings"];
    product["oauthRedirectUriMobile"] = "duzavur://login";
    // Counts down once for each start: with 2, the first and second use the stub and the third
    // goes to the servers.
    if (m_StartsWithoutServers-- > 0) {
        product["backendSettings"]["backendEnvironment"] = static_cast<int>(hub::BackendEnvironment::stub);
    }
}

void FamilyDay::ComeBackFromBrowser(const std::string& redirect) {
    // The page has already been answered for the current user, so the swap only decides who logs
    // in next.
    if (!m_OtherParent.empty()) std::swap(m_User, m_OtherParent);
    engine::Application::LinkOpened()(redirect);
}

}  // namespace test
