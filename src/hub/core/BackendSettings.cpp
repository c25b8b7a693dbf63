#include "hub/core/BackendSettings.h"

#include <fmt/core.h>

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/core/Strings.h"
#include "framework/settings/SettingsAsset.h"

namespace hub {
namespace {

using namespace engine;

// In the order of the enum.
constexpr std::array<std::string_view, 5> kNames{"production", "experimental", "stage", "qa", "stub"};

const framework::SettingsAsset<EnvironmentSetting> environmentSetting{"EnvironmentSetting"};

}  // namespace

EnvironmentSetting EnvironmentSetting::Load() {
    return environmentSetting.Load();
}

std::string_view NameOf(BackendEnvironment environment) {
    const auto index = static_cast<std::size_t>(environment);
    if (index >= kNames.size()) throw ArgumentError(fmt::format("There is no backendEnvironment {}", index));
    return kNames[index];
}

std::optional<BackendEnvironment> ParseBackendEnvironment(std::string_view name) {
    const auto found = std::ranges::find(kNames, name);
    if (found == kNames.end()) return std::nullopt;
    return static_cast<BackendEnvironment>(found - kNames.begin());
}

backend::OAuthSettings BackendSettings::DefaultOAuthSettings() {
    return {.authorizationEndpoint = "https://accounts.tovari.invalid/oauth/authorize",
            .tokenEndpoint = "https://accounts.tovari.invalid/oauth/token",
            .revokeTokenEndpoint = "https://accounts.tovari.invalid/oauth/revoke",
            .scope = {"openid", "device_sso"},
            .sessionDestructionEndpoint = "https://accounts.tovari.invalid/oauth/logout"};
}

void BackendSettings::SetBackendEnvironment(BackendEnvironment environment) {
    backendEnvironment = environment;
    if (environment != BackendEnvironment::production) UpdateEndPoints(environment);
}

void BackendSettings::UpdateEndPoints(BackendEnvironment environment) {
    std::vector<std::string*> addresses{&loginEndPoint,
                                        &signupEndPoint,
                                        &authenticateEndPoint,
                                        &userDataEndPoint,
                                        &splitToolEndPoint,
                                        &tovariEventEndPoint,
                                        &deleteAccountEndpoint,
                                        &oauthSettings.authorizationEndpoint,
                                        &oauthSettings.tokenEndpoint,
                                        &oauthSettings.revokeTokenEndpoint};
    if (environment == BackendEnvironment::stage) addresses.push_back(&cdnEndpoint);
    for (std::string* address : addresses) *address = ConvertEndpoint(std::move(*address), environment);
}

std::string BackendSettings::ConvertEndpoint(std::string address, BackendEnvironment environment) const {
    const std::size_t dot = productionDomain.rfind('.');
    if (dot == std::string::npos) return address;
    const std::string name = productionDomain.substr(0, dot);
    return ReplaceAll(address, productionDomain,
                      fmt::format("{}-{}{}", name, NameOf(environment), productionDomain.substr(dot)));
}

void BackendSettings::SetSplitToolEnv(SplitToolEnv value) {
    if (std::ranges::count(splitToolEndpoints, value, &SplitToolEnvMapping::env) > 1) {
        throw InvalidOperationError("The settings have two remote configurations for one environment");
    }
    splitToolEnv = value;
    const auto found = std::ranges::find(splitToolEndpoints, value, &SplitToolEnvMapping::env);
    if (found != splitToolEndpoints.end() && !found->endpoint.empty()) {
        splitToolEndPoint = found->endpoint;
    } else if (value == SplitToolEnv::Production) {
        Log::Error("There is no remote configuration for production, so its address stays as it is");
    } else {
        Log::Info("Endpoint not set for env, defaulting to prod");
        SetSplitToolEnv(SplitToolEnv::Production);
    }
}

}  // namespace hub
