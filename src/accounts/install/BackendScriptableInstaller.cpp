/*
 * Binds the login controllers, the OAuth settings and the user services into a container, with
 * either in-memory stubs or services that call a host. An install works on a copy of the
 * installer: it takes over the settings that the container has, adjusts redirect, endpoints and
 * browsers, and binds last, so that the services get the final values. The name of the container's
 * LoginAccessMode chooses between the two sets, so the mode has to be bound before this runs.
 */
#include "accounts/install/BackendScriptableInstaller.h"

#include <limits>
#include <memory>

#include "accounts/base/LoginAccessMode.h"
#include "accounts/base/UserTypeManager.h"
#include "accounts/install/BackendBinders.h"
#include "accounts/install/OAuthManagerStub.h"
#include "accounts/install/OfflineSchool.h"
#include "accounts/login/LoginAccessControllerMultiplexer.h"
#include "accounts/login/StudentLoginAccessController.h"
#include "accounts/login/TeacherLoginAccessController.h"
#include "accounts/login/UserServiceAdapter.h"
#include "accounts/sync/ProfileCloudStorageService.h"
#include "backend/oauth/Browser.h"
#include "backend/oauth/OAuthManager.h"
#include "backend/oauth/OAuthenticator.h"
#include "backend/stubs/ServiceStubs.h"
#include "backend/users/UserServices.h"
#include "engine/core/Guarded.h"
#include "engine/core/Log.h"
#include "engine/core/Strings.h"
#include "engine/os/SecretStore.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "framework/core/BuildEnv.h"
#include "framework/settings/SettingsAsset.h"

namespace accounts {

using namespace engine;
using namespace backend;
using framework::IAuthenticable;
using framework::IAuthenticator;

namespace {

const framework::SettingsAsset<BackendScriptableInstaller> installerAsset{"BackendScriptableInstaller", [] {
                                                                              BackendScriptableInstaller installer;
                                                                              installer.backendStub = OfflinePeople();
                                                                              return installer;
                                                                          }};

template <class T>
void BindValue(Container& container, const T& value) {
    // Binds a copy, so changes to the bound object don't reach the installer's own value.
    container.BindInstance(std::make_shared<T>(value));
}

template <class T>
void TakeBound(Container& container, T& value) {
    // Without a bound T the value stays as the installer has it.
    if (const T* bound = container.TryResolve<T>()) value = *bound;
}

std::shared_ptr<OAuthManagerStub> OfflineManager() {
    const auto manager = std::make_shared<OAuthManagerStub>();
    // It never expires: offline, nobody could renew it.
    manager->token = std::make_shared<AuthorizationToken>(
        Secret(LoginAccessMode::kTokenWithoutAccount), std::numeric_limits<int>::max(), Secret(), "public", "Bearer");
    manager->token->StampIfUnstamped();
    return manager;
}

// On an object that outlives every scene, since a link may come at any time.
OAuthManager& CreateOAuthManager(OAuthSettingsPtr settings) {
    OAuthManager& manager = OAuthManager::AddTo(Scenes::Kept().CreateObject("DeepLinkReceiver"));
    manager.OverrideSettings(std::move(settings));
    return manager;
}

void BindLoginControllers(Container& container) {
    // The plain controller is reserved for the multiplexer and the student and teacher
    // controllers. Without that restriction, others who ask for ILoginAccessController would find
    // two bindings, the plain controller and the multiplexer.
    container.Bind<UserServiceAdapter>().OnlyAs<IUserService<IUserInfo>>().OnlyFor<LoginAccessController>();
    container.Bind<LoginAccessController>()
        .OnlyAs<ILoginAccessController>()
        .OnlyFor<LoginAccessControllerMultiplexer, StudentLoginAccessController, TeacherLoginAccessController>();
    container.Bind<StudentLoginAccessController>();
    container.Bind<TeacherLoginAccessController>();
    container.Bind<LoginAccessControllerMultiplexer>().As<ILoginAccessController, ILoginAccessForceLogoutController>();
}

}  // namespace

BackendScriptableInstaller BackendScriptableInstaller::Load() {
    BackendScriptableInstaller installer = installerAsset.Load();
    // Neither this nor the connection checker's settings are among the installer's ENGINE_FIELDS,
    // so both are loaded separately, after the installer that they are put into.
    installer.settings = BackendSettings::Load();
    installer.connectionCheckerSettings = ConnectionChecker::Settings::Load();
    return installer;
}

// Whatever isn't exactly one of the two phone names counts as desktop, including an empty name or
// "Android" with a capital.
bool BackendScriptableInstaller::IsDesktopPlayerOrEditor(std::string_view platform) {
    return platform != "android" && platform != "ios";
}

// A container without a LoginAccessMode counts as online. Case doesn't matter, so "offline"
// matches too.
bool BackendScriptableInstaller::IsOffline(Container& container) {
    const auto* const mode = container.TryResolve<LoginAccessMode>();
    return mode && EqualsIgnoreCase(mode->name, "Offline");
}

void BackendScriptableInstaller::InstallBindings(Container& container) const {
    // Changes the container's own settings object in place, so that others who read useStubs there
    // see the same choice as this installer.
    if (auto* const shared = container.TryResolve<Settings>()) shared->useStubs = IsOffline(container);
    // The overrides below go into a copy, since this method is const and the installer should keep
    // its loaded values for another install.
    BackendScriptableInstaller copy = *this;
    // Has to come before the overrides: it replaces the settings as a whole, and a redirect or
    // browser set earlier would be lost with them.
    copy.TakeSettingsFrom(container);
    // Set again on the copy, because the container may have no Settings of its own, and then the
    // copy still carries the loaded useStubs.
    copy.installerSettings.useStubs = IsOffline(container);
    copy.OverrideOAuthSettings(BrowserUtils::kThisPlatform);
    copy.OverrideBrowsers();
    copy.Bind(container);
    Log::Info("===> BackendScriptableInstaller redirectUri: " + copy.settings.oauthSettings.redirectUri);
}

// The desktop case goes first, so a development build on a desktop gets the desktop redirect and
// keeps its client id. A phone build without isDev keeps the redirect that it was configured with.
void BackendScriptableInstaller::OverrideOAuthSettings(std::string_view platform) {
    OAuthSettings& oauth = settings.oauthSettings;
    if (IsDesktopPlayerOrEditor(platform)) {
        oauth.redirectUri = oAuthOverrideSettings.desktopRedirectUri;
        Log::Info("===> BackendScriptableInstaller redirect uri isDesktopPlayerOrEditor override " + oauth.redirectUri);
    } else if (installerSettings.isDev) {
        Guarded("overriding the uri scheme of the login", [&] {
            oauth.redirectUri =
                framework::BuildEnv::GetPref("BUILD_CUSTOM_URI_SCHEME").value_or("") + "://oauth/callback";
            oauth.clientId = oAuthOverrideSettings.devMobileClientId;
            oauth.clientSecret = oAuthOverrideSettings.devMobileClientSecret;
            Log::Info("===> BackendScriptableInstaller redirect uri installerSettings.isDev override " +
                      oauth.redirectUri);
        });
    }
    // Independent of platform and isDev: a desktop build with useDevBackend has its endpoints
    // moved as well.
    if (!installerSettings.useDevBackend) return;
    // Only the host part is exchanged, so paths stay as configured. The default development host
    // ends in the production host, so a second pass over the same strings would add the prefix
    // twice. Run this once for each set of endpoints.
    for (std::string* endpoint :
         {&oauth.authorizationEndpoint, &oauth.tokenEndpoint, &oauth.sessionDestructionEndpoint}) {
        *endpoint = ReplaceAll(*endpoint, oAuthOverrideSettings.productionHost, oAuthOverrideSettings.developmentHost);
    }
}

// Each setting is looked up by its type and falls back on its own, so a container may supply some
// of them and leave the rest to the installer. The three stubs aren't looked up.
void BackendScriptableInstaller::TakeSettingsFrom(Container& container) {
    TakeBound(container, installerSettings);
    TakeBound(container, connectionCheckerSettings);
    TakeBound(container, loginAccessSettings);
    TakeBound(container, settings);
    TakeBound(container, iosBrowserSettings);
    TakeBound(container, androidBrowserSettings);
    TakeBound(container, oAuthOverrideSettings);
}

void BackendScriptableInstaller::OverrideBrowsers() {
    OAuthSettings& oauth = settings.oauthSettings;
    // Default is -1 and means that the OAuth settings keep their browser. The other values are
    // passed on by number, so 0 and 1 must keep the same meaning in IOSBrowserSettings; the
    // Android enum below depends on its counterpart in the same way.
    if (iosBrowserSettings != IOSBrowserOverrideSettings::Default) {
        oauth.iOSBrowserSettings = static_cast<IOSBrowserSettings>(iosBrowserSettings);
    }
    if (androidBrowserSettings != AndroidBrowserOverrideSettings::Default) {
        oauth.androidBrowserSettings = static_cast<AndroidBrowserSettings>(androidBrowserSettings);
    }
}

void BackendScriptableInstaller::Bind(Container& container) const {
    // Shared, so that a change of language or kind of user reaches the next login.
    const auto oAuthSettings = std::make_shared<OAuthSettings>(settings.oauthSettings);
    container.BindInstance(oAuthSettings);
    BindValue(container, loginAccessSettings);
    BindValue(container, connectionCheckerSettings);
    // Existing settings are overwritten in place, so whoever already holds them sees the final
    // values and no second binding arises. Their oauthSettings is a copy apart from the shared
    // object above: a language chosen later shows up there and not here.
    if (BackendSettings* const bound = container.TryResolve<BackendSettings>()) {
        *bound = settings;
    } else {
        BindValue(container, settings);
    }
    container.Bind<ConnectionChecker>().OnlyAs<IConnectionChecker>();
    container.Bind<OAuthUserTypeParameterBinder>().As<IUserTypeObserver>();
    container.Bind<OAuthLocaleParameterBinder>().As<framework::ILocaleHandler>();
    container.Bind<UserTypeManager>().As<IUserTypeManager>();
    // A host that has bound its own secret store keeps it.
    if (!container.Has<ISecretStore>()) {
        container.BindMadeBy<SecretStore>([](Container&) { return std::make_unique<SecretStore>(); })
            .OnlyAs<ISecretStore>();
    }

    if (installerSettings.useStubs) {
        BindOfflineServices(container);
    } else {
        BindOnlineServices(container, oAuthSettings);
    }
    // Needed in both modes: each branch above binds one IAuthenticator and several IAuthenticable
    // services, and the binder brings them together.
    container.Bind<AuthenticatorBinder>();
    BindLoginControllers(container);
}

void BackendScriptableInstaller::BindOfflineServices(Container& container) const {
    // The three stubs are copied, so what happens in the running school doesn't alter the
    // installer's starting data.
    container.BindInstance(std::make_shared<BackendStub>(backendStub)).As<IBackendStub>();
    container.BindInstance(std::make_shared<AuthenticatorStub>(authenticatorStub))
        .As<IAuthenticatorStub, IAuthenticator>();
    container.BindInstance(std::make_shared<NetworkStub>(networkStub)).As<INetworkStub>();
    container.Bind<NetworkStubBinder>();
    container.Bind<ActivityReportServiceStub>().As<IAuthenticable, INetworkServiceStub>();
    container.Bind<UserStudentServiceStub>()
        .As<IStudentService, IUserService<UserStudentInfo>, IAuthenticable, INetworkServiceStub>();
    container.Bind<UserTeacherServiceStub>().As<IUserService<UserTeacherInfo>, IAuthenticable, INetworkServiceStub>();
    container.Bind<OfflineGroups>().As<IGroupService, IAuthenticable, INetworkServiceStub>();
    container.BindFactory<IExternalAuthorizationProviderService, ExternalAuthorizationProviderStub>();
    container.BindInstance(OfflineManager()).As<IOAuthManager>();
    container.Bind<OfflineLogin>().As<IUserTypeObserver>();
}

void BackendScriptableInstaller::BindOnlineServices(Container& container, OAuthSettingsPtr oAuthSettings) const {
    const std::string& host = settings.host;
    // Reserved for the backend services listed, so that other users of ISerializor aren't given
    // this one.
    container.BindInstance(std::make_shared<framework::JsonSerializor>())
        .As<framework::ISerializor>()
        .OnlyFor<ActivityReportService, UserStudentService, UserTeacherService, GroupService,
                 ExternalAuthorizationProviderService>();
    OAuthManager& manager = CreateOAuthManager(std::move(oAuthSettings));
    // Borrowed, because the manager belongs to the kept scene object and the container must not
    // destroy it.
    container.BindBorrowed(manager).As<IOAuthManager>();
    container.BindBorrowed(manager.Listener()).As<framework::IDeepLinkListener>();
    container.Bind<OAuthenticator>(&manager).OnlyAs<IAuthenticator>();
    container.Bind<ActivityReportService>(host).As<IAuthenticable>();
    container.Bind<UserStudentService>(host).As<IStudentService, IUserService<UserStudentInfo>, IAuthenticable>();
    container.Bind<UserTeacherService>(host).As<IUserService<UserTeacherInfo>, IAuthenticable>();
    container.Bind<GroupService>(host).As<IGroupService, IAuthenticable>();
    // The host is captured by value, since the reference points into the installer's copy, which
    // is gone once InstallBindings returns. The container is captured by reference, so the factory
    // must not be called after the container's end.
    const auto makeProvider = [&container, host] {
        return container.Create<ExternalAuthorizationProviderService>(host);
    };
    container.BindInstance(std::make_shared<Factory<IExternalAuthorizationProviderService>>(makeProvider));
}

}  // namespace accounts
