#pragma once

#include "accounts/dialogs/IUserDialogManager.h"
#include "framework/core/StandaloneScriptableInstaller.h"

namespace accounts {

// Ends the program at the Escape key, in the scenes that bind it. While any dialog is open, nothing happens.
class QuitApplicationOnEscapeController final : public engine::ITickable {
public:
    // May be none.
    explicit QuitApplicationOnEscapeController(IUserDialogManager* userDialog) : m_UserDialog(userDialog) {}

    void Tick() override;

private:
    IUserDialogManager* m_UserDialog;
};

struct QuitApplicationOnEscapeControllerInstaller : framework::IInstaller {
    void InstallBindings(engine::Container& container) const override;
};

}  // namespace accounts
