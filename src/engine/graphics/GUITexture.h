#pragma once

#include "engine/core/Color.h"
#include "engine/graphics/Drawable.h"
#include "engine/graphics/GUIElement.h"

namespace engine {

class Texture;

// A screen picture: backgrounds, menu tiles, medals. It is drawn with the scene, beneath the GUI pass,
// and needs a camera that sees its layer. Its size is the inset's times (1 + the object's scale),
// about the inset's middle: scale 0 is the plain size, and a new object's scale of 1 doubles it.
class GUITexture : public GUIElement, public Drawable {
public:
    static constexpr Color kPlainColor{0.5f, 0.5f, 0.5f, 0.5f};

    // Adds one to the object and sets the object's scale to the plain size.
    static GUITexture& AddTo(SceneObject& object, const Texture* texture, const Rect& pixelInset);

    // With y up. Also right while the picture is hidden.
    Rect GetScreenRect() const override;
    // 3000 + 10 z: a higher z lies on top.
    int RenderQueue() const override;
    void Draw(const Camera& camera, DrawList& list) const override;

    const Texture* texture = nullptr;
    Color color = kPlainColor;  // Each channel is doubled, alpha too, up to 1.
    Rect pixelInset;            // In device pixels from the object's place, y up.

protected:
    void Start() override;
};

}  // namespace engine
