/*
 * Answers the game's requests to a host when there is none.
 */
#include "shell/hosts/DefaultServiceLayer.h"

#include "engine/core/Errors.h"

namespace shell {

void DefaultServiceLayer::GoToParentArea() {
    throw engine::InvalidOperationError("The parent area is not implemented without a host");
}

engine::Task<> DefaultServiceLayer::RequestRateApp() {
    throw engine::InvalidOperationError("Rating the app is not implemented without a host");
}

engine::Subscription DefaultServiceLayer::SetupLanguage(LanguageHandler handler) {
    // The handler hears once, before this returns, that no language is imposed, and nothing is
    // subscribed.
    handler(std::nullopt);
    return {};
}

}  // namespace shell
