/*
 * Passes links from the system, or from the shared manual event, to the registered listeners.
 * Links that arrive while running are sent on without waiting, whereas the launch link's handling
 * is awaited.
 */
#include "hub/tokens/DeepLinkManager.h"

#include "engine/app/Application.h"
#include "engine/core/StaticReset.h"
#include "engine/os/Links.h"
#include "engine/tasks/Combine.h"
#include "hub/core/DeepLinkParameters.h"

namespace hub {
namespace {

using namespace engine;

// One event for the whole process, which is how a manual link reaches every manager.
Event<const std::string&> manualActivation;
const StaticReset reset{[] { manualActivation.Clear(); }};

}  // namespace

Event<const std::string&>& DeepLinkManager::manualDeepLinkActivation() {
    return manualActivation;
}

DeepLinkManager::DeepLinkManager() {
    const auto tell = [this](const std::string& url) { OnDeepLinkActivated(url); };
    Application::LinkOpened().Add(*this, tell);
    manualDeepLinkActivation().Add(*this, tell);
}

void DeepLinkManager::OnDeepLinkActivated(const std::string& url) {
    const std::string link = DeepLinkParameters::WithoutTestParameters(url);
    // A copy, since a listener may add another, or end the manager.
    for (const auto& listener : std::vector(m_DeepLinkListeners)) listener->OnDeepLinkActivated(link);
}

Task<> DeepLinkManager::HandleLaunchUrl() {
    const std::string url = Links::LaunchLink();
    // Without a launch link the listeners aren't called.
    if (url.empty()) co_return;
    std::vector<Task<>> handling;
    for (const auto& listener : std::vector(m_DeepLinkListeners))
        handling.push_back(listener->OnLaunchWithDeepLink(url));
    co_await WhenAll(handling);
}

void DeepLinkManager::Dispose() {
    // Unsubscribes first, so that no link reaches a listener being disposed. Emptying the list
    // makes the destructor's second Dispose harmless.
    End();
    for (const auto& listener : std::exchange(m_DeepLinkListeners, {})) listener->Dispose();
}

}  // namespace hub
