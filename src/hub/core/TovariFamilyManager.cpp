#include "hub/core/TovariFamilyManager.h"

#include "engine/app/Application.h"
#include "framework/analytics/AppInfoUtility.h"
#include "framework/analytics/IAnalytics.h"
#include "hub/core/DeepLinkParameters.h"
#include "hub/core/LocalizationProvider.h"
#include "hub/core/Session.h"
#include "hub/core/SettingsActionManager.h"
#include "hub/core/TovariFamilyProductSettings.h"
#include "hub/core/UICompatibilityManager.h"
#include "hub/remote/ABTestManager.h"
#include "hub/remote/SplitToolService.h"
#include "hub/service/InternetReachabilityProvider.h"
#include "hub/tokens/DeepLinkManager.h"
#include "hub/tokens/ILoginAccessController.h"

namespace hub {
namespace {

using namespace engine;

// Reads as none once the manager's object has gone.
Ref<TovariFamilyManager> instance;

}  // namespace

TovariFamilyManager* TovariFamilyManager::Instance() {
    return instance.Get();
}

void TovariFamilyManager::SetInstance(TovariFamilyManager& manager) {
    if (!instance) instance = manager;
}

bool TovariFamilyManager::IsInternetReachable() const {
    return InternetReachabilityProvider->IsInternetReachable();
}

hub::BackendSettings& TovariFamilyManager::BackendSettings() const {
    return Settings->backendSettings;
}

hub::SettingsActionManager& TovariFamilyManager::SettingsActionManager() {
    if (!m_SettingsActionManager) m_SettingsActionManager = std::make_shared<hub::SettingsActionManager>(*this);
    return *m_SettingsActionManager;
}

Task<> TovariFamilyManager::Initialize() {
    if (!Settings) throw Error("No settings found with resource path TovariFamilyProductSettings");
    SettingsActionManager().Initialize(Settings->projectLocaleFilter.get());
    co_await LocalizationProvider->Initialize();
    LoginAccessController->LoadSession();

    LogAppEvent("Open App");
    // Only the first hand-over of a run is a start of the game.
    const auto firstStart = std::make_shared<Subscription>();
    *firstStart = onGoToGame.Subscribe([this, firstStart] {
        firstStart->Cancel();
        Analytics->LogEvent("Start Game", {{"session_count", Session->Data.sessionCount}});
    });
    ReferrerApp = framework::AppInfoUtility::ExtractLaunchParameter(DeepLinkParameters::ReferrerApp);
    Application::Quitting().Add(*this, [this] { LogAppEvent("Close App"); });
    co_await DeepLinkManager->HandleLaunchUrl();
    // Both go on without the hub's waiting, and log what fails.
    if (ABTestingManager) ABTestingManager->FetchExperiments();
    if (SplitToolService) SplitToolService->FetchData();
    m_Initialized = true;
}

void TovariFamilyManager::LogAppEvent(const std::string& eventName) const {
    Analytics->LogEvent(eventName, {{"app_name", Settings->tovariAppName},
                                    {"app_version", framework::AppInfoUtility::GetVersion()},
                                    {"session_count", Session->Data.sessionCount}});
}

std::string TovariFamilyManager::LocalizeText(std::string_view key, const std::vector<std::string>& args) const {
    return LocalizationProvider->LocalizeText(key, args);
}

Stream<> TovariFamilyManager::OnLocaleChangedObservable() {
    return LocalizationProvider->OnLocaleChangedObservable();
}

Task<> TovariFamilyManager::ShowUIModal(ModalSource source, CancellationToken token, framework::Progress progress) {
    return UICompatibilityManager->ShowUIModal(source, token, progress);
}

Task<> TovariFamilyManager::CloseUIModal(ModalSource source, CancellationToken token, framework::Progress progress) {
    return UICompatibilityManager->CloseUIModal(source, token, progress);
}

void TovariFamilyManager::OnDestroy() {
    for (const auto& disposable : Disposables) {
        if (disposable) disposable->Dispose();
    }
}

}  // namespace hub
