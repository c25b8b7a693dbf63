#include "hub/launch/QAListeners.h"

#include "engine/app/Application.h"
#include "engine/core/Log.h"
#include "engine/core/Strings.h"
#include "hub/core/DeepLinkParameters.h"
#include "hub/core/Session.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/screens/diagnostics/DiagnosticsManager.h"
#include "hub/screens/widgets/QAGUI.h"
#include "hub/tokens/ILoginAccessController.h"

namespace hub {

using namespace engine;

namespace {

// Wherever it stands, and in any letter case.
bool Holds(std::string_view url, std::string_view words) {
    return Contains(ToLower(url), ToLower(words));
}

}  // namespace

Task<> SendDiagnosticsListener::OnLaunchWithDeepLink(std::string url) {
    if (!Holds(url, DeepLinkParameters::SendDiagnostics) || !QAGUI::Exists()) return CompletedTask();
    return m_DiagnosticsManager.SendReport("Sent with deeplink", true, {});
}

Task<> QADeepLinkListener::OnLaunchWithDeepLink(std::string url) {
    if (Holds(url, fmt::format("{}=", DeepLinkParameters::EnableQAGUI)) && QAGUI::Exists()) QAGUI::SetActive(true);
    return CompletedTask();
}

Task<> DeleteDeviceSecretListener::OnLaunchWithDeepLink(std::string url) {
    if (Holds(url, fmt::format("{}=", DeepLinkParameters::DeleteDeviceSecret))) {
        Log::Info("Delete Device Secret Deeplink Activated!");
        DeleteDeviceSecret();
    }
    return CompletedTask();
}

Task<> DeleteDeviceSecretListener::DeleteDeviceSecret() {
    Log::Info("Refreshing Login Session...");
    co_await m_Manager.LoginAccessController->RefreshSession({});
    Log::Info("Login Session Refreshed!");
    Session& session = *m_Manager.Session;
    session.Data.deviceSecret = {};
    session.Save();
    const std::string_view environment = NameOf(m_Manager.BackendSettings().backendEnvironment);
    m_Manager.LoginAccessController->AddUserToSharedKeystore(
        GetSharedLoginUserExtension::GetSharedLoginUserFromCurrentSession(session, environment), true);
    Application::Quit();
}

}  // namespace hub
