#include "hub/profiles/TovariFamilySynchronizerDefaults.h"

#include "engine/app/Application.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/dialogs/UserChoiceDialogExtension.h"
#include "hub/dialogs/UserDialogManager.h"

namespace hub::TovariFamilySynchronizerDefaults {

using namespace engine;

namespace {

Task<> TellAndQuit(std::string messageKey) {
    const TovariFamilyManager* const manager = TovariFamilyManager::Instance();
    if (!manager) throw MissingObjectError("There is no hub that could show a dialog");
    co_await UserChoiceDialogExtension::RequestAlert(*manager->UserDialogManager, manager->LocalizeText(messageKey),
                                                     manager->LocalizeText("ok"))
        .First();
    Application::Quit();
}

}  // namespace

Task<> DisplayOutdatedClientDialog() {
    return TellAndQuit("cloudstorage_outdated_client_popup_message");
}

Task<> DisplayMandatorySynchronizationFailedPopup() {
    return TellAndQuit("cloudstorage_mandatory_synchronization_failed");
}

}  // namespace hub::TovariFamilySynchronizerDefaults
