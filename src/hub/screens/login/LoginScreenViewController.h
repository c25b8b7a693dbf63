#pragma once

#include <functional>
#include <string>

#include "hub/core/AuthorizationToken.h"
#include "hub/core/LoginScreenLaunchData.h"
#include "hub/core/ScreenController.h"
#include "hub/screens/login/AuthenticationDialogs.h"
#include "hub/screens/login/LoginScreenView.h"

namespace hub {

// Logs a parent in, or signs them up, on a page in the browser. It completes when that has worked or was skipped; the
// login itself says which.
class LoginScreenViewController final : public ScreenControllerOf<LoginScreenView> {
public:
    using ScreenController::Launch;

    void OnLoginSuccess() { Complete(); }

private:
    enum class Page { Login, SignUp };

    void Launch(const ScreenLaunchDataPtr& screenLaunchData) override;
    void Update() override;
    void OnDestroy() override;

    // The start, to which a cancel, a retry and a failure lead back.
    engine::Task<> ShowOptionsOrForceLogin();
    void ShowSignUpLoginOrSkipPopup();
    void ShowSkipAuthenticationPopup();
    void ShowNoConnectionPopup(std::function<void()> action);

    void OnAttemptClick(Page page);
    engine::Task<> LaunchBrowserLater(Page page);
    engine::Task<> LaunchBrowser(Page page);
    engine::Task<bool> AgreesToLeaveAccount();
    std::string AddressOf(Page page, bool isHandedOver) const;

    void OnCancelLoginClick();
    void GoBack();
    void OnAuthenticationError(const std::string& message);
    engine::Task<> LoginWithBrowserToken(AuthorizationToken token);
    bool IsLoggedInWith(const AuthorizationToken& token) const;

    std::shared_ptr<const LoginScreenLaunchData> loginScreenLaunchData;
    // From the start of an attempt to its end.
    bool browserIsVisible = false;
    std::string authenticationAction;
    engine::Subscriptions m_Listening;
};

}  // namespace hub
