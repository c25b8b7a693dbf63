#pragma once

#include <string>
#include <vector>

#include "engine/container/Lifecycle.h"
#include "engine/tasks/Owner.h"
#include "framework/links/IDeepLinkListener.h"

namespace framework {

// Passes each link that reaches the program, the one of its start too, to its listeners in their order.
class DeepLinkManager : public engine::Owner, public engine::IInitializable {
public:
    explicit DeepLinkManager(std::vector<IDeepLinkListener*> listeners) : m_Listeners(std::move(listeners)) {}

    void Initialize() override;
    // What a listener throws passes out, and those after it hear nothing.
    void OnDeepLinkHandler(const std::string& url);
    void SimulateDeepLink(const std::string& url) { OnDeepLinkHandler(url); }

    void AddListener(IDeepLinkListener& listener) { m_Listeners.push_back(&listener); }
    void RemoveListener(IDeepLinkListener& listener);

private:
    std::vector<IDeepLinkListener*> m_Listeners;
};

}  // namespace framework
