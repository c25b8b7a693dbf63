#pragma once

#include "engine/canvas/Toggle.h"
#include "framework/kit/Kit.h"
#include "framework/views/View.h"
#include "hub/launch/TestSettings.h"

namespace hub {

inline constexpr char kTestConfigurationScene[] = "TovariFamilyTestConfiguration";

// Lets a tester choose how the hub starts, and starts it. It works only before there is a hub.
class TestConfigurationView final : public framework::View {
public:
    engine::ui::Node Tree() override;

private:
    void Start() override;
    void StartHub();

    TestSettings m_TestSettings = TestSettings::Load();
    engine::Ref<engine::Toggle> clearDataToggle;
    engine::Ref<engine::Toggle> useTestAnalytics;
    engine::Ref<engine::Dropdown> backendDomains;
    engine::Ref<engine::Dropdown> profileSynchronizationModes;
};

}  // namespace hub
