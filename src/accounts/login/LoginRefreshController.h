#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "backend/login/ILoginAccessController.h"
#include "framework/core/ApplicationEventManager.h"
#include "framework/core/SceneField.h"
#include "framework/core/StandaloneScriptableInstaller.h"
#include "framework/views/SpinnerView.h"

namespace accounts {

// Renews the login when the app comes back after a while, and when certain scenes have been loaded. A session that is
// over ends in a forced logout; one that the server could not be asked about goes on.
class LoginRefreshController : public engine::IInitializable,
                               public engine::IDisposable,
                               public framework::IApplicationResumeHandler,
                               public engine::Owner {
public:
    struct Settings {
        bool debugLog = true;
        // For trials: every check finds a session that is over, after that many seconds.
        bool simulateExpired = false;
        float simulateExpiredDelay = 2;
        // A shorter absence asks for no check. All are seconds.
        int onResumeIntervalSeconds = 10;
        std::vector<framework::SceneField> refreshLoginScenes{};
        int refreshLoginSceneLogoutDelay = 2;
        ENGINE_FIELDS(debugLog, simulateExpired, simulateExpiredDelay, onResumeIntervalSeconds, refreshLoginScenes,
                      refreshLoginSceneLogoutDelay)
    };

    LoginRefreshController(Settings settings, framework::SpinnerView& spinnerView)
        : m_SpinnerView(spinnerView), m_Settings(std::move(settings)) {}
    ~LoginRefreshController() override { End(); }

    // Asked of the container at the first use, since the controller is made later than this.
    backend::ILoginAccessController& Login();

    void Inject(engine::Container& container) { m_Container = &container; }
    void Initialize() override;
    void Dispose() override { End(); }
    void OnApplicationResume(std::chrono::duration<double> inactivity) override;
    // Only one at a time: another one ends at once.
    engine::Task<> CheckLogoutRefresh(int logoutDelaySeconds);

private:
    // Answers whether the session is over.
    engine::Task<bool> HasExpired(engine::CancellationToken token);
    void ShowSpinner(bool visible);
    void DebugLog(std::string_view message) const;

    engine::Container* m_Container = nullptr;
    backend::ILoginAccessController* m_Login = nullptr;
    engine::Ref<framework::SpinnerView> m_SpinnerView;
    Settings m_Settings;
    // While a check runs.
    std::optional<engine::CancellationSource> m_Check;
};

struct LoginRefreshControllerInstaller : framework::IInstaller {
    explicit LoginRefreshControllerInstaller(LoginRefreshController::Settings refreshSettings = {})
        : settings(std::move(refreshSettings)) {}

    void InstallBindings(engine::Container& container) const override;

    LoginRefreshController::Settings settings;
};

// The same for a scene's own installer to call.
class LoginRefreshControllerMonoInstaller final : public engine::Component, public LoginRefreshControllerInstaller {
public:
    using LoginRefreshControllerInstaller::LoginRefreshControllerInstaller;
};

}  // namespace accounts
