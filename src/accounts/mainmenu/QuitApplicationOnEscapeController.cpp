#include "accounts/mainmenu/QuitApplicationOnEscapeController.h"

#include <algorithm>

#include "engine/app/Application.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Focus.h"
#include "engine/input/Input.h"

namespace accounts {

using namespace engine;

void QuitApplicationOnEscapeController::Tick() {
    if (!Input::KeyDown(Key::Escape) || (m_UserDialog && m_UserDialog->HoldsEscape())) return;
    const auto isInDialog = [](const Control* control) {
        return control->Object().GetComponentInParent<Canvas>()->Depth() == depth::kDialog;
    };
    if (std::ranges::none_of(ControlsInReach(), isInDialog)) Application::Quit();
}

void QuitApplicationOnEscapeControllerInstaller::InstallBindings(Container& container) const {
    container.Bind<QuitApplicationOnEscapeController>();
}

}  // namespace accounts
