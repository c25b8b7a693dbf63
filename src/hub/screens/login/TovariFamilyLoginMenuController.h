#pragma once

#include <functional>

#include "hub/core/LoginScreenLaunchData.h"

namespace hub {

// Leads a parent through the ways to log in, and says at the end whether somebody with an account of their own is:
// first the accounts that other apps on this device have left, then the browser. An anonymous account doesn't count. It
// does nothing before Initialize.
class TovariFamilyLoginMenuController : public engine::Component {
public:
    using Action = std::function<void()>;

    // Once, when these are set. One of the two callbacks follows, unless both ways are to be skipped, which is an
    // ArgumentError.
    void Initialize();

    LoginScreenLaunchData::Actions Destination = LoginScreenLaunchData::Actions::Login;
    bool SkipSharedLogin = false;
    bool SkipWebLogin = false;
    // Both may be none. They outlive this scene, so they hold nothing of another one.
    Action OnLoginSuccessCallback;
    Action OnLoginFailedCallback;

    engine::Ref<ScreenController> loadingScreen;
    engine::Ref<ScreenController> loginScreen;
    engine::Ref<ScreenController> sharedLoginScreen;

private:
    void GoToLogin();
    void LaunchLoadingScreen();
    engine::Task<> LaunchSharedLoginScreen();
    // Answers whether somebody has logged in.
    engine::Task<bool> OfferSharedUsers();
    engine::Task<> LaunchWebLoginScreen();
    bool HasAccount() const;
    void Finish(bool hasLoggedIn);

    TovariFamilyManager* manager = nullptr;
};

}  // namespace hub
