#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/Record.h"
#include "engine/web/Url.h"

namespace backend {

enum class IOSBrowserSettings { VisibleStatusBars, Fullscreen };
enum class AndroidBrowserSettings { ExternalBrowserApp, Fullscreen };

struct AdditionalAuthorizationParameter {
    std::string key;
    std::string value;
    ENGINE_FIELDS(key, value)
};

// Where an account server is, and who we are to it.
struct OAuthSettings {
    engine::FormFields AdditionalAuthorizationParameters() const;
    OAuthSettings Clone() const;

    // Older files hold the redirect address in two pieces. Reading and writing the record calls these.
    void OnBeforeSerialize();
    void OnAfterDeserialize();

    std::string authorizationEndpoint;
    std::string tokenEndpoint;
    std::string revokeTokenEndpoint;
    std::vector<std::string> scope{"public"};
    std::vector<AdditionalAuthorizationParameter> additionalAuthorizationParameters;
    bool disablePKCE = false;
    std::string clientId;
    engine::Secret clientSecret;
    // A text among the resources, which the browser shows after a login. Left empty, it is a plain page of ours.
    std::string redirectHtmlPage;
    std::string redirectUri;
    std::string customUriScheme;
    std::string redirectPath;
    // The page that makes the browser forget its login.
    std::string sessionDestructionEndpoint;
    IOSBrowserSettings iOSBrowserSettings = IOSBrowserSettings::VisibleStatusBars;
    AndroidBrowserSettings androidBrowserSettings = AndroidBrowserSettings::ExternalBrowserApp;
    ENGINE_FIELDS(authorizationEndpoint, tokenEndpoint, revokeTokenEndpoint, scope, additionalAuthorizationParameters,
                  disablePKCE, clientId, clientSecret, redirectHtmlPage, redirectUri, customUriScheme, redirectPath,
                  sessionDestructionEndpoint, iOSBrowserSettings, androidBrowserSettings)
};

// Shared, so that a change of language or kind of user reaches the next login.
using OAuthSettingsPtr = std::shared_ptr<OAuthSettings>;

}  // namespace backend

template <>
struct engine::FieldKind<backend::OAuthSettings> {
    static void Read(const FieldReader& in, backend::OAuthSettings& settings);
    static void Write(FieldWriter& out, backend::OAuthSettings settings);
};
