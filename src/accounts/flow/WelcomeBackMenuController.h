#pragma once

#include "accounts/base/ScreenController.h"
#include "accounts/flow/WelcomeBackMenuView.h"

namespace accounts {

// A tap on the avatar ends the screen. The wrong user's button fails it with OperationCancelled.
class WelcomeBackMenuController final : public ScreenController<WelcomeBackMenuView> {
public:
    // Whether that button is why it has failed: its scene may also have gone.
    bool IsWrongUser() const { return m_IsWrongUser; }

private:
    void Start() override;

    engine::Task<> OnAvatarTapped();
    void OnWrongUser();

    bool m_IsWrongUser = false;
};

}  // namespace accounts
