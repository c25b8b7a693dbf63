/*
 * Hands the game's requests on to the family hub, and turns the hub's choice of locale into a
 * language for the game.
 */
#include "shell/hosts/TovariFamilyServiceLayer.h"

#include "gui/text/TextManager.h"
#include "hub/core/SettingsActionManager.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/screens/dialogs/RateAppDialog.h"

namespace shell {

using namespace engine;

namespace {

// Gives nothing when the hub is left at its default or the game lacks the locale, and otherwise
// the name of the game's own language.
std::optional<std::string> ImposedBy(const hub::LocaleState& choice) {
    if (choice.usingDefault) return std::nullopt;
    const auto language = gui::TextManager::IsSupportedLocale(choice.locale);
    return language ? std::optional(std::string(gui::ToString(*language))) : std::nullopt;
}

// Whichever way the parent has taken, the game goes on.
Task<> UntilAnswered(Stream<hub::RateAppDialogResult> question) {
    co_await question.First();
}

}  // namespace

void TovariFamilyServiceLayer::GoToParentArea() {
    m_Tovari.GoToProfileMenu();
}

Task<> TovariFamilyServiceLayer::RequestRateApp() {
    return UntilAnswered(hub::RateAppeDialogExtension::RequestRateApp(*m_Tovari.UserDialogManager));
}

Subscription TovariFamilyServiceLayer::SetupLanguage(LanguageHandler handler) {
    // The callback keeps its own copy of the handler. How long it listens is up to the holder of
    // the returned subscription.
    return m_Tovari.SettingsActionManager().LocaleStateObservable().Subscribe(
        [handler](const hub::LocaleState& choice) { handler(ImposedBy(choice)); });
}

}  // namespace shell
