#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <utility>
#include <vector>

#include "accounts/accessibility/AccessibilityManager.h"
#include "accounts/base/LoginAccessMode.h"
#include "accounts/install/BackendScriptableInstaller.h"
#include "accounts/install/ProfileManagerInstallers.h"
#include "accounts/login/LoginRefreshController.h"
#include "accounts/mainmenu/MainMenuController.h"
#include "accounts/sessions/IUserPlaySessionManager.h"
#include "accounts/sessions/ResetProgressionCommand.h"
#include "accounts/teacher/TeacherAccessInstallers.h"
#include "backend/releases/AppReleaseService.h"
#include "framework/analytics/IAnalytics.h"
#include "framework/diagnostics/DiagnosticsReporter.h"
#include "framework/localization/GlocalizationInstallers.h"
#include "framework/logging/FileLogger.h"
#include "framework/persistence/IFullDataStorage.h"
#include "framework/scenes/SceneTransitioner.h"

namespace accounts {

// Puts together the school's world: it binds every service of the host, in the order in which they start. What a
// build may do without is left empty. Where the container has a service or a setting already, that one serves.
struct AccountServicesScriptableInstaller {
    // What a scene of that name gets in its own container.
    struct SceneInstaller {
        framework::SceneField sceneField;
        std::vector<std::shared_ptr<const framework::IInstaller>> installers;
    };
    using SceneInstallers = std::vector<SceneInstaller>;

    template <class Service>
    using InstallerOf = std::shared_ptr<const framework::StandaloneScriptableInstaller<Service>>;
    // Makes a command with the services that it needs.
    using CommandTemplate = std::function<std::shared_ptr<framework::ICommand>(engine::Container&)>;

    template <class Command, class... Arguments>
    static CommandTemplate MakeCommand(Arguments... arguments) {
        return [arguments...](engine::Container& container) { return container.Create<Command>(arguments...); };
    }

    virtual ~AccountServicesScriptableInstaller() = default;

    const framework::SceneField& StartScene() const { return loginAccessMode.defaultStartScene; }
    void InstallBindings(engine::Container& container) const;
    // For a scene list that names no login: the mode knows one.
    void AddDefaultSceneInstaller();
    void FallbackToDefaultProfileManager() { profileManagerInstaller = loginAccessMode.defaultProfileManagerInstaller; }

    InstallerOf<framework::IFullDataStorage> storageScriptableInstaller;
    LoginAccessMode loginAccessMode;
    LoginRefreshController::Settings loginRefreshControllerSettings;
    BackendScriptableInstaller backendScriptableInstaller;
    std::shared_ptr<const UserPlaySessionScriptableInstaller> userSessionManagerInstaller;
    SceneInstallers sceneInstallers;
    CommandTemplate startProfileCommand;
    CommandTemplate reloadProfileCommand;
    CommandTemplate quitProfileCommand;
    std::shared_ptr<const ProfileManagerScriptableInstaller> profileManagerInstaller;
    std::shared_ptr<const ProfileStateManagerScriptableInstaller> profileStateManagerInstaller;
    std::shared_ptr<ResetProgressionCommand> resetProgressionCommand;
    framework::LocaleSettings localeSettings;
    framework::GlocalizationScriptableInstaller glocalizationInstaller;
    bool autoDetectDefaultLocale = true;
    InstallerOf<framework::IAnalytics> analyticsInstaller;
    InstallerOf<framework::IDiagnosticsReporter> diagnosticsInstaller;
    InstallerOf<framework::FileLogger> fileLoggerInstaller;
    backend::AppReleaseServiceSettings appReleaseServiceSettings;
    AccessibilityInstaller::Settings accessibilityInstallerSettings;
    std::shared_ptr<const TeacherAccessScriptableInstaller> teacherAccessInstaller;
    MainMenuController::Settings mainMenuSettings;
    framework::SceneTransitioner::Settings defaultTransitioner;

protected:
    virtual void InstallTransition(engine::Container& container) const;

private:
    void InstallLocalization(engine::Container& container) const;
    void InstallLogin(engine::Container& container) const;
    void InstallProfiles(engine::Container& container) const;
    void InstallDiagnostics(engine::Container& container) const;
    void InstallCustomization(engine::Container& container) const;
    void InstallRemainingServices(engine::Container& container) const;
};

// Gives the scene of this container what the root has listed for it.
struct LoginAccessSceneInstaller {
    void InstallBindings(engine::Container& container) const;
};

// Both bind the controller that leads through the login. It starts with the scene.
struct LoginAccessTeacherFlowControllerInstaller : LoginAccessFlowController {
    void InstallBindings(engine::Container& container) const override;
};

struct LoginAccessTeacherStudentFlowControllerInstaller : LoginAccessFlowController {
    void InstallBindings(engine::Container& container) const override;
};

}  // namespace accounts
