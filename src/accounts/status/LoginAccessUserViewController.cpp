/*
 * Keeps the login badge in step with the current user and runs the logout. A tap on a logout
 * button asks for teacher access first. RefreshStateAsync turns the light to progress, logs out or
 * checks the session, and then reads the login afresh. The synchronized controller lays the
 * synchronization state of the profiles over the light that the login alone would give. Requests
 * run on tokens made from the controller's own.
 */
#include "accounts/status/LoginAccessUserViewController.h"

#include "accounts/login/LoginAccessControllerExtensions.h"
#include "accounts/profiles/StateToShow.h"
#include "engine/core/Log.h"
#include "engine/tasks/Combine.h"

namespace accounts {

using namespace engine;
using ViewState = LoginAccessStatusView::ViewState;
using profiles::SynchronizationState;

LoginAccessUserViewController::LoginAccessUserViewController(
    backend::ILoginAccessController& loginAccess, LoginAccessUserView& loginAccessUserView,
    LoginAccessSimpleDialogView& simpleDialogView, IUserDialogManager& userDialog,
    TeacherModeViewController& teacherAccess, std::vector<LoginAccessStatusMenuView*> loginAccessStatusMenuViews)
    : m_LoginAccess(loginAccess),
      m_UserView(loginAccessUserView),
      m_SimpleDialogView(simpleDialogView),
      m_UserDialog(userDialog),
      m_TeacherAccess(teacherAccess),
      m_LoginAccessStatusMenuViews(std::move(loginAccessStatusMenuViews)) {}

bool LoginAccessUserViewController::IsRequestInProgress() const {
    // There is no separate flag: the light is the record, so whatever changes the light also
    // changes this answer.
    return m_UserView && m_UserView->Status().State() == ViewState::Progress;
}

void LoginAccessUserViewController::Initialize() {
    Refresh();
    m_LoginAccess.OnCurrentUserChanged.Add(*this, [this](const backend::UserInfoPtr&) { Refresh(); });
    for (LoginAccessStatusMenuView* menu : m_LoginAccessStatusMenuViews) {
        menu->LogoutButton().onClick.Add(*this, [this] { TeacherAccessRequestAsync(); });
    }
    // Not awaited: the badge already shows the user known so far, and is refreshed again if the
    // check succeeds.
    RefreshWhenChecked();
}

void LoginAccessUserViewController::Refresh() {
    if (!m_UserView) return;
    const backend::UserInfoPtr user = m_LoginAccess.CurrentUser();
    // With nobody logged in, the name is emptied, the explanation takes its place and the light
    // shows an error.
    m_UserView->SetExplanationEnabled(!user);
    m_UserView->SetUserName(user ? user->UserName() : "");
    m_UserView->Status().SetState(user ? ViewState::Ok : ViewState::Error);
}

Task<> LoginAccessUserViewController::RefreshWhenChecked() {
    try {
        co_await backend::CheckOrRefreshSession(m_LoginAccess, Token());
        Refresh();
    } catch (const Error& error) {
        // Initialize does not await this task, so the error ends here in the log, and the badge is
        // left as it was.
        Log::Info(std::string("===> The badge found no session: ") + error.what());
    }
}

Task<> LoginAccessUserViewController::TeacherAccessRequestAsync() {
    m_RequestAccess = CancellationSource(Token());
    // If access is refused, nothing further happens here and the user stays logged in.
    if (co_await IsAccessGranted(m_TeacherAccess, m_RequestAccess.Token())) RefreshState();
}

Task<> LoginAccessUserViewController::RefreshStateAsync() {
    constexpr float kMostSeconds = 2000;
    m_Request = CancellationSource(Token());
    m_Request.CancelAfter(kMostSeconds);
    const CancellationToken token = m_Request.Token();
    if (m_UserView) m_UserView->Status().SetState(ViewState::Progress);
    const Task<> work = LogOutOrRefresh(token);
    // The outcome of the work is not looked at. Refresh asks the login who is there now and sets
    // the badge from that, whether the logout went through or not.
    co_await WhenSettled({work});
    Refresh();
}

Task<> LoginAccessUserViewController::LogOutOrRefresh(CancellationToken token) {
    // Also when the login has run out: whatever the logout sends renews it.
    if (m_LoginAccess.LoggedIn() && m_SimpleDialogView) {
        co_await LogoutWithUserDialog(m_LoginAccess, *m_SimpleDialogView, m_UserDialog,
                                      {.allowedRetries = 1, .allowForceQuit = true}, std::move(token));
    } else if (m_LoginAccess.LoggedIn()) {
        // Without a dialog to talk through, the user is not logged out and only the session is
        // checked. With nobody logged in, neither branch runs.
        co_await backend::CheckOrRefreshSession(m_LoginAccess, std::move(token));
    }
}

LoginAccessSynchronizedUserViewController::LoginAccessSynchronizedUserViewController(
    backend::ILoginAccessController& loginAccess, LoginAccessUserView& loginAccessUserView,
    ProfileSynchronizerManager& profileSynchronizerManager, LoginAccessSimpleDialogView& simpleDialogView,
    IUserDialogManager& userDialog, TeacherModeViewController& teacherAccess,
    std::vector<LoginAccessStatusMenuView*> loginAccessStatusMenuViews)
    : LoginAccessUserViewController(loginAccess, loginAccessUserView, simpleDialogView, userDialog, teacherAccess,
                                    std::move(loginAccessStatusMenuViews)),
      m_ProfileSynchronizerManager(profileSynchronizerManager) {}

void LoginAccessSynchronizedUserViewController::Initialize() {
    LoginAccessUserViewController::Initialize();
    const auto read = [this] { return StateToShow(m_ProfileSynchronizerManager); };
    profiles::StateChanges(read, Token()).Add(*this, [this](SynchronizationState state) {
        // The light belongs to the request that is under way.
        if (!IsRequestInProgress() || LoginAccess().LoggedIn()) SetUserViewStateFromSynchronizationState(state);
    });
}

void LoginAccessSynchronizedUserViewController::Refresh() {
    // The order counts: the base sets name and light by the login, then the light alone is
    // overwritten. A logged-in user whose profiles are Faulted gets Ok first and ends with Error.
    LoginAccessUserViewController::Refresh();
    SetUserViewStateFromSynchronizationState(StateToShow(m_ProfileSynchronizerManager));
}

void LoginAccessSynchronizedUserViewController::SetUserViewStateFromSynchronizationState(SynchronizationState state) {
    if (!UserView()) return;
    switch (state) {
    case SynchronizationState::Faulted:
    case SynchronizationState::NonSynchronized: return UserView()->Status().SetState(ViewState::Error);
    // A synchronization state of None shows as progress, not as the empty light of
    // ViewState::None.
    case SynchronizationState::None: return UserView()->Status().SetState(ViewState::Progress);
    case SynchronizationState::Synchronized: return UserView()->Status().SetState(ViewState::Ok);
    }
}

}  // namespace accounts
