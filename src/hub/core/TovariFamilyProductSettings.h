#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Record.h"
#include "engine/graphics/Screen.h"
#include "engine/tasks/Task.h"
#include "framework/core/CommandAssets.h"
#include "framework/diagnostics/DiagnosticsReporter.h"
#include "framework/logging/ApplicationLogger.h"
#include "hub/core/BackendSettings.h"

namespace hub {

class ProfileSystemInstaller;
class ProjectLocaleFilter;

// How the game may be held. A desktop notes it, and turns nothing.
struct OrientationSettings {
    engine::ScreenOrientation screenOrientation = engine::ScreenOrientation::AutoRotation;
    bool autorotateToLandscapeLeftAllowed = true;
    bool autorotateToLandscapeRightAllowed = true;
    bool autorotateToPortraitAllowed = false;
    bool autorotateToPortraitUpsideDownAllowed = false;

    // Of the running product, whichever settings are asked.
    [[deprecated("Call ScreenOrientationUtility::RestoreProductOrientation")]] engine::Task<> Apply() const;
    ENGINE_FIELDS(screenOrientation, autorotateToLandscapeLeftAllowed, autorotateToLandscapeRightAllowed,
                  autorotateToPortraitAllowed, autorotateToPortraitUpsideDownAllowed)
};

struct SerializableKeyValueStringPair {
    std::string Key;
    std::string Value;
    ENGINE_FIELDS(Key, Value)
};

struct ApplicationLoggerSettings : framework::ApplicationLogger::Settings {
    ENGINE_FIELDS(defer, deferExtraFrame)
};

struct FileLoggerSettings {
    // A folder, under that of the saved data.
    std::string filePath = "data";
    std::uint64_t maxSize = 8 * 1024 * 1024;
    ENGINE_FIELDS(filePath, maxSize)
};

// What one product wants of the family hub. The numbers, texts and switches are the deployment's to change; what is
// code is plugged in by whoever puts the product together. Left alone, every switch is off.
struct TovariFamilyProductSettings {
    static constexpr char ResourcePath[] = "TovariFamilyProductSettings";

    // Our own product's, a fresh copy each time.
    static TovariFamilyProductSettings Load();

    engine::Secret AmplitudeAPIKey() const;
    // Tells the family's servers who is asking, such as "Platform/Editor;AppVersion/1.2.0;AppName/duzavur;…".
    // It is built once.
    const std::string& XTovariTracking();

    std::string tovariAppName;
    BackendSettings backendSettings;
    bool showAppsHubAtStart = false;
    bool logoutEnabled = false;
    bool deleteAccountEnabled = false;
    bool sharedLogInEnabled = false;
    // The apps hub shows once the hub has been started more often than this.
    int sessionsBeforeShowingAppsHub = 0;
    // More children than this can't be added.
    int maxChildProfiles = 5;
    engine::ScreenOrientation launchpadOrientation = engine::ScreenOrientation::LandscapeLeft;
    OrientationSettings orientationSettings;
    engine::Secret amplitudeProductionAPIKey;
    engine::Secret amplitudeExperimentalAPIKey;
    std::vector<SerializableKeyValueStringPair> xTovariTrackingParameters;
    // Who we are to the account server, and where it sends the browser after a login.
    std::string oauthClientIdMobile;
    std::string oauthRedirectUriMobile;
    bool quickGameProfileOnFocusEnabled = false;
    std::vector<std::string> quickMenuLauncherUnaffectedScenes;
    std::string googleAuthIOSReverseClientId;
    std::string googleAuthIOSClientId;
    std::string googleAuthWebClientId;
    // Where a user finds help when the hub can't start.
    std::string supportWebSite = "https://tovari.example/support";
    // Both take the language as "?lang=en".
    std::string privacyPolicyUrl = "https://tovari.example/privacy-policy/";
    std::string termsAndConditionsUrl = "https://tovari.example/terms-and-conditions/";
    framework::DiagnosticsReporter::Settings diagnosticsReporterSettings;
    framework::DiagnosticsFolderReportBuilder::Settings diagnosticsFolderReportBuilderSettings;
    bool loggerEnabled = false;
    ApplicationLoggerSettings applicationLoggerSettings;
    FileLoggerSettings fileLoggerSettings;
    ENGINE_FIELDS(tovariAppName, backendSettings, showAppsHubAtStart, logoutEnabled, deleteAccountEnabled,
                  sharedLogInEnabled, sessionsBeforeShowingAppsHub, maxChildProfiles, launchpadOrientation,
                  orientationSettings, amplitudeProductionAPIKey, amplitudeExperimentalAPIKey,
                  xTovariTrackingParameters, oauthClientIdMobile, oauthRedirectUriMobile,
                  quickGameProfileOnFocusEnabled, quickMenuLauncherUnaffectedScenes, googleAuthIOSReverseClientId,
                  googleAuthIOSClientId, googleAuthWebClientId, supportWebSite, privacyPolicyUrl, termsAndConditionsUrl,
                  diagnosticsReporterSettings, diagnosticsFolderReportBuilderSettings, loggerEnabled,
                  applicationLoggerSettings, fileLoggerSettings)

    // Any of these may be none.
    std::shared_ptr<ProfileSystemInstaller> profileSystemInstaller;
    std::shared_ptr<ProjectLocaleFilter> projectLocaleFilter;
    std::shared_ptr<framework::CommandScriptableObject> clearGameDataCommand;
    std::shared_ptr<framework::CommandScriptableObject> clearDataCommand;
    std::shared_ptr<framework::CommandScriptableObject> logoutCommand;
    std::shared_ptr<framework::CommandScriptableObject> beforeShowUIModalCommand;
    std::shared_ptr<framework::CommandScriptableObject> afterClosingUIModalCommand;

private:
    std::string xTovariTracking;
};

}  // namespace hub
