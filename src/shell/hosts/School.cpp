#include "shell/hosts/School.h"

#include "accounts/base/Scenes.h"
#include "accounts/install/SceneCover.h"
#include "accounts/install/ServiceInstallers.h"
#include "accounts/reporting/AnalyticsManager.h"
#include "accounts/reporting/DiagnosticsInstallers.h"
#include "accounts/sessions/ProfileSessionCommands.h"
#include "accounts/sessions/UserPlaySessionManager.h"
#include "framework/localization/AccountServicesLocales.h"
#include "framework/logging/LoggerInstallers.h"
#include "framework/settings/SettingsAsset.h"
#include "shell/hosts/PellorResetProgressionCommand.h"
#include "shell/hosts/ProfileSessionStartCommand.h"
#include "shell/hosts/ProfileStateManagerInstaller.h"
#include "shell/root/ProfileContextScene.h"

namespace shell {

using namespace accounts;
using framework::SceneField;

namespace {

// What a deployment may say of the host. The rest of the build is the same everywhere.
struct SchoolSettings {
    std::string loginAccessMode = "Offline";
    ProfileOnlineManagerInstaller::Settings profiles{.profileCapacity = 300};
    ProfileOnlineManagerInstaller::DebugSettings debug;
    ProfileImportSettings import{.importMode = ProfileImportMode::Multiple};
    MainMenuController::Settings mainMenu;
    ENGINE_FIELDS(loginAccessMode, profiles, debug, import, mainMenu)
};

const framework::SettingsAsset<SchoolSettings> schoolSettings{"AccountServices"};

std::shared_ptr<const ProfileManagerScriptableInstaller> OnlineProfiles(const SchoolSettings& settings) {
    const auto installer = std::make_shared<ProfileOnlineManagerInstaller>();
    installer->settings = settings.profiles;
    installer->debugSettings = settings.debug;
    installer->profileImportSettings = settings.import;
    return installer;
}

std::shared_ptr<const ProfileManagerScriptableInstaller> OfflineProfiles(const SchoolSettings& settings) {
    const auto installer = std::make_shared<ProfileOfflineManagerInstaller>();
    installer->profileCapacity = settings.profiles.profileCapacity;
    installer->profileImportSettings = settings.import;
    // Here no logout takes them off the list.
    installer->profileManagementControllerSettings.localProfilesEnabled = true;
    return installer;
}

LoginAccessMode FindMode(const SchoolSettings& settings) {
    const auto forAll = std::make_shared<LoginAccessTeacherStudentFlowControllerInstaller>();
    const auto forAdults = std::make_shared<LoginAccessTeacherFlowControllerInstaller>();
    for (const LoginAccessMode& mode :
         {LoginAccessMode{"Offline", kLoginScene, forAll, OfflineProfiles(settings)},
          LoginAccessMode{"TeacherStudent", kLoginScene, forAll, OnlineProfiles(settings)},
          LoginAccessMode{"Teacher", kLoginScene, forAdults, OnlineProfiles(settings)}}) {
        if (mode.name == settings.loginAccessMode) return mode;
    }
    throw engine::ArgumentError("AccountServices.loginAccessMode: there is no mode \"" + settings.loginAccessMode +
                                '"');
}

}  // namespace

AccountServicesScriptableInstaller SchoolBuild() {
    const SchoolSettings settings = schoolSettings.Load();
    const auto startGame = AccountServicesScriptableInstaller::MakeCommand<ProfileSessionStartCommand>(
        SceneField(std::string(kProfileContextScene)), SceneField("Intro"));

    AccountServicesScriptableInstaller school;
    school.loginAccessMode = FindMode(settings);
    school.loginRefreshControllerSettings.refreshLoginScenes = {kMainMenuScene, "Intro"};
    school.backendScriptableInstaller = BackendScriptableInstaller::Load();
    school.userSessionManagerInstaller = std::make_shared<UserOnlinePlaySessionManagerInstaller>();
    school.startProfileCommand = startGame;
    school.reloadProfileCommand = startGame;
    school.quitProfileCommand = AccountServicesScriptableInstaller::MakeCommand<ProfileSessionQuitCommand>();
    school.profileStateManagerInstaller = std::make_shared<ProfileStateManagerInstaller>();
    school.resetProgressionCommand = std::make_shared<PellorResetProgressionCommand>();
    school.localeSettings = framework::AccountServicesLocaleSettings();
    school.glocalizationInstaller = framework::AccountServicesGlocalization();
    const auto analytics = std::make_shared<AnalyticsScriptableInstaller>();
    analytics->managerSettings.scenes = {kLoginScene, kMainMenuScene, kProfileManagementScene, "Intro"};
    school.analyticsInstaller = analytics;
    school.diagnosticsInstaller = std::make_shared<DiagnosticsScriptableInstaller>();
    school.fileLoggerInstaller = std::make_shared<framework::FileLoggerScriptableInstaller>();
    school.accessibilityInstallerSettings.saveEnabledState = true;
    school.defaultTransitioner = SceneCover();
    school.teacherAccessInstaller = std::make_shared<TeacherAccessScriptableInstaller>();
    school.mainMenuSettings = settings.mainMenu;
    school.FallbackToDefaultProfileManager();
    school.AddDefaultSceneInstaller();
    return school;
}

}  // namespace shell
