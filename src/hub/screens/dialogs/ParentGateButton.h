#pragma once

#include "engine/canvas/Node.h"

namespace hub {

// A square button of one colour with a white shape on it. Left alone it is a white one with a circle.
class ParentGateButton : public engine::Component {
public:
    using WithoutFrameHooks = ParentGateButton;
    using ParentGateButtonEventHandler = engine::Event<ParentGateButton&>;

    engine::ui::Node Tree();

    engine::Color Color() const { return background->color; }
    const engine::Texture* Shape() const { return shape->GetTexture(); }

    void SetColor(engine::Color color);
    void SetShape(const engine::Texture* picture) { shape->SetTexture(picture); }

    ParentGateButtonEventHandler OnClick;

private:
    engine::Ref<engine::Picture> shape;
    engine::Ref<engine::Picture> background;
    engine::Ref<engine::Picture> embossShadow;
    engine::Ref<engine::Picture> embossHighlight;
};

}  // namespace hub
