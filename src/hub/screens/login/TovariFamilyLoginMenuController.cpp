#include "hub/screens/login/TovariFamilyLoginMenuController.h"

#include "engine/core/Log.h"
#include "hub/core/Session.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/login/ILoginAccessController.h"
#include "hub/screens/HubTexts.h"

namespace hub {
namespace {

using namespace engine;

const SceneEntry entry{"TovariFamilyLoginMenu", [](Scene& scene) {
                           UseHubTexts(scene);
                           scene.CreateObject("LoginMenu").AddComponent<TovariFamilyLoginMenuController>();
                       }};

}  // namespace

void TovariFamilyLoginMenuController::Initialize() {
    Log::Info("TovariFamilyLoginMenuController loaded");
    const TovariFamilyManager& manager = *TovariFamilyManager::Instance();
    const bool hasAccount = manager.LoginAccessController->LoggedIn() && !manager.Session->Data.IsStubUser();
    const Action& callback = hasAccount ? OnLoginSuccessCallback : OnLoginFailedCallback;
    if (callback) callback();
}

}  // namespace hub
