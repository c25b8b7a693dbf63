#pragma once

#include "engine/core/Geometry.h"
#include "engine/scene/Component.h"
#include "engine/scene/Ref.h"

namespace engine {
class GUITexture;
}

namespace gui {

// Scales a background picture so that it covers the window and keeps its shape, centred on its object.
// The shape is that of the inset when it starts. It follows when the window is resized. For menus to come; none of
// today has one.
class GuiTextureRatioFitter : public engine::Component {
public:
    explicit GuiTextureRatioFitter(engine::GUITexture& background);

private:
    void Start() override;
    void Update() override;

    engine::Ref<engine::GUITexture> m_Background;
    engine::Vector2 m_Shape;
    engine::Vector2 m_FittedWindow;
};

}  // namespace gui
