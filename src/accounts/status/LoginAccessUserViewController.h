/*
 * Ties the user badge to the login controller, together with the logout dialog, the user dialogs,
 * the teacher code and the status menus. The base class serves a plain login. The derived one adds
 * a synchroniser manager and overrides Initialize and Refresh, so a refresh called through the
 * base reaches the version that knows of synchronisation. The partners come in through the
 * constructor and are not owned here.
 */
#pragma once

#include <string>
#include <vector>

#include "accounts/base/LoginAccessMode.h"
#include "accounts/login/LoginAccessSimpleDialogView.h"
#include "accounts/status/LoginAccessStatusMenuView.h"
#include "accounts/status/LoginAccessUserView.h"
#include "accounts/teacher/TeacherModeViewController.h"
#include "backend/login/ILoginAccessController.h"
#include "profiles/sync/ProfileSynchronizers.h"

namespace accounts {

class IUserDialogManager;

// Keeps the badge up to date, and takes the user through a logout, for which the teacher code is needed.
class LoginAccessUserViewController : public engine::Owner, public engine::IInitializable, public engine::IDisposable {
public:
    LoginAccessUserViewController(backend::ILoginAccessController& loginAccess,
                                  LoginAccessUserView& loginAccessUserView,
                                  LoginAccessSimpleDialogView& simpleDialogView, IUserDialogManager& userDialog,
                                  TeacherModeViewController& teacherAccess,
                                  std::vector<LoginAccessStatusMenuView*> loginAccessStatusMenuViews);
    // End() can be reached more than once: by Dispose(), then by this destructor, and for the
    // derived class by its own destructor before this one. It has to bear being repeated.
    ~LoginAccessUserViewController() override { End(); }

    bool IsRequestInProgress() const;

    void Initialize() override;
    void Dispose() override { End(); }
    virtual void Refresh();
    // Starts the task and drops it, so the caller learns nothing of its end. Await
    // RefreshStateAsync() where something has to follow.
    void RefreshState() { RefreshStateAsync(); }
    // Logs out; or renews a session that has expired. A second request takes the place of the first.
    engine::Task<> RefreshStateAsync();
    engine::Task<> TeacherAccessRequestAsync();

protected:
    // None when the badge has gone.
    LoginAccessUserView* UserView() const { return m_UserView.Get(); }
    backend::ILoginAccessController& LoginAccess() const { return m_LoginAccess; }

private:
    engine::Task<> RefreshWhenChecked();
    engine::Task<> LogOutOrRefresh(engine::CancellationToken token);

    backend::ILoginAccessController& m_LoginAccess;
    // A view may go before this controller does, so read it through UserView() and test for null
    // each time.
    engine::Ref<LoginAccessUserView> m_UserView;
    engine::Ref<LoginAccessSimpleDialogView> m_SimpleDialogView;
    IUserDialogManager& m_UserDialog;
    TeacherModeViewController& m_TeacherAccess;
    std::vector<LoginAccessStatusMenuView*> m_LoginAccessStatusMenuViews;
    // Two sources, so that one kind of request can be cancelled without ending the other.
    engine::CancellationSource m_Request;
    engine::CancellationSource m_RequestAccess;
};

// The same where profiles are synchronised: the light also tells how that goes.
class LoginAccessSynchronizedUserViewController final : public LoginAccessUserViewController {
public:
    using ProfileSynchronizerManager = profiles::ISynchronizerManager<profiles::IProfile>;

    LoginAccessSynchronizedUserViewController(backend::ILoginAccessController& loginAccess,
                                              LoginAccessUserView& loginAccessUserView,
                                              ProfileSynchronizerManager& profileSynchronizerManager,
                                              LoginAccessSimpleDialogView& simpleDialogView,
                                              IUserDialogManager& userDialog, TeacherModeViewController& teacherAccess,
                                              std::vector<LoginAccessStatusMenuView*> loginAccessStatusMenuViews);
    // Runs End() while the derived part still exists; the base destructor then calls it again.
    ~LoginAccessSynchronizedUserViewController() override { End(); }

    void Initialize() override;
    void Refresh() override;
    void SetUserViewStateFromSynchronizationState(profiles::SynchronizationState state);

private:
    ProfileSynchronizerManager& m_ProfileSynchronizerManager;
};

}  // namespace accounts
