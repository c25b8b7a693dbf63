#pragma once

#include <string>
#include <vector>

#include "engine/scene/Component.h"

namespace hub {

// One of several pages in the same place. Its title is its name among them.
class PageView : public engine::Component {
public:
    virtual std::string Title() const = 0;
};

// Shows exactly one of its pages. It begins with the initial one.
class PageViewController : public engine::Component {
public:
    virtual std::string InitialPageTitle() const = 0;
    // None before the first one is shown.
    PageView* CurrentPage() const { return m_CurrentPage.Get(); }
    std::vector<PageView*> Pages() const;

    // The first of that title. An unknown one is a warning in the log.
    void SetPage(const std::string& pageTitle);

    std::vector<engine::Ref<PageView>> pages;

protected:
    void Start() override { SetPage(InitialPageTitle()); }
    // Also when the same page is chosen again.
    virtual void OnCurrentPageChanged() {}

private:
    engine::Ref<PageView> m_CurrentPage;
};

}  // namespace hub
