#pragma once

#include "hub/core/ScreenController.h"

namespace hub {

// How the login screen starts.
struct LoginScreenLaunchData : ScreenLaunchData {
    enum class Actions { Login, Signup, ChooseSignupLoginOrSkip, SharedLoginOnly };

    LoginScreenLaunchData(Actions action, bool ignoreBrowserLoginCookie)
        : IgnoreBrowserLoginCookie(ignoreBrowserLoginCookie), Action(action) {}

    // Asks for the login form even if the browser remembers a login.
    const bool IgnoreBrowserLoginCookie;
    const Actions Action;
};

}  // namespace hub
