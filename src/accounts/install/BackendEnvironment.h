#pragma once

#include <string>

#include "backend/oauth/OAuthSettings.h"
#include "framework/core/StandaloneScriptableInstaller.h"

namespace accounts {

// A backend's address in parts, for whoever sets up a deployment. No service reads it.
struct BackendEnvironment {
    std::string scheme = "https";
    std::string subdomain;
    std::string domain;
    std::string topLevelDomain;
    std::string port;
    std::string url;
    std::string path;
    ENGINE_FIELDS(scheme, subdomain, domain, topLevelDomain, port, url, path)
};

// Holds the settings of another account server, and binds nothing. For a build that sets one up; ours doesn't.
struct OAuthSettingsOverrideInstaller : framework::IInstaller {
    void InstallBindings(engine::Container&) const override {}

    backend::OAuthSettings oAuthSettings;
};

}  // namespace accounts
