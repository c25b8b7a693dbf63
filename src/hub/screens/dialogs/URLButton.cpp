/*
 * Leads a click through the parent gate to a page address with the language in it.
 */
#include "hub/screens/dialogs/URLButton.h"

#include "engine/app/Application.h"
#include "hub/core/LocalizationProvider.h"
#include "hub/core/TovariFamilyManager.h"

namespace hub {

using namespace engine;

void URLButton::OnActivated() {
    Button::OnActivated();
    // Both strings are copied, so the callback doesn't need the button. The language is read only
    // when it runs.
    const auto open = [url = url, location = location] {
        Application::OpenUrl(url + "?lang=" + LocalizationUtility::GetApplicationLanguageCode() + location);
    };
    TovariFamilyManager::Instance()->GoTroughParentGate(open, {});
}

}  // namespace hub
