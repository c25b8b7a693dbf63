#pragma once

#include <string>
#include <vector>

#include "engine/canvas/Button.h"
#include "engine/canvas/PointerArea.h"
#include "framework/analytics/IAnalytics.h"

namespace framework {

class LocaleSelectionMenu;

// Reports each language that is picked in a menu.
class LocaleSelectionAnalyticsListener : public engine::Component {
public:
    engine::Ref<LocaleSelectionMenu> localeSelectionMenu;

    void Inject(engine::Container& container) override;

protected:
    void Start() override;

private:
    IAnalytics* m_Analytics = nullptr;
};

template <class T>
struct NavigationElement {
    // Reported as the element's group; its own name is that of its object.
    std::string name;
    // Not reported.
    std::string groupName;
    engine::Ref<T> component;
};

// Reports the clicks on a menu's controls. When it goes, it takes all their click listeners with it, others' too.
class NavigationAnalyticsController : public engine::Component {
public:
    std::string sceneName;
    std::vector<NavigationElement<engine::PointerArea>> eventTriggers;
    std::vector<NavigationElement<engine::Button>> buttons;

    void Inject(engine::Container& container) override;

    template <class T>
    void LogNavigationAnalyticEvent(const NavigationElement<T>& element) {
        // An earlier listener of the same click may have destroyed it.
        if (element.component) Report(*element.component, element.name);
    }

protected:
    void Start() override;
    void OnDestroy() override;

private:
    void Report(const engine::Component& control, const std::string& group);

    IAnalytics* m_Analytics = nullptr;
};

}  // namespace framework
