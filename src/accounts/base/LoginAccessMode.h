#pragma once

#include <memory>
#include <string>

#include "accounts/base/ScreenController.h"
#include "engine/core/Strings.h"
#include "framework/core/SceneField.h"
#include "framework/core/StandaloneScriptableInstaller.h"

namespace accounts {

class ProfileManagerScriptableInstaller;

// Binds the controller that leads through the login scene.
class LoginAccessFlowController : public framework::StandaloneScriptableInstaller<IScreenFlowController> {};

// Which flavour of login this build has. The name counts: "Offline" needs no server.
struct LoginAccessMode {
    // Then the login is only a choice of role: nobody's profiles come from a server, and there is no way to log out.
    bool IsWithoutAccounts() const { return engine::Contains(engine::ToLower(name), "offline"); }
    // Whoever has logged in that way has this for an access token.
    static constexpr char kTokenWithoutAccount[] = "offline";

    std::string name;
    framework::SceneField defaultStartScene;
    std::shared_ptr<const LoginAccessFlowController> defaultStartSceneController;
    std::shared_ptr<const ProfileManagerScriptableInstaller> defaultProfileManagerInstaller;
};

}  // namespace accounts
