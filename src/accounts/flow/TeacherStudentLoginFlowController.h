#pragma once

#include <string_view>

#include "accounts/flow/AvatarSelectionMenuController.h"
#include "accounts/flow/JoinClassMenuController.h"
#include "accounts/flow/UnconventionalOnboardingMenuController.h"
#include "accounts/flow/UserTypeSelectionMenuController.h"
#include "accounts/flow/WelcomeBackMenuController.h"
#include "backend/login/ILoginAccessController.h"
#include "framework/views/SpinnerView.h"

namespace framework {
class LocaleManager;
}

namespace accounts {

class ILoginAccessForceLogoutController;
class IUserPlaySessionManager;
struct LoginAccessMode;

// Leads everybody from the login scene into the app. Who is still logged in is welcomed back or sent straight on;
// all others say who they are, log in, and settle what a new account lacks: a class, and a student's picture.
// It starts and ends with its scene. Whatever fails is logged, and the last choice is offered again.
class TeacherStudentLoginFlowController : public engine::Owner,
                                          public engine::IInitializable,
                                          public engine::IDisposable,
                                          public IScreenFlowController {
public:
    ~TeacherStudentLoginFlowController() override { End(); }

    void Inject(engine::Container& container);
    void Initialize() override { Play({}); }
    void Dispose() override { End(); }
    engine::Task<> Play(engine::CancellationToken cancellationToken) override;
    virtual engine::Task<backend::UserInfoPtr> Login(engine::CancellationToken token);
    // Fails when there is no session to go on with. One that the server could not be asked about is good enough.
    virtual engine::Task<> CheckOrRefreshSession(engine::CancellationToken cancellationToken);

    // Before each screen, in seconds.
    float transitionDuration = 0.2f;

private:
    void CorrectUserType();
    // Whether the child can play, or else has yet to join a class.
    engine::Task<bool> ResumeStudent(engine::CancellationToken token);
    void FillGaps(const profiles::ProfilePtr& profile);
    engine::Task<> PlayWelcomeBack(engine::CancellationToken token);
    // Whether it is the one who was welcomed.
    engine::Task<bool> WaitForWelcomed(engine::CancellationToken token);
    engine::Task<> ForgetWelcomed(engine::CancellationToken token);

    engine::Task<> PlayUserTypeSelection(engine::CancellationToken token);
    engine::Task<> SelectUserType(engine::CancellationToken token);
    engine::Task<> StartSession(backend::UserInfoPtr user, engine::CancellationToken token);
    engine::Task<> OnBoardStudent(backend::UserInfoPtr user, engine::CancellationToken token);
    engine::Task<> SettleStudent(profiles::ProfilePtr profile, engine::CancellationToken token);
    engine::Task<> OnBoardTeacher(engine::CancellationToken token);
    // A screen that fails is passed over.
    engine::Task<> PlayOnBoarding(ScreenControllerBase& screen, engine::CancellationToken token);
    engine::Task<> StartTeacherSession();

    void LogEvent(const std::string& event) const;
    void Trace(std::string_view message) const;

    const LoginAccessMode* m_LoginAccessMode = nullptr;
    framework::LocaleManager* m_LocaleManager = nullptr;
    engine::Ref<framework::SpinnerView> m_SpinnerView;
    IUserPlaySessionManager* m_UserPlaySessionManager = nullptr;
    profiles::ISyncProfileManager* m_ProfileManager = nullptr;
    backend::ILoginAccessController* m_LoginAccess = nullptr;
    ILoginAccessForceLogoutController* m_LoginAccessForceLogout = nullptr;
    IUserTypeManager* m_UserTypeManager = nullptr;
    IUserDialogManager* m_UserDialog = nullptr;
    backend::IGroupService* m_GroupService = nullptr;
    const ProfileAvatarBundle* m_ProfileAvatarBundle = nullptr;
    framework::IAnalytics* m_Analytics = nullptr;
    // When the scene goes, its screens go first.
    engine::Ref<UserTypeSelectionMenuController> m_UserTypeSelectionController;
    engine::Ref<WelcomeBackMenuController> m_WelcomeBackController;
    engine::Ref<AvatarSelectionMenuController> m_AvatarSelectionMenuController;
    engine::Ref<JoinClassMenuController> m_JoinClassMenuController;
    engine::Ref<UnconventionalOnboardingMenuController> m_UnConventionalOnBoardingMenuController;
    // Tells the lines of one attempt from those of the next.
    int m_Attempt = 0;
};

}  // namespace accounts
