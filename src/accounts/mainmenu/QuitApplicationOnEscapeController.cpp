/*
 * Checks the Escape key at each tick and quits unless the dialog manager holds the key or a dialog
 * is in front; without a manager only the latter counts.
 */
#include "accounts/mainmenu/QuitApplicationOnEscapeController.h"

#include "engine/app/Application.h"
#include "engine/canvas/Focus.h"
#include "engine/input/Input.h"

namespace accounts {

using namespace engine;

void QuitApplicationOnEscapeController::Tick() {
    if (!Input::KeyDown(Key::Escape) || (m_UserDialog && m_UserDialog->HoldsEscape())) return;
    if (!IsDialogInFront()) Application::Quit();
}

void QuitApplicationOnEscapeControllerInstaller::InstallBindings(Container& container) const {
    container.Bind<QuitApplicationOnEscapeController>();
}

}  // namespace accounts
