#pragma once

#include <string_view>

#include "accounts/base/ScreenController.h"
#include "accounts/base/UserType.h"
#include "backend/login/ILoginAccessController.h"
#include "backend/users/IGroupService.h"
#include "engine/container/Lifecycle.h"
#include "profiles/sync/ISyncProfileManager.h"

namespace framework {
class LocaleManager;
class SpinnerView;
}  // namespace framework

namespace accounts {

class AvatarSelectionMenuController;
class ILoginAccessForceLogoutController;
class IUserDialogManager;
class IUserPlaySessionManager;
class JoinClassMenuController;
class ProfileAvatarBundle;
class UnconventionalOnboardingMenuController;
class UserTypeSelectionMenuController;
class WelcomeBackMenuController;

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
    enum class Welcome { Resumed, WrongUser };

    // Answers whether there was a session to go on with.
    engine::Task<bool> Resume(engine::CancellationToken token);
    engine::Task<> RefreshStudent(engine::CancellationToken token);
    void FillGaps(const profiles::ProfilePtr& profile);
    engine::Task<> PlayWelcomeBack(engine::CancellationToken token);
    engine::Task<> PlayUserTypeSelection(engine::CancellationToken token);
    engine::Task<> LogInAndStart(engine::CancellationToken token);
    engine::Task<> PlayStudentOnBoarding(backend::UserInfoPtr user, engine::CancellationToken token);
    engine::Task<> PlayTeacherOnBoarding(engine::CancellationToken token);
    // A screen that fails is passed over.
    engine::Task<> PlayOnBoardingScreen(IScreenFlowController* screen, std::string name,
                                        engine::CancellationToken token);
    engine::Task<> StartStudentSession();
    engine::Task<> StartTeacherSession();
    engine::Task<> HideSpinner(engine::CancellationToken token);
    void Trace(std::string_view message) const;

    framework::LocaleManager* m_LocaleManager = nullptr;
    framework::SpinnerView* m_SpinnerView = nullptr;
    IUserPlaySessionManager* m_UserPlaySessionManager = nullptr;
    profiles::ISyncProfileManager* m_ProfileManager = nullptr;
    backend::ILoginAccessController* m_LoginAccess = nullptr;
    ILoginAccessForceLogoutController* m_LoginAccessForceLogout = nullptr;
    IUserTypeManager* m_UserTypeManager = nullptr;
    IUserDialogManager* m_UserDialog = nullptr;
    backend::IGroupService* m_GroupService = nullptr;
    const ProfileAvatarBundle* m_ProfileAvatarBundle = nullptr;
    UserTypeSelectionMenuController* m_UserTypeSelectionController = nullptr;
    WelcomeBackMenuController* m_WelcomeBackController = nullptr;
    AvatarSelectionMenuController* m_AvatarSelectionMenuController = nullptr;
    JoinClassMenuController* m_JoinClassMenuController = nullptr;
    UnconventionalOnboardingMenuController* m_UnConventionalOnBoardingMenuController = nullptr;
    framework::IAnalytics* m_Analytics = nullptr;
    // Tells the lines of one attempt from those of the next.
    int m_Attempt = 0;
};

}  // namespace accounts
