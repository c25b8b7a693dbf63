/*
 * Leads to the app's catalogue page once the teacher code has been granted. A yes in the dialog
 * starts OpenAppCatalog, which awaits access, turns teacher mode on if need be, hides the dialog
 * and opens the page.
 */
#include "accounts/status/OutdatedAppDialogController.h"

#include "accounts/teacher/TeacherModeViewController.h"
#include "engine/app/Application.h"
#include "engine/container/Container.h"

namespace accounts {

using namespace engine;

void OutdatedAppDialogController::Inject(Container& container) {
    container.Fill(m_TeacherMode, m_TeacherAccess);
}

Task<> OutdatedAppDialogController::OpenAppCatalog() {
    // A refusal ends here with the dialog still shown, so another yes can try again.
    if (!co_await IsAccessGranted(*m_TeacherAccess, Token())) co_return;
    if (!m_TeacherMode->Active()) m_TeacherMode->SetActive(true);
    SimpleDialogView().SetVisible(false);
    Application::OpenUrl(m_Settings.AppCatalog());
}

}  // namespace accounts
