#include "accounts/flow/WelcomeBackMenuController.h"

#include "engine/tasks/Waits.h"

namespace accounts {

using namespace engine;

void WelcomeBackMenuController::Start() {
    Screen()->OnWrongUserClick.Add(*this, [this] { OnWrongUser(); });
    Screen()->ProfileAvatarView().onLaunched.Add(*this, [this](const ProfileViewData&) { OnAvatarTapped(); });
}

Task<> WelcomeBackMenuController::OnAvatarTapped() {
    constexpr float kJumpSeconds = 0.3f;
    co_await Delay(kJumpSeconds);
    if (screen->Visible()) Complete();
}

void WelcomeBackMenuController::OnWrongUser() {
    m_IsWrongUser = true;
    Cancel();
    screen->SetVisible(false);
}

}  // namespace accounts
