/*
 * Works out for each mode component whether its part of the screen should be active. Inject stores
 * a pointer to the source of the answer, and ShouldBeActive reads that source afresh at each call,
 * so injection has to come first. NotForWebGL stands apart: it is no ModeComponent and switches
 * its own object off.
 */
#include "accounts/status/ModeComponents.h"

#include <algorithm>

#include "accounts/accessibility/AccessibilityManager.h"
#include "accounts/base/LoginAccessMode.h"
#include "accounts/profiles/ProfileExtensions.h"
#include "accounts/sessions/ResetProgressionCommand.h"
#include "engine/scene/SceneObject.h"

namespace accounts {

using namespace engine;

namespace {

bool Holds(const auto& mask, const auto& value) {
    return std::ranges::find(mask, value) != mask.end();
}

}  // namespace

void AccessibilityModeComponent::Inject(Container& container) {
    m_Manager = &container.Resolve<AccessibilityManager>();
}

bool AccessibilityModeComponent::ShouldBeActive() const {
    return !m_Manager->UseStub() && !shouldDisableWithAccessibility;
}

void LoginAccessModeComponent::Inject(Container& container) {
    m_LoginAccessMode = &container.Resolve<LoginAccessMode>();
}

bool LoginAccessModeComponent::ShouldBeActive() const {
    // An empty mask holds no name, so the part is then inactive in every login mode.
    return Holds(enableMask, m_LoginAccessMode->name);
}

bool MobileModeComponent::ShouldBeActive() const {
    return !shouldBeActiveOnMobile;
}

void OnlineProfileModeComponent::Inject(Container& container) {
    m_Profile = &container.Resolve<profiles::IProfile>();
}

bool OnlineProfileModeComponent::ShouldBeActive() const {
    // The inequality works as a switch: with the flag false the part is active for an online
    // profile, with it true for one that is not online.
    return IsOnline(*m_Profile) != shouldDisableWithOnlineProfile;
}

void ResetProgressionModeComponent::Inject(Container& container) {
    m_ResetProgressionCommand = container.TryResolve<IResetProgressionCommand>();
}

bool RuntimePlatformModeComponent::ShouldBeActive() const {
    // The disable mask wins: a platform in both masks gives true && !true, so false. With both
    // masks empty the part is active everywhere.
    return (enableMask.empty() || Holds(enableMask, kRunningPlatform)) && !Holds(disableMask, kRunningPlatform);
}

void UserTypeModeComponent::Inject(Container& container) {
    m_UserTypeManager = &container.Resolve<IUserTypeManager>();
}

bool UserTypeModeComponent::ShouldBeActive() const {
    return Holds(enableMask, m_UserTypeManager->UserType());
}

void NotForWebGL::OnEnable() {
    // Done on enabling, so the object goes off again whenever something turns it on.
    if (kRunningPlatform == RuntimePlatform::WebGLPlayer) Object().SetActive(false);
}

}  // namespace accounts
