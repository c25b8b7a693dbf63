#include "hub/support/FamilyBench.h"

#include "engine/app/Application.h"
#include "engine/core/Json.h"

namespace test {

using namespace engine;

std::string FamilyServers::Deployment() const {
    Json deployment = ParseJson(servers.Deployment("https://family.test"));
    deployment["TovariFamilyProductSettings"]["oauthRedirectUriMobile"] = "duzavur://login";
    return deployment.dump();
}

std::string FamilyServers::Redirect(const std::string& page, const std::string& user) {
    return servers({.url = page + "&user=" + user}).headers.Find("Location").value();
}

void FamilyBench::LogIn(const std::string& user) {
    Application::LinkOpened()(Redirect(user));
    RunFrames(5);
}

}  // namespace test
