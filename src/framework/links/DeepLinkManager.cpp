/*
 * Subscribes to the links that the application opens while it runs, then handles the link it was
 * launched with, and hands each one to the registered listeners in turn. Both routes meet in
 * OnDeepLinkHandler. The listener list may change while a link is being passed on, since listeners
 * can add or remove others. The log gets links without their parameters.
 */
#include "framework/links/DeepLinkManager.h"

#include <fmt/core.h>

#include "engine/app/Application.h"
#include "engine/core/Guarded.h"
#include "engine/core/Log.h"
#include "engine/core/Strings.h"
#include "engine/os/Links.h"

namespace framework {

using namespace engine;

void DeepLinkManager::Initialize() {
    const std::string launchLink = Links::LaunchLink();
    Log::Info(fmt::format("===> Deep link initialize: url {} with {} listeners", Links::WithoutParameters(launchLink),
                          m_Listeners.size()));
    Application::LinkOpened().Add(*this, [this](const std::string& url) { OnDeepLinkHandler(url); });
    // Any page can hold one that makes no sense, and the program starts all the same.
    if (!launchLink.empty()) Guarded("following the link of the start", [&] { OnDeepLinkHandler(launchLink); });
}

void DeepLinkManager::OnDeepLinkHandler(const std::string& url) {
    const std::string line = "===> Deep link activated: url " + Links::WithoutParameters(url);
    Log::Info(line);
    // The loop walks a copy, because a change to m_Listeners during a call would invalidate its
    // iterators. A listener added meanwhile first hears the next link.
    for (IDeepLinkListener* listener : std::vector(m_Listeners)) {
        // One before it may have removed it.
        if (std::ranges::find(m_Listeners, listener) == m_Listeners.end()) continue;
        Log::Info(line + " for listener " + TypeName(typeid(*listener)));
        listener->OnDeepLinkActivated(url);
    }
}

void DeepLinkManager::RemoveListener(IDeepLinkListener& listener) {
    const auto found = std::ranges::find(m_Listeners, &listener);
    // Only the first match goes, so a listener added twice is still called once. An unknown one is
    // ignored.
    if (found != m_Listeners.end()) m_Listeners.erase(found);
}

}  // namespace framework
