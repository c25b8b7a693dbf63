/*
 * Puts together the school's installer from the deployment's settings and the parts that are fixed
 * for this game. SchoolBuild loads the settings, has FindMode turn the login's name into a login
 * flow and a profile installer, and has CoverNamed choose the cover for scene changes. The
 * commands to start, reload, quit and reset are set beside them. A wrong login name ends the build
 * with an error, while a wrong cover name is only logged and replaced.
 */
#include "shell/hosts/School.h"

#include "accounts/base/Scenes.h"
#include "accounts/install/SceneCover.h"
#include "accounts/install/ServiceInstallers.h"
#include "accounts/reporting/AnalyticsManager.h"
#include "accounts/reporting/DiagnosticsInstallers.h"
#include "accounts/sessions/ProfileSessionCommands.h"
#include "accounts/sessions/UserPlaySessionManager.h"
#include "engine/core/Log.h"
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
    // Has to be one of the three names that FindMode compares with. Any other makes SchoolBuild
    // throw.
    std::string loginAccessMode = "Offline";
    // The capacity counts for the offline login too, which takes nothing else from these settings.
    ProfileOnlineManagerInstaller::Settings profiles{.profileCapacity = 300};
    ProfileOnlineManagerInstaller::DebugSettings debug;
    ProfileImportSettings import{.importMode = ProfileImportMode::Multiple};
    MainMenuController::Settings mainMenu;
    LoginRefreshController::Settings loginRefresh{.refreshLoginScenes = {kMainMenuScene, "Intro"}};
    AccessibilityInstaller::Settings accessibility{.saveEnabledState = true};
    // The object template that covers a change of scene, in the place of the island.
    std::string transition;
    ENGINE_FIELDS(loginAccessMode, profiles, debug, import, mainMenu, loginRefresh, accessibility, transition)
};

const framework::SettingsAsset<SchoolSettings> schoolSettings{"AccountServices"};

// For the logins that need a server. Passes on the whole of the profile settings and the debug
// settings.
std::shared_ptr<const ProfileManagerScriptableInstaller> OnlineProfiles(const SchoolSettings& settings) {
    const auto installer = std::make_shared<ProfileOnlineManagerInstaller>();
    installer->profileAvatarBundle = ProfileAvatarBundle::Load();
    installer->settings = settings.profiles;
    installer->debugSettings = settings.debug;
    installer->profileImportSettings = settings.import;
    return installer;
}

// For the login without a server. It takes the capacity and the import settings alone, so a change
// to the debug settings has no effect here.
std::shared_ptr<const ProfileManagerScriptableInstaller> OfflineProfiles(const SchoolSettings& settings) {
    const auto installer = std::make_shared<ProfileOfflineManagerInstaller>();
    installer->profileAvatarBundle = ProfileAvatarBundle::Load();
    installer->profileCapacity = settings.profiles.profileCapacity;
    installer->profileImportSettings = settings.import;
    // Here no logout takes them off the list.
    installer->profileManagementControllerSettings.localProfilesEnabled = true;
    return installer;
}

// Compares the whole name, capitals included. "Offline" and "TeacherStudent" share a login flow
// and differ in their profiles, while "TeacherStudent" and "Teacher" share the kind of profiles
// and differ in the flow. All three begin at the same login scene.
LoginAccessMode FindMode(const SchoolSettings& settings) {
    const std::string& name = settings.loginAccessMode;
    const auto forAll = std::make_shared<LoginAccessTeacherStudentFlowControllerInstaller>();
    const auto forAdults = std::make_shared<LoginAccessTeacherFlowControllerInstaller>();
    if (name == "Offline") return {name, kLoginScene, forAll, OfflineProfiles(settings)};
    if (name == "TeacherStudent") return {name, kLoginScene, forAll, OnlineProfiles(settings)};
    if (name == "Teacher") return {name, kLoginScene, forAdults, OnlineProfiles(settings)};
    // There is no fallback as there is for the cover: "teacher" in small letters ends here, and
    // the message repeats the name as it was given.
    throw engine::ArgumentError("AccountServices.loginAccessMode: there is no mode \"" + name + '"');
}

// Without its cover no scene would change any more, so a wrong name gets the usual one.
framework::SceneTransitioner::Settings CoverNamed(const std::string& name) {
    if (framework::SceneTransitioner::HasCover(name)) return {.resourcePath = name};
    // An empty name is the default and asks for no cover of its own, so it isn't worth a warning.
    if (!name.empty()) engine::Log::Warning("AccountServices.transition: there is no cover \"" + name + '"');
    return SceneCover();
}

}  // namespace

AccountServicesScriptableInstaller SchoolBuild() {
    const SchoolSettings settings = schoolSettings.Load();
    // Serves as both the start and the reload command below, so a reloaded game takes the same
    // path as a new one.
    const auto startGame = AccountServicesScriptableInstaller::MakeCommand<ProfileSessionStartCommand>(
        SceneField(std::string(kProfileContextScene)), SceneField("Intro"));

    AccountServicesScriptableInstaller school;
    // Throws on an unknown mode, before the other parts of the school are filled in.
    school.loginAccessMode = FindMode(settings);
    school.loginRefreshControllerSettings = settings.loginRefresh;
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
    // The school's own three scenes, and the game's title.
    analytics->managerSettings.scenes = {kLoginScene, kMainMenuScene, kProfileManagementScene, "Intro"};
    school.analyticsInstaller = analytics;
    school.diagnosticsInstaller = std::make_shared<DiagnosticsScriptableInstaller>();
    school.fileLoggerInstaller = std::make_shared<framework::FileLoggerScriptableInstaller>();
    school.accessibilityInstallerSettings = settings.accessibility;
    school.defaultTransitioner = CoverNamed(settings.transition);
    school.teacherAccessInstaller = std::make_shared<TeacherAccessScriptableInstaller>();
    school.mainMenuSettings = settings.mainMenu;
    // Both calls work on the object filled in above, so they stay behind the assignments.
    school.FallbackToDefaultProfileManager();
    school.AddDefaultSceneInstaller();
    return school;
}

}  // namespace shell
