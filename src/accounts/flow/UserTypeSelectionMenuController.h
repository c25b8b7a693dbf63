#pragma once

#include "accounts/base/ScreenController.h"
#include "accounts/flow/UserTypeSelectionMenuView.h"

namespace backend {
class AppVersionManager;
}

namespace accounts {

class OutdatedAppDialogController;

// Asks who is there, and keeps the screen waiting while that user logs in. An app that is too old to log in only ever
// says so.
class UserTypeSelectionMenuController final : public ScreenController<UserTypeSelectionMenuView> {
public:
    void Inject(engine::Container& container) override;

    // Ends with a choice. Whoever logs the user in then hides the screen, or calls Refresh.
    engine::Task<UserType> Flow(engine::CancellationToken token);
    void SetVisible(bool visible) { screen->SetVisible(visible); }
    void Refresh() { Screen()->ToggleLoading(false); }

    engine::Ref<OutdatedAppDialogController> outdatedAppDialogController;

private:
    void OnUserTypeSelection(UserType userType);
    void RefuseEverybody();

    IUserTypeManager* m_UserTypeManager = nullptr;
    backend::AppVersionManager* m_AppVersionManager = nullptr;
    engine::Subscription m_Choice;
};

}  // namespace accounts
