/*
 * Takes the user from the running app to another one of the family. OpenApp chooses between three
 * ways: the running app gets the caller's action, an installed one is opened by a deep link, and a
 * missing one leads through the parent gate to its store page. TaskSwitchToApp builds the link
 * from the app's base, its path and a query that says where the user comes from and who it is. The
 * manager supplies the platform, the login and the profile; login, profile and analytics may each
 * be absent.
 */
#include "hub/screens/launchpad/TovariFamilyManagerAppSwitchExtension.h"

#include <fmt/core.h>

#include "engine/core/Log.h"
#include "engine/core/Strings.h"
#include "framework/analytics/AppInfoUtility.h"
#include "framework/analytics/IAnalytics.h"
#include "framework/core/AppInstalledChecker.h"
#include "hub/core/DeepLinkParameters.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/screens/launchpad/FamilyCatalogue.h"
#include "hub/screens/widgets/QAGUI.h"
#include "hub/tokens/ILoginAccessController.h"
#include "profiles/sync/ISyncProfileManager.h"

namespace hub {
namespace {

using namespace engine;
using framework::AppInfoUtility::GetBundleId;

void LogEvent(const TovariFamilyManager& manager, const std::string& event, const AppItem& item) {
    if (manager.Analytics) manager.Analytics->LogEvent(event, {{"app", item.DeepLink(manager.AppPlatform.platform)}});
}

// What the caller has set stays.
void AddIfMissing(FormFields& fields, const std::string& name, const std::string& value) {
    if (std::ranges::find(fields, name, &FormFields::value_type::first) == fields.end())
        fields.emplace_back(name, value);
}

// All values are ids, so the receivers expect them as they are.
std::string QueryOf(const FormFields& fields) {
    // The fields keep their order: a with 1 and b with 2 give "?a=1&b=2".
    std::vector<std::string> pairs;
    for (const auto& [name, value] : fields) pairs.push_back(name + "=" + value);
    return "?" + Join(pairs, "&");
}

}  // namespace

bool TovariFamilyManagerAppSwitchExtension::IsAppInstalled(const TovariFamilyManager& manager, const AppItem& item) {
    const AppPlatform& device = manager.AppPlatform;
    // The running app is settled by its id, so the device is asked about other apps alone.
    return item.CurrentPlatformUri(device.platform) == GetBundleId() ||
           framework::AppInstalledChecker::IsAppInstalled(device.java,
                                                          item.AppInstalledComparisonString(device.platform));
}

void TovariFamilyManagerAppSwitchExtension::OpenApp(TovariFamilyManager& manager, const AppItem& item,
                                                    const std::function<void()>& onThisApp,
                                                    FormFields extraQueryParameters) {
    const RuntimePlatform platform = manager.AppPlatform.platform;
    // A prefix is enough here: a uri that goes on after the bundle id still counts as the running
    // app.
    if (item.CurrentPlatformUri(platform).starts_with(GetBundleId())) return onThisApp();
    if (IsAppInstalled(manager, item)) {
        LogEvent(manager, "AppsHub Open Installed App", item);
        // The caller's parameters travel with this link alone. The way to the store doesn't use
        // them.
        TaskSwitchToApp(manager, item.DeepLink(platform), item.path, std::move(extraQueryParameters));
    } else {
        // The gate may answer after this call has returned, so the item is copied. The manager is
        // held by reference and has to outlive the gate.
        manager.GoTroughParentGate([&manager, item] { OnParentGateVerified(manager, item); }, {});
    }
}

void TovariFamilyManagerAppSwitchExtension::OnParentGateVerified(TovariFamilyManager& manager, const AppItem& item) {
    // Logged once the gate has been passed, so a tap that ends at the gate doesn't count.
    LogEvent(manager, "AppsHub See Uninstalled App", item);
    OpenStorePage(manager, item);
}

void TovariFamilyManagerAppSwitchExtension::TaskSwitchToApp(TovariFamilyManager& manager, std::string linkBase,
                                                            const std::string& path, FormFields queryParameters) {
    // This goes in whatever the user's state is, so the query has at least one field from here on.
    AddIfMissing(queryParameters, DeepLinkParameters::ReferrerApp, GetBundleId());
    // The user's id is added only during a login. If the login has no id, the field is sent with
    // an empty value.
    if (const auto& login = manager.LoginAccessController; login && login->LoggedIn()) {
        AddIfMissing(queryParameters, DeepLinkParameters::UserId, login->CurrentUserID().value_or(""));
    }
    if (const auto& children = manager.ProfileManager; children && children->Current()) {
        AddIfMissing(queryParameters, DeepLinkParameters::ReferrerProfile, children->Current()->Id());
    }
    std::string query = QueryOf(queryParameters);
    // May begin with "&", because the referrer is in the query in any case.
    if (QAGUI::Active()) query += fmt::format("&{}=true", DeepLinkParameters::EnableQAGUI);

    // A link that says more than the app has its own path.
    if (!Trim(path).empty() && linkBase.ends_with("://")) {
        linkBase += path;
        if (!linkBase.ends_with('/')) linkBase += '/';
    }
    const RuntimePlatform platform = manager.AppPlatform.platform;
    // Links are opened on phones only. Anywhere else the finished link is dropped with a warning.
    if (platform == RuntimePlatform::Android || platform == RuntimePlatform::IPhonePlayer) {
        manager.AppPlatform.openUrl(linkBase + query);
    } else {
        Log::Warning(fmt::format("Not available on this platform {}", ToString(platform)));
    }
}

void TovariFamilyManagerAppSwitchExtension::OpenStorePage(const TovariFamilyManager& manager, const AppItem& item) {
    const AppPlatform& device = manager.AppPlatform;
    // Kept until the end of the method, since host refers to a string inside it.
    const FamilyCatalogue catalogue = FamilyCatalogue::Load();
    // Whatever isn't an iPhone goes to Google Play.
    const bool isAppStore = device.platform == RuntimePlatform::IPhonePlayer;
    const std::string& host = isAppStore ? catalogue.appStoreHost : catalogue.googlePlayHost;
    if (host.empty()) return Log::Info("No store is set up for the family's apps");
    // The App Store finds an app by its iOSAppId, and itms-apps opens the store itself instead of
    // a web page. Google Play goes by the platform's own id.
    device.openUrl(isAppStore ? fmt::format("itms-apps://{}/app/id{}", host, item.iOSAppId)
                              : fmt::format("https://{}/store/apps/details?id={}", host,
                                            item.CurrentPlatformUri(device.platform)));
}

}  // namespace hub
