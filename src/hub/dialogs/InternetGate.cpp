/*
 * Runs an action at once when the manager reports the internet reachable, and otherwise repeats an
 * alert until a retry finds it so. The waiting is a task, tied by a cancellation token to the
 * subscription that the caller gets.
 */
#include "hub/dialogs/InternetGate.h"

#include "engine/core/Log.h"
#include "hub/core/LocalizationProvider.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/dialogs/UserChoiceDialogExtension.h"
#include "hub/dialogs/UserDialogManager.h"

namespace hub {

using namespace engine;

void InternetGate::EnsureInternetReachable(Action onInternetReachable, bool cancelable) {
    if (m_Manager.IsInternetReachable()) return onInternetReachable();
    // The alert goes with its subscription, so the manager is given it to keep.
    m_Manager.Keep(ShowNoConnectionPopup(std::move(onInternetReachable), cancelable));
}

Subscription InternetGate::ShowNoConnectionPopup(Action onReconnected, bool cancelable, Action onClosed) {
    const auto wanted = std::make_shared<CancellationSource>();
    RetryConnecting(std::move(onReconnected), cancelable, std::move(onClosed), wanted->Token());
    return Subscription([wanted] { wanted->Cancel(); });
}

Stream<bool> InternetGate::OpenPopup(bool cancelable) const {
    using namespace UserChoiceDialogExtension;
    const std::string message = m_Manager.LocalizationProvider->LocalizeText("not_connected_to_internet");
    const std::string retry = m_Manager.LocalizationProvider->LocalizeText("retry");
    IUserDialogManager& dialogs = *m_Manager.UserDialogManager;
    return cancelable ? RequestCancellableAlert(dialogs, message, retry) : RequestAlert(dialogs, message, retry);
}

Task<> InternetGate::RetryConnecting(Action onReconnected, bool cancelable, Action onClosed, CancellationToken token) {
    // Asks at least once, even if the connection is back by now. A retry that is still offline
    // leads to a new alert.
    do {
        Log::Info("ShowNoConnectionPopup");
        const bool isRetry = co_await OpenPopup(cancelable).First(token);
        // Without the cross, Escape counts as yes and so as a retry.
        if (cancelable && !isRetry) {
            if (onClosed) onClosed();
            co_return;
        }
        Log::Info("RetryConnecting");
    } while (!m_Manager.IsInternetReachable());
    if (onReconnected) onReconnected();
}

}  // namespace hub
