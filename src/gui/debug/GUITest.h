#pragma once

#include "engine/imgui/GUIStyle.h"
#include "engine/scene/Component.h"

namespace gui {

// A developer's sample of the immediate-mode controls in two skins: two buttons, a slider and a scroll view. Whoever
// wants to see it adds it to a scene; none of ours has it.
class GUITest : public engine::Component {
public:
    GUITest();

    float vSliderValue = 0;
    engine::Vector2 V2;  // The scroll position.

private:
    void OnGUI() override;

    engine::GUISkin m_Green;
    engine::GUISkin m_Blue;
};

}  // namespace gui
