// How the hub goes from scene to scene, into the game and back. Whatever loads a scene is a task of the manager, which
// outlives them all.
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/tasks/Waits.h"
#include "framework/analytics/AppInfoUtility.h"
#include "framework/analytics/IAnalytics.h"
#include "framework/views/SpinnerView.h"
#include "hub/core/DeepLinkParameters.h"
#include "hub/core/ProfileAutoStateTransferor.h"
#include "hub/core/SceneTransitioner.h"
#include "hub/core/ScreenOrientationUtility.h"
#include "hub/core/Session.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/core/TovariFamilyProductSettings.h"
#include "hub/dialogs/UserDialogManager.h"
#include "hub/login/LoginAccessControllerProxy.h"
#include "hub/screens/dialogs/ParentsGateDialogProviderExtension.h"
#include "hub/screens/login/TovariFamilyLoginMenuController.h"
#include "hub/screens/profiles/ProfileCreateSceneView.h"
#include "profiles/sessions/ProfileSessionManager.h"
#include "profiles/sync/ISyncProfileManager.h"

namespace hub {
namespace {

using namespace engine;
using profiles::Profile;
using profiles::ProfilePtr;

}  // namespace

// --- One journey at a time

Task<> TovariFamilyManager::Travel(Journey journey, bool useGenericAnimation) {
    WithdrawJourney();
    m_Journey = std::make_shared<CancellationSource>();
    // It keeps its own share, since the cover outlasts the departure.
    const auto load = [this, journey, useGenericAnimation, share = m_Journey](CancellationToken wanted,
                                                                              framework::Progress) {
        return useGenericAnimation ? journey(wanted) : ShowWhenBusy(journey(wanted));
    };
    return SceneTransitioner::Start(load, m_Journey->Token(), {}, 0, useGenericAnimation);
}

void TovariFamilyManager::WithdrawJourney() {
    if (const auto earlier = std::exchange(m_Journey, nullptr)) earlier->Cancel();
}

void TovariFamilyManager::Depart(const CancellationToken& wanted) {
    wanted.ThrowIfCancelled();
    m_Journey = nullptr;
}

Task<> TovariFamilyManager::ShowWhenBusy(Task<> journey) {
    const Task<> busy = ShowSpinnerSoon().WhileWanted();
    co_await journey;
}

Task<> TovariFamilyManager::ShowSpinnerSoon() {
    constexpr float kUnnoticedSeconds = 0.5f;
    co_await Delay(kUnnoticedSeconds);
    const Subscription busy = Spinner->ShowFor(&busy);
    co_await WhenCancelled(Token());
}

Task<> TovariFamilyManager::LoadScene(std::string scene, CancellationToken wanted) {
    Depart(wanted);
    co_await Scenes::LoadAsync(std::move(scene));
}

void TovariFamilyManager::TravelTo(const std::string& scene) {
    Travel([this, scene](CancellationToken wanted) { return LoadScene(scene, wanted); }, true);
}

// --- The hub's own scenes

void TovariFamilyManager::GoToTovariFamilyIntro() {
    Log::Info("GoToTovariFamilyIntro");
    TravelTo("TovariFamilyIntro");
}

Task<> TovariFamilyManager::GoToTovariFamilyLoginMenu(LoginScreenLaunchData::Actions destination, bool skipSharedLogin,
                                                      bool skipWebLogin, Action onLoginSuccess, Action onLoginFailed) {
    Log::Info("GoToTovariFamilyLoginMenu");
    co_await Travel([this](CancellationToken wanted) { return LoadUpright("TovariFamilyLoginMenu", wanted); }, true);
    auto* const menu = Scenes::FindComponent<TovariFamilyLoginMenuController>();
    if (!menu) throw MissingObjectError("The login menu has no controller");
    menu->Destination = destination;
    menu->SkipSharedLogin = skipSharedLogin;
    menu->SkipWebLogin = skipWebLogin;
    menu->OnLoginSuccessCallback = std::move(onLoginSuccess);
    menu->OnLoginFailedCallback = std::move(onLoginFailed);
    menu->Initialize();
}

Task<> TovariFamilyManager::LoadUpright(std::string scene, CancellationToken wanted) {
    co_await ScreenOrientationUtility::ForcePortrait();
    co_await LoadScene(std::move(scene), wanted);
}

void TovariFamilyManager::GoToSettingMenu() {
    Log::Info("GoToSettingMenu");
    TravelTo("TovariSettingsPage");
}

void TovariFamilyManager::GoToQuickGameMenu() {
    Log::Info("GoToQuickGameMenu");
    Scenes::LoadAsync("TovariFamilyQuickGameMenu", LoadSceneMode::Additive);
}

void TovariFamilyManager::GoToIslandsOverview() {
    Log::Info("GoToIslandsOverview");
    GoToApps("TovariFamilyIslandsOverview", false);
}

void TovariFamilyManager::GoToLaunchpadMenu(bool useGenericAnimation) {
    Log::Info("GoToLaunchpadMenu");
    GoToApps("TovariFamilyLaunchpad", useGenericAnimation);
}

void TovariFamilyManager::GoToApps(const std::string& scene, bool useGenericAnimation) {
    Travel([this, scene](CancellationToken wanted) { return LoadApps(scene, wanted); }, useGenericAnimation);
}

Task<> TovariFamilyManager::LoadApps(std::string scene, CancellationToken wanted) {
    co_await SynchronizeProfileIfNecessary(ProfileManager->Current(), wanted);
    co_await ScreenOrientationUtility::SetLaunchpadOrientation();
    co_await LoadScene(std::move(scene), wanted);
}

void TovariFamilyManager::GoTroughParentGate(Action actionOnAgeVerified, Action actionOnClose) {
    Analytics->LogEvent("Reach Parent Gate Screen");
    const auto onAnswer = [actionOnAgeVerified, actionOnClose](ParentsGateDialogResult result) {
        const Action& action = result == ParentsGateDialogResult::AgeVerified ? actionOnAgeVerified : actionOnClose;
        if (action) action();
    };
    ParentsGateDialogProviderExtension::RequestCancellableParentsGateDialog(*UserDialogManager, *this)
        .Add(*this, onAnswer);
}

void TovariFamilyManager::GoToSettings(hub::SettingsOrigin origin) {
    const auto open = [this, origin] {
        Analytics->LogEvent("Open Settings");
        SettingsOrigin = origin;
        WithdrawJourney();
        Scenes::LoadAsync("TovariSettingsPage");
    };
    GoTroughParentGate(open, [] { Log::Info("Setting parent gate closed"); });
}

Task<Scene*> TovariFamilyManager::GoToOnboarding() {
    WithdrawJourney();
    return Scenes::LoadAsync("OnboardingProfile");
}

void TovariFamilyManager::GoToDebug() {
    WithdrawJourney();
    Scenes::LoadAsync("TovariFamilyDebugMenu");
}

// --- A new child

Task<> TovariFamilyManager::OpenProfileCreate(std::function<void(ProfilePtr)> onComplete, Action onError) {
    co_await Scenes::LoadAsync(ProfileCreateSceneView::kScene, LoadSceneMode::Additive);
    auto* const view = Scenes::FindComponent<ProfileCreateSceneView>();
    if (!view) {
        Log::Error("Expected to find a Profile Create Scene view, fall back ");
        co_await Scenes::UnloadAsync(ProfileCreateSceneView::kScene);
        onError();
        co_return;
    }
    view->OnProfileCreated->Add(
        *this, [this, onComplete](const ProfilePtr& profile) { CloseProfileCreate(onComplete, profile); });
}

Task<> TovariFamilyManager::CloseProfileCreate(std::function<void(ProfilePtr)> onComplete, ProfilePtr profile) {
    // Whoever has gone elsewhere meanwhile is led no further.
    if (!Scenes::Find(ProfileCreateSceneView::kScene)) co_return;
    co_await Scenes::UnloadAsync(ProfileCreateSceneView::kScene);
    onComplete(profile);
}

// --- Into the game and back

void TovariFamilyManager::GoToGameOrAppsHub() {
    const bool wasReferred = !ReferrerApp.value_or("").empty() ||
                             framework::AppInfoUtility::IsLaunchParameterPresent(DeepLinkParameters::ReferrerApp);
    if (Settings->showAppsHubAtStart && !wasReferred) {
        GoToIslandsOverview();
    } else {
        GoToGame(true);
    }
}

Task<> TovariFamilyManager::GoToGame(bool useGenericAnimation) {
    Log::Info("GoToGame " + Session->Data.userId().value_or(""));
    Analytics->SetUserProperty("is_stub_user", Session->Data.IsStubUser());
    onGoToGame();
    WithdrawJourney();

    const ProfilePtr current = ProfileManager->Current();
    const bool isNobody = !current || IsPlaceholder(*current);
    // An anonymous family may play without a child.
    if (isNobody && !Session->Data.IsStubUser()) {
        if (ProfileManager->Count() == 0) {
            const auto again = [this, useGenericAnimation](const ProfilePtr&) { GoToGame(useGenericAnimation); };
            const auto asNobody = [this, useGenericAnimation] { HandOverToGame(useGenericAnimation); };
            co_return co_await OpenProfileCreate(again, asNobody);
        }
        ProfileManager->SetCurrent(ProfilePtr(ProfileManager->Profiles().front()));
    }
    co_await HandOverToGame(useGenericAnimation);
}

Task<> TovariFamilyManager::HandOverToGame(bool useGenericAnimation) {
    return Travel([this](CancellationToken wanted) { return StartPlaying(wanted); }, useGenericAnimation);
}

Task<> TovariFamilyManager::StartPlaying(CancellationToken wanted) {
    co_await ScreenOrientationUtility::RestoreProductOrientation();
    const ProfilePtr current = ProfileManager->Current();
    const ProfilePtr player = current ? current : std::make_shared<Profile>();
    Log::Info("GoToGameStartProfile profile.Id:" + player->Id());
    co_await SynchronizeProfileIfNecessary(current, wanted);
    Depart(wanted);
    const ProfileAutoStateTransferor saves(*ProfileStateManagerFactory);
    if (IsPlaceholder(*player) && !HadChild(Session->Storage())) saves.CopySaveWithoutHost();
    saves.TryAutoStateTransfer(player);
    co_await ProfileSessionManager->Start(player);
}

Task<ProfilePtr> TovariFamilyManager::SynchronizeProfileIfNecessary(ProfilePtr profile, CancellationToken token) {
    const float start = Time::Now();
    if (!profile || !LoggedInAndSessionNotExpired(LoginAccessController.get())) co_return profile;
    if (start < m_NextSynchronization) co_return profile;
    try {
        co_await ProfileManager->Synchronize(profile, token);
    } catch (const OperationCancelled&) {
        // Then the child goes on with what is here, too.
    } catch (const std::exception& error) {
        Log::Info(fmt::format("Impossible to synchronize, start anyways {}. Exception: {}", profile->ToString(),
                              error.what()));
        HaveWaitedInVain(start);
    }
    co_return profile;
}

void TovariFamilyManager::HaveWaitedInVain(float since) {
    constexpr float kLongSeconds = 5;
    constexpr float kPauseSeconds = 60;
    if (Time::Now() - since > kLongSeconds) m_NextSynchronization = Time::Now() + kPauseSeconds;
}

void TovariFamilyManager::GoToProfileMenu() {
    Log::Info("GoToProfileMenu");
    Travel([this](CancellationToken wanted) { return LeaveGame(wanted); }, true);
}

Task<> TovariFamilyManager::LeaveGame(CancellationToken wanted) {
    co_await ScreenOrientationUtility::RestoreProductOrientation();
    Depart(wanted);
    if (const profiles::ProfileSessionPtr playing = ProfileSessionManager->GetCurrent()) {
        const ProfilePtr current = ProfileManager->Current();
        co_await ProfileSessionManager->Quit(current ? current : playing->Profile());
    } else {
        co_await Scenes::LoadAsync("TovariFamilyGameMenu");
    }
}

}  // namespace hub
