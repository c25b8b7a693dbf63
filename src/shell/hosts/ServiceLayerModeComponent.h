#pragma once

#include "engine/scene/SceneObject.h"
#include "gui/app/IAppContextServiceLayer.h"

namespace shell {

// Switches its object off in every host but one. For menus that the hosts share and that differ in such objects; ours
// don't.
class ServiceLayerModeComponent : public engine::Component {
public:
    explicit ServiceLayerModeComponent(gui::ServiceLayer expectedServiceLayer) : m_Expected(expectedServiceLayer) {}

    bool ShouldBeActive() const { return m_ServiceLayer->Type() == m_Expected; }

    void Inject(engine::Container& container) override {
        m_ServiceLayer = &container.Resolve<gui::IAppContextServiceLayer>();
    }

private:
    void OnCreate() override { Object().SetActive(ShouldBeActive()); }

    gui::ServiceLayer m_Expected;
    const gui::IAppContextServiceLayer* m_ServiceLayer = nullptr;
};

}  // namespace shell
