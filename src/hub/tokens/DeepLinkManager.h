#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/container/Lifecycle.h"
#include "engine/core/Event.h"
#include "engine/tasks/Task.h"

namespace hub {

// A link that can't be understood.
ENGINE_ERROR_KIND(DeepLinkException, engine::Error);

// Hears every link that opens the program, and picks its own. A link may hold a login's code: never log it whole.
class IDeepLinkListener : public engine::IDisposable {
public:
    virtual engine::Task<> OnLaunchWithDeepLink(std::string url) = 0;
    // While the program runs. Nobody awaits it.
    virtual engine::Task<> OnDeepLinkActivated(std::string url) = 0;
};

// Hands each link that reaches the running program to its listeners, in their order. The one that has started the
// program waits for HandleLaunchUrl. Every manager hears every link, until it is disposed.
class DeepLinkManager : public engine::IDisposable, public engine::Owner {
public:
    DeepLinkManager();
    ~DeepLinkManager() override { Dispose(); }

    // Tells every manager of a link, as the desktop would.
    static engine::Event<const std::string&>& manualDeepLinkActivation();

    // One that is added twice hears each link twice.
    void AddListener(std::shared_ptr<IDeepLinkListener> listener) {
        m_DeepLinkListeners.push_back(std::move(listener));
    }
    void OnDeepLinkActivated(const std::string& url);
    // Ends when all listeners are done, or with the failure of one.
    engine::Task<> HandleLaunchUrl();
    // With its listeners.
    void Dispose() override;

private:
    std::vector<std::shared_ptr<IDeepLinkListener>> m_DeepLinkListeners;
};

}  // namespace hub
