#pragma once

#include <functional>

#include "engine/scene/Component.h"
#include "hub/login/LoginScreenLaunchData.h"

namespace hub {

// Leads a parent through the ways to log in, and says at the end whether somebody with an account of their own is.
// An anonymous account doesn't count. It does nothing before Initialize.
class TovariFamilyLoginMenuController : public engine::Component {
public:
    using Action = std::function<void()>;

    // Once, when these are set. One of the two callbacks follows.
    void Initialize();

    LoginScreenLaunchData::Actions Destination = LoginScreenLaunchData::Actions::Login;
    bool SkipSharedLogin = false;
    bool SkipWebLogin = false;
    // Both may be none. They outlive this scene, so they hold nothing of another one.
    Action OnLoginSuccessCallback;
    Action OnLoginFailedCallback;
};

}  // namespace hub
