#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "backend/oauth/OAuthSettings.h"
#include "engine/core/Record.h"
#include "hub/core/IEndPointSettings.h"

namespace hub {

// The servers that the hub talks to. Saved sessions hold the numbers, and host names the names.
enum class BackendEnvironment { production, experimental, stage, qa, stub };

std::string_view NameOf(BackendEnvironment environment);
// Exactly as NameOf has it, else none.
std::optional<BackendEnvironment> ParseBackendEnvironment(std::string_view name);

// Of the remote configuration.
enum class SplitToolEnv { Development, Production, QA };

struct SplitToolEnvMapping {
    SplitToolEnv env = SplitToolEnv::Production;
    std::string endpoint;
    ENGINE_FIELDS(env, endpoint)
};

// A remote configuration beside that of the BackendSettings, for tools that need only this address.
struct EnvironmentSetting {
    static EnvironmentSetting Load();

    std::string SplitToolEndpoint;
    ENGINE_FIELDS(SplitToolEndpoint)
};

// Every address of the family's servers. They are those of `production` until another environment is set, which moves
// them to its hosts. Left alone, none of them leads anywhere, and the hub runs on its stubs.
struct BackendSettings : IEndPointSettings {
    const std::string& AuthenticateEndPoint() const override { return authenticateEndPoint; }
    const std::string& UserDataEndPoint() const override { return userDataEndPoint; }
    const std::string& TokenEndPoint() const override { return oauthSettings.tokenEndpoint; }
    const std::string& UsernameAvailableEndPoint() const override { return usernameAvailableEndPoint; }
    const std::string& FamilyServiceRoute() const override { return familyServiceRoute; }
    const std::string& TokenExchangeAudience() const override { return tokenExchangeAudience; }
    // The hub's login pages are made for a whole screen.
    bool UseFullScreenBrowser() const { return true; }

    // The first environment but `production` decides the addresses for good.
    void SetBackendEnvironment(BackendEnvironment environment);
    void UpdateEndPoints(BackendEnvironment environment);
    // Puts "name-stage.suffix" for "name.suffix". An address elsewhere stays as it is.
    std::string ConvertEndpoint(std::string address, BackendEnvironment environment) const;
    // Takes the address that `splitToolEndpoints` has for it, or else that of Production.
    // Two for the same one are an InvalidOperationError.
    void SetSplitToolEnv(SplitToolEnv value);

    BackendEnvironment backendEnvironment = BackendEnvironment::stub;
    // Both pages take more parameters, so their addresses have some already.
    std::string loginEndPoint = "https://accounts.tovari.invalid/oauth/authorize?page=login";
    std::string signupEndPoint = "https://accounts.tovari.invalid/oauth/authorize?page=signup";
    std::string userDataEndPoint = "https://family.tovari.invalid/users";
    std::string authenticateEndPoint = "https://family.tovari.invalid/authenticate";
    std::string splitToolEndPoint = "https://config.tovari.invalid/configuration";
    std::string tovariEventEndPoint = "https://events.tovari.invalid/events";
    std::string deleteAccountEndpoint = "https://accounts.tovari.invalid/delete-account";
    std::string usernameAvailableEndPoint = "https://family.tovari.invalid/username-available";
    std::string familyServiceRoute = "https://family.tovari.invalid/users";
    std::string tokenExchangeAudience = "https://www.tovari.invalid/rest";
    backend::OAuthSettings oauthSettings = DefaultOAuthSettings();
    std::string cdnEndpoint = "https://images.tovari.invalid/";
    // Passes on what parents write.
    std::string feedbackRelayEndpoint = "https://feedback.tovari.invalid";
    bool useAnalytics = false;
    SplitToolEnv splitToolEnv = SplitToolEnv::Production;
    std::vector<SplitToolEnvMapping> splitToolEndpoints{{SplitToolEnv::Production, splitToolEndPoint}};
    // The hosts of `production` end in this: a name, a dot and a suffix.
    std::string productionDomain = "tovari.invalid";
    ENGINE_FIELDS(backendEnvironment, loginEndPoint, signupEndPoint, userDataEndPoint, authenticateEndPoint,
                  splitToolEndPoint, tovariEventEndPoint, deleteAccountEndpoint, usernameAvailableEndPoint,
                  familyServiceRoute, tokenExchangeAudience, oauthSettings, cdnEndpoint, feedbackRelayEndpoint,
                  useAnalytics, splitToolEnv, splitToolEndpoints, productionDomain)

private:
    static backend::OAuthSettings DefaultOAuthSettings();
};

}  // namespace hub
