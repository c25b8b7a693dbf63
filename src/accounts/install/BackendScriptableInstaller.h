#pragma once

#include <string>
#include <string_view>

#include "accounts/login/ConnectionChecker.h"
#include "backend/login/BackendSettings.h"
#include "backend/login/LoginAccessController.h"
#include "backend/stubs/BackendStub.h"
#include "framework/core/StandaloneScriptableInstaller.h"

namespace accounts {

// Values of their own, since a deployment may leave a browser as the OAuth settings have it.
enum class IOSBrowserOverrideSettings { Default = -1, VisibleStatusBars = 0, Fullscreen = 1 };
enum class AndroidBrowserOverrideSettings { Default = -1, ExternalBrowserApp = 0, Fullscreen = 1 };

// Binds the login session with the user backend behind it: the real one, or in the "Offline" mode a school in memory.
// Everybody who asks for an ILoginAccessController gets the multiplexer. Of these settings, the container's own are
// used where it has them.
class BackendScriptableInstaller : public framework::StandaloneScriptableInstaller<backend::ILoginAccessController> {
public:
    struct Settings {
        // Whether the services are in memory. The installer says so, in the container's settings.
        bool useStubs = false;
        bool useDevBackend = false;
        bool isDev = false;
        ENGINE_FIELDS(useStubs, useDevBackend, isDev)
    };

    // How a login comes back where the account server's usual answer to us doesn't arrive.
    struct OAuthOverrideSettings {
        std::string desktopRedirectUri = "http://127.0.0.1:12345";
        // Who a development build on a phone is.
        std::string devMobileClientId;
        engine::Secret devMobileClientSecret;
        std::string productionHost = "accounts.invalid";
        std::string developmentHost = "development.accounts.invalid";
        ENGINE_FIELDS(desktopRedirectUri, devMobileClientId, devMobileClientSecret, productionHost, developmentHost)
    };

    // What the deployment says under "BackendScriptableInstaller", "BackendSettings" and "ConnectionChecker".
    static BackendScriptableInstaller Load();

    // As `BrowserUtils::kThisPlatform` has them.
    static bool IsDesktopPlayerOrEditor(std::string_view platform);
    static bool IsOffline(engine::Container& container);

    void InstallBindings(engine::Container& container) const override;
    // For this platform and this kind of build.
    void OverrideOAuthSettings(std::string_view platform);

    Settings installerSettings;
    ConnectionChecker::Settings connectionCheckerSettings;
    backend::LoginAccessController::Settings loginAccessSettings;
    backend::BackendSettings settings;
    IOSBrowserOverrideSettings iosBrowserSettings = IOSBrowserOverrideSettings::Default;
    AndroidBrowserOverrideSettings androidBrowserSettings = AndroidBrowserOverrideSettings::Default;
    OAuthOverrideSettings oAuthOverrideSettings;
    backend::BackendStub backendStub;
    backend::AuthenticatorStub authenticatorStub;
    backend::NetworkStub networkStub;
    ENGINE_FIELDS(installerSettings, loginAccessSettings, iosBrowserSettings, androidBrowserSettings,
                  oAuthOverrideSettings, backendStub, authenticatorStub, networkStub)

private:
    void TakeSettingsFrom(engine::Container& container);
    void OverrideBrowsers();
    void Bind(engine::Container& container) const;
    void BindOfflineServices(engine::Container& container) const;
    void BindOnlineServices(engine::Container& container, backend::OAuthSettingsPtr oAuthSettings) const;
};

}  // namespace accounts
