#include "framework/analytics/AnalyticsComponents.h"

#include "engine/container/Container.h"
#include "engine/scene/SceneObject.h"
#include "framework/localization/LocaleSelectionMenu.h"

namespace framework {

using namespace engine;

void LocaleSelectionAnalyticsListener::Inject(Container& container) {
    m_Analytics = &container.Resolve<IAnalytics>();
}

void LocaleSelectionAnalyticsListener::Start() {
    localeSelectionMenu->LocaleSelected().Add(*this, [this](const std::string& cultureName) {
        m_Analytics->LogEvent("Select Locale", {{"culture_name", cultureName}});
    });
}

void NavigationAnalyticsController::Inject(Container& container) {
    m_Analytics = &container.Resolve<IAnalytics>();
}

void NavigationAnalyticsController::Start() {
    for (const auto& element : eventTriggers) {
        element.component->onClick.Add(*this,
                                       [this, element](const PointerData&) { LogNavigationAnalyticEvent(element); });
    }
    for (const auto& element : buttons) {
        element.component->onClick.Add(*this, [this, element] { LogNavigationAnalyticEvent(element); });
    }
}

void NavigationAnalyticsController::OnDestroy() {
    for (const auto& element : eventTriggers) {
        if (!element.component) continue;
        PointerArea& area = *element.component;
        for (PointerArea::Signal* signal : {&area.onPointerDown, &area.onPointerUp, &area.onClick, &area.onDragBegin,
                                            &area.onDrag, &area.onDragEnd}) {
            signal->Clear();
        }
    }
    for (const auto& element : buttons) {
        if (element.component) element.component->onClick.Clear();
    }
}

void NavigationAnalyticsController::Report(const Component& control, const std::string& group) {
    m_Analytics->LogEvent(
        "Navigate Menu",
        {{"element_name", control.Object().Name()}, {"element_group_name", group}, {"element_scene_name", sceneName}});
}

}  // namespace framework
