#include "accounts/flow/ScreenTeacherFlowController.h"

#include "accounts/dialogs/UserChoiceDialog.h"
#include "accounts/login/LoginAccessControllerExtensions.h"
#include "accounts/login/LoginTexts.h"
#include "accounts/sessions/IUserPlaySessionManager.h"
#include "engine/core/Log.h"
#include "engine/tasks/Waits.h"

namespace accounts {

using namespace engine;

Task<> ScreenTeacherFlowController::Play(CancellationToken cancellationToken) {
    m_IntroSpinnerView->SetVisible(true);
    co_await Delay(0.5f, cancellationToken);
    m_IntroSpinnerView->SetVisible(false);
    m_View->SetVisible(true);
    try {
        if (co_await HasSession(cancellationToken)) co_return co_await m_UserPlaySessionManager.Start();
    } catch (const Error& error) {
        Log::Exception(error, "going on with a teacher's login");
    }
    SetupLogin();
}

Task<bool> ScreenTeacherFlowController::HasSession(CancellationToken token) {
    try {
        co_await backend::CheckOrRefreshSession(m_LoginAccessController, std::move(token));
        co_return true;
    } catch (const Error&) {
        co_return IsServerTrouble(std::current_exception());
    }
}

void ScreenTeacherFlowController::SetupLogin() {
    m_View->StartLogin();
    m_View->onLoginClicked.Add(*this, [this] { Login(); });
    m_View->onCancelClicked.Add(*this, [this] { m_LoginCancellation.Cancel(); });
}

Task<> ScreenTeacherFlowController::Login() {
    m_LoginCancellation = CancellationSource();
    const CancellationToken token = m_LoginCancellation.Token();
    co_await Delay(0.35f, token);
    // The device may still take everybody for a student, from a time when those could log in too.
    m_UserTypeManager.SetUserType(UserType::Teacher);
    std::string failure;
    try {
        co_await m_LoginAccessController.Login(token);
        co_return co_await m_UserPlaySessionManager.Start();
    } catch (const OperationCancelled&) {
        Log::Info("===> Login cancelled");
        co_return;
    } catch (const Error& error) {
        Log::Exception(error, "a teacher's login");
        failure = error.what();
    }
    co_await HandleFailedLogin(std::move(failure));
}

Task<> ScreenTeacherFlowController::HandleFailedLogin(std::string message) {
    m_View->HandleError();
    try {
        co_await RequestChoice(m_UserDialog, {.message = std::move(message), .ok = LoginTexts::Ok()}).First();
    } catch (const std::exception&) {
    }
    if (m_View) m_View->StartLogin();
}

}  // namespace accounts
