/*
 * Reports what users do with accounts, profiles and scenes to an analytics service. The manager
 * turns events of the login, the profiles, the scenes and the diagnostics screen into logged
 * events and user properties. The installers choose which service stands behind IAnalytics and
 * bind the manager to it, unless an outer container already offers a service.
 */
#include "accounts/reporting/AnalyticsManager.h"

#include <algorithm>

#include "accounts/accessibility/AccessibilityManager.h"
#include "accounts/reporting/DiagnosticsReporterViewController.h"
#include "engine/core/Log.h"
#include "engine/os/Platform.h"
#include "engine/scene/Scenes.h"
#include "framework/analytics/AmplitudeWebAnalytics.h"
#include "framework/analytics/AnalyticsHelper.h"
#include "framework/analytics/DebugLogAnalytics.h"

namespace accounts {

using namespace engine;
using namespace framework;
using profiles::IProfile;
using profiles::ProfilePtr;

AnalyticsManager::AnalyticsManager(const Settings& settings, IAnalytics& analytics, IUserTypeManager& userTypeManager,
                                   profiles::IProfileManager& profileManager,
                                   backend::ILoginAccessController& loginAccessController,
                                   AccessibilityManager& accessibilityManager,
                                   DiagnosticsReporterViewController* diagnosticsReporterViewController)
    : m_Settings(settings),
      m_Analytics(analytics),
      m_UserTypeManager(userTypeManager),
      m_ProfileManager(profileManager),
      m_LoginAccessController(loginAccessController),
      m_AccessibilityManager(accessibilityManager),
      m_DiagnosticsReporterViewController(diagnosticsReporterViewController) {}

// The service is initialised before anything is logged. The active scene and current user are then
// reported by hand, because the subscriptions made further down tell only of later changes.
void AnalyticsManager::Initialize() {
    m_Analytics.Initialize(m_Settings.apiKey, m_Settings.applicationName);
    OnSceneLoaded(Scenes::Active().Name());
    OnUserChanged(m_LoginAccessController.CurrentUser());
    if (!m_AccessibilityManager.UseStub() && m_AccessibilityManager.IsActived()) {
        m_Analytics.LogEvent("Launch With Accessibility");
    }

    // The diagnostics screen is optional; without one its event is simply not reported.
    if (m_DiagnosticsReporterViewController) {
        m_DiagnosticsReporterViewController->OnSendDiagnosticReport.Add(
            *this, [this] { m_Analytics.LogEvent("Send Diagnostic Report"); });
    }
    m_LoginAccessController.OnCurrentUserChanged.Add(*this,
                                                     [this](const backend::UserInfoPtr& user) { OnUserChanged(user); });
    m_ProfileManager.onAdded().Add(*this, [this](const ProfilePtr& profile) { ReportCount("Add Profile", *profile); });
    m_ProfileManager.onRemoved().Add(*this,
                                     [this](const ProfilePtr& profile) { ReportCount("Remove Profile", *profile); });
    m_ProfileManager.onSelected().Add(*this, [this](const ProfilePtr& profile) {
        // A selection can come without a profile, and then there is nobody to report.
        if (!profile) return;
        // Set before the event is logged, so that the property already names the new profile by
        // then.
        m_Analytics.SetUserProperty("current_profile_name", profile->Nickname());
        Report("Select Profile", *profile);
    });
    Scenes::SceneLoaded().Add(*this, [this](const std::string& name) { OnSceneLoaded(name); });
}

void AnalyticsManager::OnUserChanged(const backend::UserInfoPtr& user) {
    // When nobody is logged in nothing is sent, so the service keeps the last id and user type it
    // was given.
    if (!user) return;
    m_Analytics.SetUserID(user->Id());
    m_Analytics.SetUserProperty("user_type", std::string(ToString(m_UserTypeManager.UserType())));
}

void AnalyticsManager::OnSceneLoaded(const std::string& name) {
    // Only scenes listed in the settings are reported. With "Menu" alone in the list, loading
    // "Game" logs nothing, and an empty list silences them all.
    if (std::ranges::find(m_Settings.scenes, name, &SceneField::SceneName) == m_Settings.scenes.end()) return;
    m_Analytics.LogEvent("Load Scene", {{"scene_name", name}});
}

void AnalyticsManager::ReportCount(const char* event, const IProfile& profile) {
    // The count is read afresh from the manager at each event, and goes out ahead of the event it
    // belongs to.
    m_Analytics.SetUserProperty("profile_count", m_ProfileManager.Count());
    Report(event, profile);
}

void AnalyticsManager::Report(const char* event, const IProfile& profile) {
    m_Analytics.LogEvent(event, {{"profile_name", profile.Nickname()}});
}

void AnalyticsInstaller::InstallBindings(Container& container) const {
    constexpr bool isMobile =
        kRunningPlatform == RuntimePlatform::IPhonePlayer || kRunningPlatform == RuntimePlatform::Android;
    // Debug is asked first, so it replaces the real service on every platform. Each branch binds
    // exactly one IAnalytics, which the manager's constructor needs.
    if (settings.debug) {
        container.Bind<DebugLogAnalytics>().As<IAnalytics>();
    } else if (isMobile) {
        container.Bind<AmplitudeAnalytics>().As<IAnalytics>();
    } else {
        // A device that the container already has is kept; this one only fills the gap.
        if (!container.Has<IDevice>()) container.Bind<ThisDevice>().As<IDevice>();
        container.Bind<AmplitudeWebService>(amplitudeWebSettings);
        container.Bind<AmplitudeWebUnsentEventStorer>();
        container.Bind<AmplitudeWebAnalytics>().As<IAnalytics>();
    }
    container.Bind<AnalyticsManager>(managerSettings);
}

void AnalyticsScriptableInstaller::InstallBindings(Container& container) const {
    // An outer service means that nothing is bound here, not even an AnalyticsManager, so this
    // container adds no second set of reports.
    if (const auto* outer = container.TryResolve<IAnalytics>()) {
        Log::Info("Using outer analytics " + TypeName(typeid(*outer)));
    } else {
        AnalyticsInstaller{installerSettings, managerSettings, amplitudeWebServiceSettings}.InstallBindings(container);
    }
}

}  // namespace accounts
