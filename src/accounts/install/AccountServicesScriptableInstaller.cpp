#include "accounts/install/AccountServicesScriptableInstaller.h"

#include "accounts/dialogs/CrashReportMetadataUpdater.h"
#include "accounts/flow/ScreenTeacherFlowController.h"
#include "accounts/flow/TeacherStudentLoginFlowController.h"
#include "accounts/sessions/ProfileSessionCommandManager.h"
#include "backend/releases/AppVersionInstallers.h"
#include "engine/canvas/Node.h"
#include "engine/scene/Scenes.h"
#include "framework/localization/DefaultLocaleAutoDetectorInstaller.h"
#include "framework/localization/LegacyLocalizationManager.h"
#include "framework/scenes/SceneContext.h"

namespace accounts {

using namespace engine;

namespace {

using SessionSettings = ProfileSessionCommandManager::Session::Settings;

template <class T>
void BindUnlessBound(Container& container, const T& value) {
    if (!container.Has<T>()) container.BindInstance(std::make_shared<T>(value));
}

// One for all scenes, on an object that outlives them.
void BindSpinner(Container& container) {
    if (container.Has<framework::SpinnerView>()) return;
    container.BindBorrowedFrom<framework::SpinnerView>([](Container&) -> framework::SpinnerView& {
        return ui::Node::Get<framework::SpinnerView>(Mount(ui::Embed<framework::SpinnerView>("Busy"), Scenes::Kept()));
    });
}

template <class Installer>
void InstallIfSet(Container& container, const std::shared_ptr<Installer>& installer) {
    if (installer) installer->Install(container);
}

}  // namespace

void AccountServicesScriptableInstaller::InstallBindings(Container& container) const {
    InstallIfSet(container, storageScriptableInstaller);
    InstallLocalization(container);
    InstallLogin(container);
    InstallProfiles(container);
    InstallDiagnostics(container);
    InstallCustomization(container);
    InstallRemainingServices(container);
}

void AccountServicesScriptableInstaller::AddDefaultSceneInstaller() {
    if (!sceneInstallers.empty() || !loginAccessMode.defaultStartSceneController) return;
    sceneInstallers.push_back({loginAccessMode.defaultStartScene, {loginAccessMode.defaultStartSceneController}});
}

void AccountServicesScriptableInstaller::InstallLocalization(Container& container) const {
    BindUnlessBound(container, localeSettings);
    if (autoDetectDefaultLocale) framework::DefaultLocaleAutoDetectorInstaller().InstallBindings(container);
    glocalizationInstaller.Install(container);
    framework::LegacyLocalizationManagerInstaller().InstallBindings(container);
}

void AccountServicesScriptableInstaller::InstallLogin(Container& container) const {
    BindUnlessBound(container, loginAccessMode);
    LoginRefreshControllerInstaller{loginRefreshControllerSettings}.InstallBindings(container);
    backendScriptableInstaller.Install(container);
    userSessionManagerInstaller->Install(container);
}

void AccountServicesScriptableInstaller::InstallProfiles(Container& container) const {
    // The commands ask for services that are bound later.
    container.BindMadeBy<SessionSettings>(
        [start = startProfileCommand, reload = reloadProfileCommand, quit = quitProfileCommand](Container& services) {
            return std::make_shared<SessionSettings>(
                SessionSettings{.start = start(services), .reload = reload(services), .quit = quit(services)});
        });
    profileManagerInstaller->Install(container);
    profileStateManagerInstaller->Install(container);
    if (resetProgressionCommand) {
        container.BindInstance(resetProgressionCommand).As<IResetProgressionCommand>();
    }
}

void AccountServicesScriptableInstaller::InstallDiagnostics(Container& container) const {
    InstallIfSet(container, analyticsInstaller);
    InstallIfSet(container, diagnosticsInstaller);
    InstallIfSet(container, fileLoggerInstaller);
    container.Bind<CrashReportMetadataUpdater>();
}

void AccountServicesScriptableInstaller::InstallCustomization(Container& container) const {
    BindUnlessBound(container, mainMenuSettings);
    container.BindInstance(std::make_shared<SceneInstallers>(sceneInstallers));
    InstallTransition(container);
    BindSpinner(container);
}

void AccountServicesScriptableInstaller::InstallTransition(Container& container) const {
    using namespace framework;
    container.BindInstance(std::make_shared<ScriptableSceneTransitioner>(defaultTransitioner));
    if (!container.Has<Factory<ITransitioner>>()) {
        BindUnlessBound(container, defaultTransitioner);
        container.BindFactory<ITransitioner, SceneTransitioner>();
    }
    if (!container.Has<ITransitionerManager>()) container.Bind<TransitionerManager>().As<ITransitionerManager>();
}

void AccountServicesScriptableInstaller::InstallRemainingServices(Container& container) const {
    using namespace framework;
    if (!container.Has<IApplicationEventManager>()) {
        container.Bind<ApplicationEventManager>().As<IApplicationEventManager>();
    }
    backend::AppVersionInstaller().InstallBindings(container);
    backend::AppReleaseServiceInstaller{appReleaseServiceSettings}.InstallBindings(container);
    teacherAccessInstaller->Install(container);
    BindUnlessBound(container, accessibilityInstallerSettings);
    AccessibilityInstaller{container.Resolve<AccessibilityInstaller::Settings>()}.InstallBindings(container);
}

void LoginAccessSceneInstaller::InstallBindings(Container& container) const {
    const std::string& scene = container.Resolve<framework::SceneContext>().SceneName();
    for (const auto& record : container.Resolve<AccountServicesScriptableInstaller::SceneInstallers>()) {
        if (record.sceneField.SceneName() != scene) continue;
        for (const auto& installer : record.installers) installer->InstallBindings(container);
    }
}

void LoginAccessTeacherFlowControllerInstaller::InstallBindings(Container& container) const {
    container.Bind<ScreenTeacherFlowController>().As<IScreenFlowController>();
}

void LoginAccessTeacherStudentFlowControllerInstaller::InstallBindings(Container& container) const {
    container.Bind<TeacherStudentLoginFlowController>().As<IScreenFlowController>();
}

}  // namespace accounts
