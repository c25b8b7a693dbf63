#include "accounts/base/SceneCustomizer.h"
#include "accounts/base/Scenery.h"
#include "accounts/base/Scenes.h"
#include "accounts/dialogs/UserDialogManager.h"
#include "accounts/install/AccountServicesScriptableInstaller.h"
#include "accounts/profiles/ProfileManagementController.h"
#include "accounts/profiles/ViewHelpers.h"
#include "framework/kit/FocusRing.h"
#include "framework/scenes/SceneContext.h"

namespace accounts {
namespace {

using namespace engine;
using namespace engine::ui;

// Behind the main menu, for teachers and parents.
void Build(Scene& scene) {
    SceneObject& controllers = scene.CreateObject("Controllers");
    auto& controller = controllers.AddComponent<ProfileManagementController>();
    auto& import = controllers.AddComponent<ProfileImportController>();
    controller.importController = import;
    Mount(Island(), scene);
    Mount(Embed<ProfileManagementView>("ProfileManagement").Into(controller.screen), scene);
    auto& customization = SceneCustomizationContainer::AddTo(scene);
    Mount(Embed<ProfileEditorView>("Creator", "Corvane.Profiles.CreateButton").Into(controller.creatorView), scene);
    controller.creatorView->randomizeAvatarOnOpen = true;
    Mount(Embed<ProfileEditorView>("Editor").Into(controller.editorView), scene);
    Mount(Embed<ProfileImportView>("ImportView").Into(import.importView), scene);
    import.importLaunchButton = controller.screen->importLaunchButton;
    Mount(framework::kit::FocusRing::Layer(), scene);
    const auto install = [&](Container& own) {
        UserDialogSystemMonoInstaller(scene).InstallBindings(own);
        customization.InstallBindings(own);
        LoginAccessSceneInstaller().InstallBindings(own);
    };
    framework::SceneContext::Create(scene, {.install = install});
}

const SceneEntry entry{kProfileManagementScene, Build};

}  // namespace
}  // namespace accounts
