/*
 * Switches between pages by title: the chosen page's object is made active and the others
 * inactive.
 */
#include "hub/screens/widgets/PageViewController.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"

namespace hub {

using namespace engine;

std::vector<PageView*> PageViewController::Pages() const {
    std::vector<PageView*> all;
    for (const auto& page : pages) all.push_back(page.Get());
    return all;
}

void PageViewController::SetPage(const std::string& pageTitle) {
    const auto found = std::ranges::find(pages, pageTitle, [](const Ref<PageView>& page) { return page->Title(); });
    // An unknown title leaves the current page and what is visible as they were, and the hook
    // isn't called.
    if (found == pages.end()) return Log::Warning("Tried setting a page that does not exist " + pageTitle);
    m_CurrentPage = *found;
    for (const Ref<PageView>& page : pages) page->Object().SetActive(page == m_CurrentPage);
    // Comes last, so that an override already finds the new CurrentPage, with its object active.
    OnCurrentPageChanged();
}

}  // namespace hub
