#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/container/Lifecycle.h"
#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "framework/core/Commands.h"
#include "hub/core/AppPlatform.h"
#include "hub/core/ILocalizationProvider.h"
#include "hub/core/LoginScreenLaunchData.h"
#include "hub/core/ModalSource.h"
#include "profiles/model/Profile.h"
#include "profiles/sync/Factory.h"

namespace framework {
class ApplicationLogger;
class IAnalytics;
class SpinnerView;
}  // namespace framework

namespace profiles {
class ICloudStorageService;
class IProfileSessionManager;
class IProfileStateManager;
class ISyncProfileManager;
class ProfileSynchronizerManager;
}  // namespace profiles

namespace hub {

class ABTestManager;
class AvatarStore;
class DeepLinkManager;
class DiagnosticsManager;
class IInternetReachabilityProvider;
class ILoginAccessController;
class ITovariFamilyService;
class InternetGate;
class LaunchStateMachine;
class LocalizationProvider;
class LoginService;
class SeasonalityManager;
class Session;
class SettingsActionManager;
class SlackMessageSender;
class SplitToolService;
class TovariEventManager;
class UICompatibilityManager;
class UserDialogManager;
struct BackendSettings;
struct TovariFamilyProductSettings;

// Where the settings page was opened from, and so leads back to.
enum class SettingsOrigin { IslandsOverview, Launchpad };

// The hub's services, in the order in which they are made; the youngest goes first. None of them is there before the
// installer has put it in, and each that a test or a product does without stays none.
struct TovariFamilyServices {
    hub::AppPlatform AppPlatform;
    // What the others stand on, and nobody asks for by name.
    std::vector<std::shared_ptr<void>> Foundations;
    std::shared_ptr<TovariFamilyProductSettings> Settings;
    std::shared_ptr<framework::ApplicationLogger> Logger;
    std::shared_ptr<hub::DeepLinkManager> DeepLinkManager;
    std::shared_ptr<hub::DiagnosticsManager> DiagnosticsManager;
    std::shared_ptr<hub::Session> Session;
    std::shared_ptr<IInternetReachabilityProvider> InternetReachabilityProvider;
    std::shared_ptr<ILoginAccessController> LoginAccessController;
    std::shared_ptr<ITovariFamilyService> Service;
    // The next five are the profile system's.
    std::function<std::shared_ptr<profiles::ICloudStorageService>()> ResolveCloudStorageService;
    std::shared_ptr<profiles::IFactory<std::shared_ptr<profiles::IProfileStateManager>, profiles::ProfilePtr>>
        ProfileStateManagerFactory;
    std::shared_ptr<profiles::ProfileSynchronizerManager> ProfileSynchronizerManager;
    std::shared_ptr<profiles::ISyncProfileManager> ProfileManager;
    std::shared_ptr<profiles::IProfileSessionManager> ProfileSessionManager;
    std::shared_ptr<hub::SlackMessageSender> SlackMessageSender;
    std::shared_ptr<framework::IAnalytics> Analytics;
    std::shared_ptr<hub::TovariEventManager> TovariEventManager;
    std::shared_ptr<hub::InternetGate> InternetGate;
    std::shared_ptr<hub::LoginService> LoginService;
    std::shared_ptr<hub::LocalizationProvider> LocalizationProvider;
    std::shared_ptr<hub::UICompatibilityManager> UICompatibilityManager;
    std::shared_ptr<hub::SplitToolService> SplitToolService;
    std::shared_ptr<ABTestManager> ABTestingManager;
    std::shared_ptr<hub::SeasonalityManager> SeasonalityManager;

    // Disposed in this order when the manager's object goes. None among them is passed over.
    std::vector<std::shared_ptr<engine::IDisposable>> Disposables;
};

// The family hub, for its screens and for the game: it holds the services, starts them, and leads from scene to scene.
// There is one in a process that runs the hub, and it outlives every scene. It does nothing before Initialize.
class TovariFamilyManager : public engine::Component, public ILocalizationProvider, public TovariFamilyServices {
public:
    using Action = std::function<void()>;

    // None where the game runs without the hub.
    static TovariFamilyManager* Instance();
    // The first one stays for as long as its object does.
    static void SetInstance(TovariFamilyManager& manager);

    bool Initialized() const { return m_Initialized; }
    bool IsInternetReachable() const;
    hub::BackendSettings& BackendSettings() const;
    // The language of the interface. It is made when it is first asked for, and needs the texts.
    hub::SettingsActionManager& SettingsActionManager();

    // Reads the saved login and the texts, and tells the listeners of the link that started the program.
    engine::Task<> Initialize() override;
    std::string LocalizeText(std::string_view key, const std::vector<std::string>& args = {}) const override;
    engine::Stream<> OnLocaleChangedObservable() override;

    // --- Between the scenes. Each load runs behind a transition, unless it says otherwise. Whoever is led somewhere
    // while an earlier way still waits, for a server say, goes only there: the earlier task ends as cancelled.

    void GoToTovariFamilyIntro();
    // From the game back to the hub.
    void GoToProfileMenu();
    // Ends when the menu runs. One of the two actions is called when the login is over.
    engine::Task<> GoToTovariFamilyLoginMenu(LoginScreenLaunchData::Actions destination, bool skipSharedLogin,
                                             bool skipWebLogin, Action onLoginSuccess, Action onLoginFailed);
    void GoToSettingMenu();
    // Adds the menu to the scene that is there.
    void GoToQuickGameMenu();
    void GoToIslandsOverview();
    void GoToLaunchpadMenu(bool useGenericAnimation);
    // Picks the child, or has one created, and ends when the game runs.
    engine::Task<> GoToGame(bool useGenericAnimation);
    void GoToGameOrAppsHub();
    // A failure is logged, and answers the profile all the same.
    engine::Task<profiles::ProfilePtr> SynchronizeProfileIfNecessary(profiles::ProfilePtr profile,
                                                                     engine::CancellationToken token);
    // For servers, since that time. If it was long, the next scenes don't wait for them again: on a network that leads
    // nowhere, each would keep the child as long.
    void HaveWaitedInVain(float since);
    // Either action may be none.
    void GoTroughParentGate(Action actionOnAgeVerified, Action actionOnClose);
    // Through the parents' gate.
    void GoToSettings(hub::SettingsOrigin origin);
    // Ends when the scene is there. `onComplete` gets the new child, or none when it could not be created.
    engine::Task<> OpenProfileCreate(std::function<void(profiles::ProfilePtr)> onComplete, Action onError);
    engine::Task<engine::Scene*> GoToOnboarding();
    void GoToDebug();

    // The product makes room for the first modal screen of the hub, and goes on after the last.
    engine::Task<> ShowUIModal(ModalSource source, engine::CancellationToken token = {},
                               framework::Progress progress = {});
    engine::Task<> CloseUIModal(ModalSource source, engine::CancellationToken token = {},
                                framework::Progress progress = {});

    // Each time that the hub hands over to the game.
    engine::Event<> onGoToGame;
    // The app that has started this one, if any.
    std::optional<std::string> ReferrerApp;
    // Of the settings page that is open, or was last.
    hub::SettingsOrigin SettingsOrigin = hub::SettingsOrigin::IslandsOverview;

    // The outcome of the installation and of Initialize: what has kept the hub from starting, if anything has.
    engine::TaskCompletionSource<> Startup;
    // Takes the hub to its first screen. Each splash brings a new one.
    std::shared_ptr<LaunchStateMachine> Launch;
    // Until the first launch of this run has looked for what must be repaired.
    bool IsFirstLaunch = true;

    // Components of the scene that the manager comes from.
    engine::Ref<hub::UserDialogManager> UserDialogManager;
    engine::Ref<framework::SpinnerView> Spinner;
    engine::Ref<AvatarStore> AvatarContentBundle;

private:
    void OnDestroy() override;
    void LogAppEvent(const std::string& eventName) const;

    // It waits for what it needs, departs, and loads its scenes.
    using Journey = std::function<engine::Task<>(engine::CancellationToken wanted)>;

    engine::Task<> Travel(Journey journey, bool useGenericAnimation);
    void WithdrawJourney();
    // Too late to withdraw it. It throws if that has happened.
    void Depart(const engine::CancellationToken& wanted);
    engine::Task<> ShowWhenBusy(engine::Task<> journey);
    // For as long as the answer is held.
    engine::Task<> ShowSpinnerSoon();

    engine::Task<> LoadScene(std::string scene, engine::CancellationToken wanted);
    void TravelTo(const std::string& scene);
    void GoToApps(const std::string& scene, bool useGenericAnimation);
    engine::Task<> LoadUpright(std::string scene, engine::CancellationToken wanted);
    engine::Task<> LoadApps(std::string scene, engine::CancellationToken wanted);
    engine::Task<> CloseProfileCreate(std::function<void(profiles::ProfilePtr)> onComplete,
                                      profiles::ProfilePtr profile);
    engine::Task<> HandOverToGame(bool useGenericAnimation);
    engine::Task<> StartPlaying(engine::CancellationToken wanted);
    engine::Task<> LeaveGame(engine::CancellationToken wanted);

    std::shared_ptr<hub::SettingsActionManager> m_SettingsActionManager;
    bool m_Initialized = false;
    // The newest one, until it departs.
    std::shared_ptr<engine::CancellationSource> m_Journey;
    float m_NextSynchronization = 0;
};

}  // namespace hub
