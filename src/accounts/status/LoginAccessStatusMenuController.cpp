/*
 * Joins a status menu to the profile session, the login and the class code dialog. It listens to
 * the menu's events and to changes of the user, and calls back into the menu to show or hide what
 * follows from them.
 */
#include "accounts/status/LoginAccessStatusMenuController.h"

#include "accounts/base/LoginAccessMode.h"
#include "engine/container/Container.h"
#include "engine/tasks/Waits.h"

namespace accounts {

using namespace engine;

namespace {

// Its scene goes meanwhile, and the session may do so too.
Task<> Leave(profiles::ProfileSessionPtr session) {
    // A free function with its own copy of the pointer needs nothing of the controller once it has
    // started.
    co_await session->Quit();
}

}  // namespace

void LoginAccessStatusMenuController::Inject(Container& container) {
    container.Fill(m_ProfileSession, m_LoginAccess);
    m_HasAccounts = !container.Resolve<LoginAccessMode>().IsWithoutAccounts();
}

void LoginAccessStatusMenuController::Start() {
    m_LoginAccessStatusMenuView = ui::Node::Get<LoginAccessStatusMenuView>(Object());
    m_LoginAccessStatusMenuView->OnChangeProfile.Add(*this, [this] { OnChangeProfile(); });
    m_LoginAccessStatusMenuView->OnDisplayClassCode.Add(
        *this, [this](const ProfileViewData::Group& group) { OnDisplayClassCode(group); });
    const auto offerLogout = [this](const backend::UserInfoPtr& user) {
        m_LoginAccessStatusMenuView->LogoutButton().Object().SetActive(user && m_HasAccounts);
    };
    m_LoginAccess->OnCurrentUserChanged.Add(*this, offerLogout);
    // The event reports changes, so the user who is there at the start is handled here.
    offerLogout(m_LoginAccess->CurrentUser());
}

void LoginAccessStatusMenuController::OnChangeProfile() {
    if (const profiles::ProfileSessionPtr playing = m_ProfileSession->GetCurrent()) Leave(playing);
}

Task<> LoginAccessStatusMenuController::OnDisplayClassCode(ProfileViewData::Group group) {
    co_await Delay(0.25f);
    co_await classCodeDialogController->DisplayClassCode(std::move(group), *m_LoginAccessStatusMenuView);
    // By now the board is up, with this menu as its last view. Taking the waiting view off leaves
    // the menu usable when a tap on the overlay reopens it.
    m_LoginAccessStatusMenuView->OnClose();
    m_LoginAccessStatusMenuView->DisplayWaitingView(false);
}

}  // namespace accounts
