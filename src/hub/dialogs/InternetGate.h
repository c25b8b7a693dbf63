#pragma once

#include <functional>

#include "engine/container/Lifecycle.h"
#include "engine/tasks/Stream.h"

namespace hub {

class TovariFamilyManager;

// Lets an action wait until the internet can be reached, and says so to the user meanwhile.
class InternetGate : public engine::IDisposable, public engine::Owner {
public:
    using Action = std::function<void()>;

    explicit InternetGate(TovariFamilyManager& manager) : m_Manager(manager) {}
    ~InternetGate() override { End(); }

    // At once, if it can. Closing an alert that is `cancelable` drops the action.
    void EnsureInternetReachable(Action onInternetReachable, bool cancelable);
    // Shows the alert in any case. It goes with the subscription. The actions may be none.
    engine::Subscription ShowNoConnectionPopup(Action onReconnected, bool cancelable, Action onClosed = {});
    // True when "retry" was pressed.
    engine::Stream<bool> OpenPopup(bool cancelable) const;
    void Dispose() override { End(); }

private:
    engine::Task<> RetryConnecting(Action onReconnected, bool cancelable, Action onClosed,
                                   engine::CancellationToken token);

    TovariFamilyManager& m_Manager;
};

}  // namespace hub
