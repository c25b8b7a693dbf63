#include "accounts/flow/TeacherStudentLoginFlowController.h"

#include <fmt/core.h>

#include "accounts/base/LoginAccessMode.h"
#include "accounts/login/LoginAccessControllerExtensions.h"
#include "accounts/login/LoginTexts.h"
#include "accounts/profiles/ProfileExtensions.h"
#include "accounts/sessions/IUserPlaySessionManager.h"
#include "backend/http/BackendErrors.h"
#include "engine/container/Container.h"
#include "engine/core/Log.h"
#include "engine/core/Strings.h"
#include "engine/graphics/Texture.h"
#include "framework/analytics/IAnalytics.h"
#include "framework/localization/LocaleManager.h"

namespace accounts {

using namespace engine;
using backend::UserInfoPtr;
using profiles::IProfile;
using profiles::ProfilePtr;

namespace {

constexpr float kSpinnerFade = 0.2f;
// Says that the child has yet to choose one. An empty name would get any picture at the next start.
constexpr const char* kNoAvatar = "none";

bool HasAvatar(IProfile& profile) {
    const std::string avatar = GetAvatar(profile);
    return !avatar.empty() && avatar != kNoAvatar;
}

std::string Describe(const std::exception_ptr& failure) {
    const auto* const error = ErrorAs<std::exception>(failure);
    return error ? TypeName(typeid(*error)) + ", " + error->what() : "unknown";
}

}  // namespace

void TeacherStudentLoginFlowController::Inject(Container& container) {
    const auto resolve = [&container]<class T>(T*& service) { service = &container.Resolve<std::remove_cv_t<T>>(); };
    const auto resolveScreen = [&container]<class T>(Ref<T>& screen) { screen = container.Resolve<T>(); };
    resolve(m_LoginAccessMode);
    resolve(m_LocaleManager);
    resolve(m_UserPlaySessionManager);
    resolve(m_ProfileManager);
    resolve(m_LoginAccess);
    resolve(m_LoginAccessForceLogout);
    resolve(m_UserTypeManager);
    resolve(m_UserDialog);
    resolve(m_GroupService);
    resolve(m_ProfileAvatarBundle);
    resolve(m_Analytics);
    resolveScreen(m_SpinnerView);
    resolveScreen(m_UserTypeSelectionController);
    resolveScreen(m_WelcomeBackController);
    resolveScreen(m_AvatarSelectionMenuController);
    resolveScreen(m_JoinClassMenuController);
    resolveScreen(m_UnConventionalOnBoardingMenuController);
}

// --- Who is still logged in

Task<> TeacherStudentLoginFlowController::Play(CancellationToken cancellationToken) {
    Trace("Play: flow start");
    m_SpinnerView->SetVisible(true, this);
    std::exception_ptr failure;
    try {
        CorrectUserType();
        co_await CheckOrRefreshSession(cancellationToken);
        Trace("Play: user is already logged in");
        if (m_UserTypeManager->UserType() != UserType::Student) co_return co_await StartTeacherSession();
        const bool isSettled = co_await ResumeStudent(cancellationToken);
        if (!isSettled) co_return co_await SettleStudent(m_ProfileManager->Current(), cancellationToken);
    } catch (...) {
        failure = std::current_exception();
    }
    cancellationToken.ThrowIfCancelled();
    if (!m_SpinnerView) co_return;
    m_SpinnerView->SetVisible(false, this);
    co_await Delay(kSpinnerFade, cancellationToken);
    if (!failure) co_return co_await PlayWelcomeBack(cancellationToken);

    if (ErrorAs<backend::LoginException>(failure)) {
        Trace("Play: No session to refresh, start login");
    } else if (ErrorAs<backend::LoginAccessException>(failure)) {
        Trace("Play: Could not refresh token");
    } else {
        Log::Exception(backend::LoginAccessException("Unexpected exception during already logged in user "
                                                     "initialization. Exception: " +
                                                         Describe(failure),
                                                     failure),
                       "the login flow");
    }
    co_await PlayUserTypeSelection(cancellationToken);
}

// Since that login somebody may have tapped another role, and then given up. A parent may so come to count as a
// teacher, who takes nearly the same ways.
void TeacherStudentLoginFlowController::CorrectUserType() {
    const UserInfoPtr user = m_LoginAccess->CurrentUser();
    const bool isStudent = std::dynamic_pointer_cast<backend::UserStudentInfo>(user) != nullptr;
    const bool countsAsStudent = m_UserTypeManager->UserType() == UserType::Student;
    if (!user || isStudent == countsAsStudent) return;
    m_UserTypeManager->SetUserType(isStudent ? UserType::Student : UserType::Teacher);
}

Task<> TeacherStudentLoginFlowController::CheckOrRefreshSession(CancellationToken cancellationToken) {
    try {
        co_await backend::CheckOrRefreshSession(*m_LoginAccess, std::move(cancellationToken));
    } catch (const Error&) {
        if (!IsServerTrouble(std::current_exception())) throw;
        Trace("Play: The server can't be asked about the session, so it goes on");
    }
}

Task<bool> TeacherStudentLoginFlowController::ResumeStudent(CancellationToken token) {
    const ProfilePtr profile = m_ProfileManager->Current();
    if (!profile) throw InvalidOperationError("The current profile is null, forcing re-logging");
    bool isServerReached = true;
    try {
        co_await m_ProfileManager->Synchronize(profile, std::move(token));
    } catch (const Error&) {
        isServerReached = false;
        Trace("Cannot synchronize after checkOrRefresh session, launch anyways. Exception: " +
              Describe(std::current_exception()));
    }
    // With neither, the child has never got past the class code. Without a server it can't do so now, but can play.
    const bool isSettled = HasAvatar(*profile) || !GetGroups(*profile).empty();
    if (isSettled) FillGaps(profile);
    m_ProfileManager->Update(profile);
    co_return isSettled || !isServerReached;
}

void TeacherStudentLoginFlowController::FillGaps(const ProfilePtr& profile) {
    const bool hasAvatar = HasAvatar(*profile);
    const bool hasCulture = !GetCultureName(*profile).empty();
    if (!hasAvatar) {
        Trace("Falling back to a random avatar");
        SetAvatar(*profile, m_ProfileAvatarBundle->GetRandomAvatar()->Name());
    }
    if (!hasCulture) {
        Trace("Falling back to default locale");
        SetCultureName(*profile, m_LocaleManager->DefaultLocaleUI().cultureName);
    }
    if (!hasAvatar || !hasCulture) m_ProfileManager->SynchronizedUpdate(profile, {});
}

Task<> TeacherStudentLoginFlowController::PlayWelcomeBack(CancellationToken token) {
    while (true) {
        Trace("PlayWelcomeBack");
        if (!co_await WaitForWelcomed(token)) co_return co_await ForgetWelcomed(token);
        // Who has just logged out by the menu is gone before this screen is.
        if (!m_ProfileManager->Current()) co_return co_await PlayUserTypeSelection(token);
        try {
            co_return co_await m_UserPlaySessionManager->Start();
        } catch (const Error& error) {
            Log::Exception(error, "starting the game for a student who has come back");
        }
    }
}

Task<bool> TeacherStudentLoginFlowController::WaitForWelcomed(CancellationToken token) {
    try {
        co_await m_WelcomeBackController->Play(std::move(token));
        co_return true;
    } catch (const OperationCancelled&) {
        if (!m_WelcomeBackController || !m_WelcomeBackController->IsWrongUser()) throw;
        co_return false;
    }
}

Task<> TeacherStudentLoginFlowController::ForgetWelcomed(CancellationToken token) {
    Trace("PlayWelcomeBack. User is not the welcomed one");
    if (m_LoginAccess->LoggedIn()) {
        try {
            // It leads back to this scene.
            co_await m_LoginAccessForceLogout->ForceLogout();
            co_return;
        } catch (const Error& error) {
            Log::Exception(error, "logging out the student who was welcomed");
        }
    }
    co_await PlayUserTypeSelection(std::move(token));
}

// --- Everybody else

Task<> TeacherStudentLoginFlowController::PlayUserTypeSelection(CancellationToken token) {
    while (true) {
        ++m_Attempt;
        Trace("PlayUserTypeSelection");
        std::exception_ptr failure;
        // Else the user has read about it already.
        bool isFailureUntold = m_LoginAccessMode->IsWithoutAccounts();
        try {
            co_await Delay(transitionDuration, token);
            co_await SelectUserType(token);
            LogEvent("Try Login");
            const UserInfoPtr user = co_await Login(token);
            isFailureUntold = true;
            LogEvent("Finish Login");
            co_return co_await StartSession(user, token);
        } catch (...) {
            failure = std::current_exception();
        }
        token.ThrowIfCancelled();
        if (!m_SpinnerView || !m_UserTypeSelectionController) co_return;
        Trace("PlayUserTypeSelection: Unexpected error, restart login. Exception " + Describe(failure));
        m_SpinnerView->SetVisible(false, this);
        if (isFailureUntold && ErrorAs<Error>(failure)) {
            co_await DisplayLoginAccessErrorMessage(*m_UserDialog, LoginTexts::LogIn(), failure, Retry::No, token);
        }
        m_UserTypeSelectionController->Refresh();
    }
}

Task<> TeacherStudentLoginFlowController::SelectUserType(CancellationToken token) {
    const UserType userType = co_await m_UserTypeSelectionController->Flow(std::move(token));
    m_UserTypeManager->SetUserType(userType);
    Trace(fmt::format("PlayUserTypeSelection: user type selected {}", ToString(userType)));
}

Task<UserInfoPtr> TeacherStudentLoginFlowController::Login(CancellationToken token) {
    // The choice is the login there, and no page opens that a dialog could speak of.
    if (m_LoginAccessMode->IsWithoutAccounts()) return m_LoginAccess->Login(std::move(token));
    return LoginWithUserDialog(*m_LoginAccess, *m_UserDialog, std::move(token));
}

Task<> TeacherStudentLoginFlowController::StartSession(UserInfoPtr user, CancellationToken token) {
    m_UserTypeSelectionController->SetVisible(false);
    m_SpinnerView->SetVisible(true, this);
    switch (m_UserTypeManager->UserType()) {
    case UserType::Student: co_return co_await OnBoardStudent(std::move(user), std::move(token));
    case UserType::Teacher:
    case UserType::Parent: co_return co_await OnBoardTeacher(std::move(token));
    }
}

Task<> TeacherStudentLoginFlowController::OnBoardStudent(UserInfoPtr user, CancellationToken token) {
    ProfilePtr profile = m_ProfileManager->Get(user->Id());
    if (profile) {
        co_await m_ProfileManager->Synchronize(profile, token);
        m_ProfileManager->SetCurrent(profile);
    } else {
        profile = co_await m_ProfileManager->SynchronizedAddAndSelect(
            std::make_shared<profiles::Profile>(user->Id(), user->UserName()), token);
    }
    if (!HasAvatar(*profile)) SetAvatar(*profile, kNoAvatar);
    m_ProfileManager->Update(profile);
    co_await SettleStudent(profile, std::move(token));
}

Task<> TeacherStudentLoginFlowController::SettleStudent(ProfilePtr profile, CancellationToken token) {
    if (GetGroups(*profile).empty()) co_await PlayOnBoarding(*m_JoinClassMenuController, token);
    if (!HasAvatar(*profile)) co_await PlayOnBoarding(*m_AvatarSelectionMenuController, token);
    Trace("StartStudentSession");
    co_await m_UserPlaySessionManager->Start();
}

Task<> TeacherStudentLoginFlowController::OnBoardTeacher(CancellationToken token) {
    const bool hasClass = !(co_await m_GroupService->GetGroupsInfo(token)).empty();
    if (!hasClass) co_await PlayOnBoarding(*m_UnConventionalOnBoardingMenuController, token);
    co_await StartTeacherSession();
}

Task<> TeacherStudentLoginFlowController::PlayOnBoarding(ScreenControllerBase& screen, CancellationToken token) {
    const std::string name = TypeName(typeid(screen));
    Trace("Play " + name);
    m_SpinnerView->SetVisible(false, this);
    co_await Delay(transitionDuration, token);
    try {
        co_await screen.Play(token);
    } catch (const Error&) {
        Log::Exception(Error(name + ": Unexpected exception", std::current_exception()), "the login flow");
    }
    m_SpinnerView->SetVisible(true, this);
}

Task<> TeacherStudentLoginFlowController::StartTeacherSession() {
    Trace("StartTeacherSession");
    for (const ProfilePtr& profile : std::vector(m_ProfileManager->Profiles())) {
        m_ProfileManager->Synchronize(profile, {});
    }
    co_await m_UserPlaySessionManager->Start();
}

void TeacherStudentLoginFlowController::LogEvent(const std::string& event) const {
    m_Analytics->LogEvent(event, {{"user_type", std::string(ToString(m_UserTypeManager->UserType()))}});
}

void TeacherStudentLoginFlowController::Trace(std::string_view message) const {
    Log::Info(fmt::format("===> {}. Request Token {}", message, m_Attempt));
}

}  // namespace accounts
