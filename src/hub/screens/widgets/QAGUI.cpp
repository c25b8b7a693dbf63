/*
 * Draws a box with facts about the session at the top of the safe area. Update composes the text
 * from the manager's state, and OnGUI draws what was composed last. The switch is shared by the
 * whole program and lies outside the component, so it can be set before there is an instance.
 */
#include "hub/screens/widgets/QAGUI.h"

#include "engine/canvas/Canvas.h"
#include "engine/core/StaticReset.h"
#include "engine/graphics/Screen.h"
#include "engine/imgui/GUI.h"
#include "framework/analytics/AppInfoUtility.h"
#include "hub/core/BackendSettings.h"
#include "hub/core/Session.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/tokens/ILoginAccessController.h"

namespace hub {

using namespace engine;

namespace {

Ref<QAGUI> instance;
bool isActive = false;
const StaticReset reset{[] { isActive = false; }};

}  // namespace

bool QAGUI::Exists() {
    return static_cast<bool>(instance);
}

bool QAGUI::Active() {
    return isActive;
}

void QAGUI::SetActive(bool active) {
    isActive = active;
}

void QAGUI::Start() {
    // A later one leaves before it has a manager, so its Update has nothing to do.
    if (instance) return Object().Destroy();
    Object().KeepAcrossScenes();
    instance = *this;
    manager = TovariFamilyManager::Instance();
}

void QAGUI::Update() {
    if (!isActive || !manager) return;
    // With nobody logged in, an empty SessionData stands in, and the lines below fill the missing
    // parts with empty texts.
    const SessionData session = manager->Session ? manager->Session->Data : SessionData();
    const auto* const login = manager->LoginAccessController.get();
    // The conditional makes a temporary optional, which the reference keeps alive to the end of
    // the method.
    const auto& user = session.userData ? session.userData->user : std::nullopt;
    const auto& token = session.token;
    text = fmt::format(
        " uuid: {}\n username: {}\n Session Token:\n- Issued At: {}\n- Expires At: {}\n identifier: {} "
        "version: {}\n backend: {}",
        login ? login->CurrentUserID().value_or("") : "", user ? user->username : "",
        token ? token->IssuedAt().ToInvariantString() : "", token ? token->ExpiresAt().ToInvariantString() : "",
        framework::AppInfoUtility::GetBundleId(), framework::AppInfoUtility::GetFullVersion(),
        NameOf(manager->BackendSettings().backendEnvironment));
}

void QAGUI::OnGUI() {
    if (!isActive) return;
    GUI::SetDepth(depth::kDebugOverlay);
    // Made at the first drawing and kept; it is a copy of the skin's box, so the changes don't
    // touch the skin itself.
    if (!style) {
        style = GUI::Skin().box;
        style->fontSize = 22;
        style->alignment = TextAnchor::UpperLeft;
        style->textColor = Color::White();
    }
    constexpr float kHeight = 250;
    const Rect area = Screen::SafeArea();
    GUI::Box({area.x, area.y, area.width, kHeight}, text, *style);
}

}  // namespace hub
