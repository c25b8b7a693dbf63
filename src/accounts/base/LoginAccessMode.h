#pragma once

#include <memory>
#include <string>

#include "accounts/base/ScreenController.h"
#include "framework/core/SceneField.h"
#include "framework/core/StandaloneScriptableInstaller.h"

namespace accounts {

class ProfileManagerScriptableInstaller;

// Binds the controller that leads through the login scene.
class LoginAccessFlowController : public framework::StandaloneScriptableInstaller<IScreenFlowController> {};

// Which flavour of login this build has. The name counts: "Offline" needs no server.
struct LoginAccessMode {
    std::string name;
    framework::SceneField defaultStartScene;
    std::shared_ptr<const LoginAccessFlowController> defaultStartSceneController;
    std::shared_ptr<const ProfileManagerScriptableInstaller> defaultProfileManagerInstaller;
};

}  // namespace accounts
