#pragma once

#include "accounts/base/ScreenController.h"
#include "accounts/base/UserType.h"
#include "accounts/flow/LoginAccessTeacherMenuView.h"
#include "backend/login/ILoginAccessController.h"
#include "engine/container/Lifecycle.h"
#include "framework/views/SpinnerView.h"

namespace accounts {

class IUserDialogManager;
class IUserPlaySessionManager;

// Leads through the login scene of a school where only teachers log in: one screen with one button.
// Who is still logged in goes straight on. After a failure the button is offered again.
class ScreenTeacherFlowController : public engine::Owner,
                                    public engine::IInitializable,
                                    public engine::IDisposable,
                                    public IScreenFlowController {
public:
    ScreenTeacherFlowController(IUserPlaySessionManager& userPlaySessionManager,
                                backend::ILoginAccessController& loginAccessController,
                                LoginAccessTeacherMenuView& view, IUserDialogManager& userDialog,
                                framework::SpinnerView& introSpinnerView, IUserTypeManager& userTypeManager)
        : m_UserPlaySessionManager(userPlaySessionManager),
          m_LoginAccessController(loginAccessController),
          m_View(view),
          m_UserDialog(userDialog),
          m_IntroSpinnerView(introSpinnerView),
          m_UserTypeManager(userTypeManager) {}
    ~ScreenTeacherFlowController() override { End(); }

    void Dispose() override { End(); }
    void Initialize() override { Play({}); }
    engine::Task<> Play(engine::CancellationToken cancellationToken) override;

private:
    // Also one that the server can't be asked about.
    engine::Task<bool> HasSession(engine::CancellationToken token);
    void SetupLogin();
    engine::Task<> Login();
    engine::Task<> HandleFailedLogin(std::string message);

    IUserPlaySessionManager& m_UserPlaySessionManager;
    backend::ILoginAccessController& m_LoginAccessController;
    engine::Ref<LoginAccessTeacherMenuView> m_View;
    IUserDialogManager& m_UserDialog;
    engine::Ref<framework::SpinnerView> m_IntroSpinnerView;
    IUserTypeManager& m_UserTypeManager;
    engine::CancellationSource m_LoginCancellation;
};

}  // namespace accounts
