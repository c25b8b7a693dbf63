/*
 * Shows the welcome sheet and leads away from it once. Next goes on with an existing child or has
 * a default one made, and opens the creation scene on top only when that fails and there is still
 * no child; these ways meet in OnOnboardingEnd. Login leaves at once and brings its own two ways
 * back. Both share m_IsLeaving, so that only one of them changes the scene. The policy and the
 * terms open behind the parent gate.
 */
#include "hub/screens/profiles/OnboardingProfileController.h"

#include "engine/app/Application.h"
#include "engine/core/Log.h"
#include "framework/analytics/IAnalytics.h"
#include "framework/kit/FocusRing.h"
#include "framework/kit/Kit.h"
#include "hub/core/HubTexts.h"
#include "hub/core/LocalizationProvider.h"
#include "hub/core/Scenery.h"
#include "hub/core/ScreenOrientationUtility.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/core/TovariFamilyProductSettings.h"
#include "hub/screens/profiles/ProfileCreateSceneView.h"
#include "profiles/sync/ISyncProfileManager.h"

namespace hub {

using namespace engine;
using namespace framework::kit;
using profiles::ProfilePtr;

namespace {

const SceneEntry entry{OnboardingProfileController::kScene, [](Scene& scene) {
                           UseHubTexts(scene);
                           Mount(Embed<OnboardingProfileController>("Onboarding"), scene);
                           Mount(FocusRing::Layer(), scene);
                       }};

}  // namespace

// clang-format off
Node OnboardingProfileController::Tree() {
    return ScreenLayer("Onboarding", {
        Voyage(),
        Safe({
            Sheet("Welcome", 472, {
                Text("Title", kBanner, "welcome_title"),
                Text("Message", Type(FontFace::Reading, 22, 18), "welcome_message"),
                Stack("Gap").Height(0),
                PrimaryButton("Next", "next").Height(72).Or(Upright().Height(56)).OnClick([this] { OnNextClicked(); }),
                PaperButton("Login", "login", "Icons/Login").Or(Upright().Height(48))
                    .OnClick([this] { OnLoginClicked(); }),
                Row("Links", {}, {
                    Link("Policy", "privacy_policy").Grow().OnClick([this] { OnPolicyClicked(); }),
                    Link("Terms", "terms").Grow().OnClick([this] { OnTermsClicked(); }),
                }).Width(kAll + 40),
            }).Padding({52, 48, 40}).Gap(12).Offset({244, 0})
              .Or(Upright().At(kBottom, {0, 4}).Width(367).Padding({32, 32, 28}).Gap(8)),
        }),
    });
}
// clang-format on

void OnboardingProfileController::Start() {
    manager = TovariFamilyManager::Instance();
    if (!manager) Log::Error("Scene requires TovariFamilyManager, did you run TovariFamilyIntro?");
    // Portrait holds while this scene lives. OnDestroy gives the product's orientation back,
    // whichever way the scene ends.
    ScreenOrientationUtility::ForcePortrait();
}

void OnboardingProfileController::OnDestroy() {
    ScreenOrientationUtility::RestoreProductOrientation();
}

void OnboardingProfileController::OnNextClicked() {
    // The flag is read here but not set: creating the child can fail, and then another tap has to
    // work. OnOnboardingEnd sets it on success.
    if (m_IsLeaving) return;
    if (manager->ProfileManager->Count() > 0) return OnOnboardingEnd();
    ProfileCreateSceneView::CreateDefaultProfile(WhileAlive([this](const ProfilePtr& profile) {
        if (profile) return OnOnboardingEnd();
        Log::Warning("OnboardingProfileController.OnNextClicked: profile is null");
        // A failure can also come after the child was made, while its picture was being stored.
        // Then the count is 1, no second child is asked for, and the next tap on Next goes
        // straight on.
        if (manager->ProfileManager->Count() == 0) StartProfileCreation();
    }));
}

Task<> OnboardingProfileController::StartProfileCreation() {
    // Loaded additively, this scene stays and can hear OnProfileCreated. The view can be looked up
    // only once the load has finished.
    co_await Scenes::LoadAsync(ProfileCreateSceneView::kScene, LoadSceneMode::Additive);
    auto* const view = Scenes::FindComponent<ProfileCreateSceneView>();
    if (!view) {
        Log::Error("Expected to fin a Profile Create Scene view");
        co_return;
    }
    view->EnableSkipOption(true);
    view->OnProfileCreated->Add(*this, [this](const ProfilePtr& profile) { OnProfileCreated(profile); });
}

void OnboardingProfileController::OnProfileCreated(const ProfilePtr&) {
    manager->Analytics->LogEvent(
        "Add Child Profile", {{"app_name", manager->Settings->tovariAppName}, {"position", "Onboarding next clicked"}});
    ScreenOrientationUtility::RestoreProductOrientation();
    OnOnboardingEnd();
}

void OnboardingProfileController::OnOnboardingEnd() {
    // exchange gives back the old value, so when two taps on Next both end here, only the first
    // one navigates.
    if (!std::exchange(m_IsLeaving, true)) manager->GoToIslandsOverview();
}

// The login replaces this scene, so its two answers know nothing of it.
void OnboardingProfileController::OnLoginClicked() {
    // Unlike Next, this sets the flag at once. A creation that is still running and ends later
    // then finds it set and doesn't lead away from the login.
    if (std::exchange(m_IsLeaving, true)) return;
    ScreenOrientationUtility::RestoreProductOrientation();
    manager->GoToTovariFamilyLoginMenu(
        LoginScreenLaunchData::Actions::Login, false, false, [hub = manager] { hub->GoToIslandsOverview(); },
        [hub = manager] {
            Log::Info("Login failed");
            hub->GoToOnboarding();
        });
}

void OnboardingProfileController::OnPolicyClicked() {
    OpenForAdults(manager->Settings->privacyPolicyUrl);
}

void OnboardingProfileController::OnTermsClicked() {
    OpenForAdults(manager->Settings->termsAndConditionsUrl);
}

void OnboardingProfileController::OpenForAdults(const std::string& address) {
    // The language follows a "?", so the address in the settings must not have a query of its own.
    // The finished page is copied into the callback, as the gate may answer much later.
    const std::string page = address + "?lang=" + LocalizationUtility::GetApplicationLanguageCode();
    manager->GoTroughParentGate([page] { Application::OpenUrl(page); }, {});
}

}  // namespace hub
