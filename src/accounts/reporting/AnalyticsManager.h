#pragma once

#include <string>
#include <vector>

#include "accounts/base/UserType.h"
#include "backend/login/ILoginAccessController.h"
#include "engine/container/Lifecycle.h"
#include "framework/analytics/AmplitudeWebService.h"
#include "framework/core/SceneField.h"
#include "framework/core/StandaloneScriptableInstaller.h"
#include "profiles/model/IProfileManager.h"

namespace accounts {

class AccessibilityManager;
class DiagnosticsReporterViewController;

// Reports who is logged in, which profiles come, go and play, and which of some scenes are opened.
class AnalyticsManager : public engine::Owner, public engine::IInitializable, public engine::IDisposable {
public:
    struct Settings {
        engine::Secret apiKey;
        std::string applicationName = "Duzavur";
        // Whose loading is reported.
        std::vector<framework::SceneField> scenes;
    };

    // Without a diagnostics controller, reports of problems aren't counted.
    AnalyticsManager(const Settings& settings, framework::IAnalytics& analytics, IUserTypeManager& userTypeManager,
                     profiles::IProfileManager& profileManager, backend::ILoginAccessController& loginAccessController,
                     AccessibilityManager& accessibilityManager,
                     DiagnosticsReporterViewController* diagnosticsReporterViewController);
    ~AnalyticsManager() override { End(); }

    void Initialize() override;
    void Dispose() override { End(); }

private:
    void OnUserChanged(const backend::UserInfoPtr& user);
    void OnSceneLoaded(const std::string& name);
    void ReportCount(const char* event, const profiles::IProfile& profile);
    void Report(const char* event, const profiles::IProfile& profile);

    Settings m_Settings;
    framework::IAnalytics& m_Analytics;
    IUserTypeManager& m_UserTypeManager;
    profiles::IProfileManager& m_ProfileManager;
    backend::ILoginAccessController& m_LoginAccessController;
    AccessibilityManager& m_AccessibilityManager;
    DiagnosticsReporterViewController* m_DiagnosticsReporterViewController;
};

// Binds the way to the analytics service, or the log in its place, and the manager that reports there.
struct AnalyticsInstaller {
    struct Settings {
        bool debug = false;
    };

    void InstallBindings(engine::Container& container) const;

    Settings settings;
    AnalyticsManager::Settings managerSettings;
    framework::AmplitudeWebService::Settings amplitudeWebSettings;
};

// The same, unless an outer container has an analytics already: then nothing of this host is reported.
struct AnalyticsScriptableInstaller : framework::StandaloneScriptableInstaller<framework::IAnalytics> {
    void InstallBindings(engine::Container& container) const override;

    AnalyticsInstaller::Settings installerSettings;
    AnalyticsManager::Settings managerSettings;
    framework::AmplitudeWebService::Settings amplitudeWebServiceSettings =
        framework::AmplitudeWebService::LoadSettings();
};

}  // namespace accounts
